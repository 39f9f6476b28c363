#include "collection/UIBlankEggCell.h"

#include "core/CommonUtil.h"
#include "core/Global.h"
#include "ui/base/Show.h"

using UICommon::UIIcon;
using UICommon::UITextCtrl;

namespace OutGame {

DESCRIBE(UIBlankEggCell) {
    FIELD(ref_BtnList).Entries({"SELECT"});  // holding it asks for the details
    FIELD(ref_Name).Inside("SELECT");        // first: it is what the icon is called
    FIELD(ref_ObjList).Entries<OBJECT_KIND>().Inside("SELECT").With<UIIcon>({"ICON"}).With<UITextCtrl>({"TEXT", "COUNT", "DISABLE", "USE"});
    FIELD(m_GenerateCateory).Inside("SELECT");
    FIELD(m_RarityFrameImage).Inside("SELECT");
    FIELD(m_CostCaption).Inside("SELECT").Text("必要スタミナ");
    FIELD(ref_CostStamina).Inside("SELECT");
}

void ShowEggCategory(const engine::Ref<UIIcon>& icon, Row<DB::DBBlankEgg> egg) {
    bool hasCategory = egg && !egg->m_CategoryImagePath.empty() && egg->m_CategoryImagePath != "0";
    Show(icon, hasCategory);
    if (icon && hasCategory) icon->Init(egg->m_CategoryImagePath);
}

void UIBlankEggCell::SetUpCell(const Shared<UIEggBlankCellData>& changed_data) {
    Base::SetUpCell(changed_data);
    if (!m_CellData) return;
    if (m_CellData->StencilIndex() >= 0) ChangeStencil(m_CellData->StencilIndex(), false);
    SetText(OBJECT_KIND::TEXT, CountLabel(m_CellData->m_TextDispType));
    if (m_CellData->m_BlankEggParam) SetUpCellDispData();
    m_CellData->DispUpdate(true);
    Update_Disp();
}

void UIBlankEggCell::SetUpCellDispData() {
    auto egg = m_CellData->m_BlankEggParam;
    if (auto icon = Part<UIIcon>(OBJECT_KIND::ICON)) {
        icon->Init(egg);
        engine::AltText::Set(icon->Owner(), "");  // the name stands below
    }
    ShowEggCategory(m_GenerateCateory, egg);
    auto frame = m_RaritySpriteCtrl.Get(egg->m_FrameColor);
    if (m_RarityFrameImage && frame) m_RarityFrameImage->Sprite = frame;
    Write(ref_Name, CommonUtil::ReplaceLineBreak(egg->m_Name, true));
    Write(ref_CostStamina, egg->m_TargetConsumptionStamina);
}

void UIBlankEggCell::Update_Disp() {
    if (!m_CellData || !m_CellData->DispUpdate()) return;
    SetText(OBJECT_KIND::COUNT, std::to_string(Global::GetDispItemCountMaxIfExceed(m_CellData->m_Count)));
    auto status = m_CellData->m_Status;
    DispPointer(status);
    if (status == CellStatus::DISABLE) SetText(OBJECT_KIND::DISABLE, "選択不可");
    if (status == CellStatus::USE) SetText(OBJECT_KIND::USE, "編成中");
    auto& parts = m_CellData->m_IconPartsView;
    SetDispLabel(parts[Idx(UIEggBlankCellData::IconPartsKind::Count)]);
    Show(OBJECT_KIND::CHARGE, parts[Idx(UIEggBlankCellData::IconPartsKind::ChargeLabel)]);
    m_CellData->DispUpdate(false);
}

}  // namespace OutGame
