#include "outgame/UIRewardIconSmall.h"

#include "core/ByName.h"
#include "core/GameUtil.h"
#include "core/Global.h"
#include "engine/AltText.h"
#include "masterdata/DBCharaParam.h"
#include "ui/widgets/UIIcon.h"

using engine::Image;
using UICommon::UIIcon;
using UICommon::UIKaijuIcon;
using UICommon::UITextCtrl;

namespace OutGame {

DESCRIBE(UIRewardIconSmall) {
    FIELD(ref_BtnList).Entries<CELL_BTN_KIND>();
    FIELD(ref_ObjList)
        .Entries<OBJECT_KIND>()
        .Inside("ICON")
        .With<UIIcon>({"ICON"})
        .With<UIKaijuIcon>({"ICON"})
        .With<Image>({"ICON_FRAME"})
        .With<UITextCtrl>({"COUNT"});
    FIELD(ref_Black).Hidden();
}

#define DNA "img_ui_Item_DNA_flame_dna_0"
#define PIECE "img_ui_Item_DNA_flame_piece_0"
#define ITEM "img_ui_Item_flame_small_item_0"
#define EGG "img_ui_Item_Egg_flame_0"
UIRewardIconSmall::UIRewardIconSmall()
    : m_DnaRaritySpriteCtrl("UI/Common/Item/Materials/img_ui_Item_DNA_flame",
                            {DNA "0_s", DNA "0_s", DNA "1_s", DNA "2_s", DNA "2_s", DNA "2_s", DNA "2_s"}),
      m_PieceRaritySpriteCtrl("UI/Common/Item/Materials/img_ui_Item_DNA_flame",
                              {PIECE "0_s", PIECE "0_s", PIECE "1_s", PIECE "2_s", PIECE "2_s", PIECE "2_s", PIECE "2_s"}),
      m_ItemRaritySpriteCtrl("UI/Common/Item/Materials/img_ui_Item_flame",
                             {ITEM "0", ITEM "0", ITEM "1", ITEM "2", ITEM "3", ITEM "4", ITEM "5"}),
      m_BlankEggRaritySpriteCtrl("UI/Common/Item/Materials/img_ui_Item_Egg_flame", {EGG "0_s", EGG "1_s", EGG "2_s", EGG "3_s"}) {}
#undef DNA
#undef PIECE
#undef ITEM
#undef EGG

// An icon can get its record while it is still hidden: before its creation hook.
void UIRewardIconSmall::OnCreate() { InitilizeOnlyOnce(); }
void UIRewardIconSmall::InitilizeOnlyOnce() {
    if (std::exchange(m_IsInit, true)) return;
    Base::OnCreate();
    if (!m_CellData) m_CellData = Shared<IconData>::Make();
}
void UIRewardIconSmall::OnEnable() {
    Base::OnEnable();
    PlayStatus();
}

void UIRewardIconSmall::SetStatus(SMALL_ICON_STATUS status) {
    if (!m_CellData || status <= SMALL_ICON_STATUS::NONE || status >= SMALL_ICON_STATUS::NUM) return;
    m_CellData->m_Status = status;
    m_CellData->DispUpdate(true);
}

void UIRewardIconSmall::SetUpCell(const Shared<IconData>& data) {
    InitilizeOnlyOnce();
    Base::SetUpCell(data);
    SetUpCellDispData();
    if (m_CellData->StencilIndex() >= 0) ChangeStencil(m_CellData->StencilIndex(), false);
}

std::shared_ptr<engine::Sprite> UIRewardIconSmall::ShowPicture() {
    auto& data = *m_CellData;
    auto icon = Part<UIIcon>(OBJECT_KIND::ICON);
    if (icon && data.m_ItemParam) {
        icon->Init(data.m_ItemParam, data.m_IsSmallIcon);
        return m_ItemRaritySpriteCtrl.Get(data.m_ItemParam->m_ItemRarity);
    }
    if (icon && data.m_BlankEggParam) {
        icon->Init(data.m_BlankEggParam);
        return m_BlankEggRaritySpriteCtrl.Get(data.m_BlankEggParam->m_FrameColor);
    }
    if (icon && data.m_SkillSeedParam) {
        icon->Init(data.m_SkillSeedParam);
        return m_ItemRaritySpriteCtrl.Get(data.m_SkillSeedParam->m_Rarity);
    }
    auto portrait = Part<UIKaijuIcon>(OBJECT_KIND::ICON);
    if (!portrait || !data.m_CharaParam) return {};
    portrait->Init(data.m_CharaParam->m_Id, UIKaijuIcon::ICON_SIDE::LEFT);
    bool isHero = data.m_CharaParam->m_SpAttackKind == SpAttackKind::GeldaSp;
    return (isHero ? m_PieceRaritySpriteCtrl : m_DnaRaritySpriteCtrl).Get(data.m_CharaParam->m_Rarity);
}

void UIRewardIconSmall::SetUpCellDispData() {
    if (ref_ObjList.size() != static_cast<size_t>(OBJECT_KIND::NUM)) return;
    auto frame = ShowPicture();
    if (auto image = Part<Image>(OBJECT_KIND::ICON_FRAME); image && frame) image->Sprite = frame;
    ShowWords();
    if (m_AnimCtrl) m_AnimCtrl->SetAnimEnable(!m_CellData->m_AnimOff);
    if (ref_Black) ref_Black->SetActive(m_CellData->m_IsBlackOut);
    m_CellData->DispUpdate(true);
    Update_Disp();
}

// What a closed box holds is told when it opens.
void UIRewardIconSmall::ShowWords() {
    if (ref_ObjList.size() != static_cast<size_t>(OBJECT_KIND::NUM)) return;
    auto& data = *m_CellData;
    bool isClosed = data.m_Status == SMALL_ICON_STATUS::BOX_LOOP;
    std::string name = !isClosed                       ? GameUtil::I()->GetRewerdItemName(data.m_RewardType, data.m_VariableId)
                       : data.m_Type == BOX_TYPE::GOLD ? "金の宝箱"
                                                       : "銀の宝箱";
    if (auto& icon = ref_ObjList[static_cast<size_t>(Idx(OBJECT_KIND::ICON))]; icon && !name.empty()) engine::AltText::Set(*icon, name);
    auto count = Part<UITextCtrl>(OBJECT_KIND::COUNT);
    if (!count) return;
    count->SetText(isClosed || data.m_Count == 0 ? "" : std::to_string(Global::GetDispItemCountMaxIfExceed(data.m_Count)));
    count->ChangeColor(data.m_Color);
}
void UIRewardIconSmall::Update_Disp() {
    if (std::exchange(m_Status, m_CellData->m_Status) != m_CellData->m_Status) {
        PlayStatus();
        ShowWords();
        SetEnable(m_Status != SMALL_ICON_STATUS::BOX_LOOP && m_Status != SMALL_ICON_STATUS::ITEM_UNKNOWN);
    }
    m_CellData->DispUpdate(false);
}

void UIRewardIconSmall::PlayStatus() {
    struct Look {
        const char *animation, *ofGoldBox;
    };
    static constexpr ByName<SMALL_ICON_STATUS, Look> Looks = {
        {SMALL_ICON_STATUS::BOX_LOOP, {"box_loop", "box_gold_loop"}},
        {SMALL_ICON_STATUS::BOX_OPEN, {"open", "open_gold"}},
        {SMALL_ICON_STATUS::ITEM_UNKNOWN, {"icon_drop_unknown", "icon_drop_unknown"}},
        {SMALL_ICON_STATUS::ITEM_LOOP, {"icon_loop", "icon_loop"}},
        {SMALL_ICON_STATUS::ITEM_ACHIEVE_AQUIRED, {"icon_achieve_aquired", "icon_achieve_aquired"}}};
    if (m_Status <= SMALL_ICON_STATUS::NONE || m_Status >= SMALL_ICON_STATUS::NUM) return;
    auto& look = Looks[m_Status];
    if (m_AnimCtrl) m_AnimCtrl->Play(m_CellData->m_Type == BOX_TYPE::GOLD ? look.ofGoldBox : look.animation);
}

}  // namespace OutGame
