#include "collection/UIDnaScrollCell.h"

#include "core/Global.h"
#include "core/TimeText.h"
#include "engine/AltText.h"
#include "masterdata/DBCharaParam.h"
#include "net/Server.h"
#include "ui/widgets/UIIcon.h"
#include "units/CharaData.h"

using engine::Image;
using UICommon::UIKaijuIcon;
using UICommon::UITextCtrl;

namespace OutGame {

DESCRIBE(UIDnaScrollCell) {
    FIELD(ref_BtnList).Entries({"SELECT_BADGE"});  // holding it asks for the details
    FIELD(ref_ObjList)
        .Entries<OBJECT_KIND>()
        .Inside("SELECT_BADGE")
        .With<UIKaijuIcon>({"ICON"})
        .With<Image>({"COMPATIBLE", "FRAME", "NEW_MARK"})
        .With<UITextCtrl>({"TEXT", "COUNT", "DISABLE", "USE", "TARGET", "RARE_CHARA_PICKUP"});
    FIELD(ref_SpecialMark);
}
DESCRIBE(UIDnaScrollListView) { FIELD(temp_CellPrefabList).Count(1).Each<UIDnaScrollCell>(); }

#define DNA "img_ui_Item_DNA_flame_dna_0"
#define PIECE "img_ui_Item_DNA_flame_piece_0"
UIDnaScrollCell::UIDnaScrollCell()
    : m_SpecialIconSpr({"", "UI/Common/BasicUI/Materials/img_ui_BasicUI_icon_legend_00",
                        "UI/Common/BasicUI/Materials/img_ui_BasicUI_icon_Tower_00",
                        "UI/Common/BasicUI/Materials/img_ui_BasicUI_icon_Arena_00"}),
      m_CompatiSpr({"", "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_001",
                    "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_002",
                    "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_003"}),
      m_DnaRaritySpriteCtrl("UI/Common/Item/Materials/img_ui_Item_DNA_flame",
                            {DNA "0", DNA "0", DNA "1", DNA "2", DNA "2", DNA "2", DNA "2"}),
      m_PieceRaritySpriteCtrl("UI/Common/Item/Materials/img_ui_Item_DNA_flame",
                              {PIECE "0", PIECE "0", PIECE "1", PIECE "2", PIECE "2", PIECE "2", PIECE "2"}) {}
#undef DNA
#undef PIECE

u64 DnaCellData::Identity() const { return m_CharaData ? m_CharaData->BaseParam()->m_Id : 0; }

void UIDnaScrollCell::SetUpCell(const Shared<DnaCellData>& changed_data) {
    Base::SetUpCell(changed_data);
    if (!m_CellData) return;
    if (m_CellData->m_CharaData && m_CellData->m_CharaData->CurrentParam()) SetUpCellDispData();
    SetText(OBJECT_KIND::TEXT, CountLabel(m_CellData->m_TextDispType));
    if (m_CellData->StencilIndex() >= 0) ChangeStencil(m_CellData->StencilIndex(), false);
    m_CellData->DispUpdate(true);
    Update_Disp();
}

void UIDnaScrollCell::SetUpCellDispData() {
    auto kaiju = m_CellData->m_CharaData;
    auto& current = kaiju->CurrentParam();
    auto base = kaiju->BaseParam();
    if (auto icon = Part<UIKaijuIcon>(OBJECT_KIND::ICON)) {
        icon->Init(current->m_Id, UIKaijuIcon::ICON_SIDE::LEFT);
        engine::AltText::Set(icon->Owner(), current->GetDnaName());  // its frame tells that in the picture
    }
    SetSprite(OBJECT_KIND::COMPATIBLE, m_CompatiSpr.Get(current->m_CompatibilityType), CompatibilityName(current->m_CompatibilityType));
    auto& frames = current->m_SpAttackKind == SpAttackKind::GeldaSp ? m_PieceRaritySpriteCtrl : m_DnaRaritySpriteCtrl;
    SetSprite(OBJECT_KIND::FRAME, frames.Get(base->m_Rarity), m_CellData->m_SortedBy);  // the frame itself has no words
    bool isSpecial = base->m_SpecialType != SpecialType::None;
    if (!isSpecial || ref_SpecialMark) Show(OBJECT_KIND::SPECIAL_MARK, isSpecial);
    if (isSpecial && ref_SpecialMark) ref_SpecialMark->Sprite = m_SpecialIconSpr.Get(base->m_SpecialType);
}

void UIDnaScrollCell::Update_Disp() {
    if (!m_CellData || !m_CellData->DispUpdate()) return;
    using Parts = DnaCellData::IconPartsKind;
    auto isOn = [&](Parts kind) { return m_CellData->m_IconPartsView[static_cast<size_t>(kind)]; };
    Show(OBJECT_KIND::COMPATIBLE, isOn(Parts::Compatible));
    Show(OBJECT_KIND::NEW_MARK, isOn(Parts::NewMark));
    SetSprite(OBJECT_KIND::NEW_MARK, nullptr, "NEW");
    SetText(OBJECT_KIND::COUNT, std::to_string(Global::GetDispDnaCountMaxIfExceed(m_CellData->m_Count)));
    Update_DispStatus();
    SetDispLabel(isOn(Parts::Count));
    Show(OBJECT_KIND::REMOVE, isOn(Parts::Remove));
    Show(OBJECT_KIND::RARE_CHARA_PICKUP, isOn(Parts::RareCharaPickup));
    if (isOn(Parts::RareCharaPickup))
        SetText(OBJECT_KIND::RARE_CHARA_PICKUP, "のこり" + LargestUnit(m_CellData->m_PickupEndDate - Server::Now()));
    m_CellData->DispUpdate(false);
}

void UIDnaScrollCell::Update_DispStatus() {
    auto status = m_CellData->m_Status;
    DispPointer(status);
    if (auto first = GetBtnObj(0))
        if (auto button = first->Get<UICommon::UIOutGameBtnBase>()) button->SetEnable(status != CellStatus::DISABLE);
    if (status == CellStatus::USE) SetText(OBJECT_KIND::USE, "編成中");
    if (status == CellStatus::TARGET) SetText(OBJECT_KIND::TARGET, "対象");
    if (status != CellStatus::DISABLE) return;
    auto kaiju = m_CellData->m_CharaData ? m_CellData->m_CharaData->BaseParam() : nullptr;
    bool isPiece = kaiju && kaiju->m_SpAttackKind == SpAttackKind::GeldaSp;
    SetText(OBJECT_KIND::DISABLE, !m_CellData->m_DisableText.empty() ? m_CellData->m_DisableText : isPiece ? "生成済み" : "選択不可");
}

}  // namespace OutGame
