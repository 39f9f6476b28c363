#include "collection/egg/UIEggSkillSeedWindow.h"

#include "core/SystemSE.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/HatchApi.h"

namespace OutGame {

DESCRIBE(UIEggSkillSeedWindow) {
    FIELD(m_UIPreviewSeed);
    FIELD(ref_ScrollView);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UIEggSkillSeedWindow::Open(u64 blankEggId, const std::string& anim) {
    constexpr int Stencil = 2;
    InWindow(anim);
    m_BlankEggId = blankEggId;
    m_Chosen = nullptr;
    m_Set = nullptr;
    auto empty = Shared<EggEditSeedCellData>::Make();
    empty->m_AnimState = EggAnimState::SetNone;
    empty->m_BlankEggId = blankEggId;
    empty->m_SkillSeed = GameDataMgr::I()->GetDBSkillSeedList().At(0);  // for the stamina alone
    Preview(empty);

    auto& answer = GameNetworkMgr::I()->Hatch()->ResHatchSkillSeedList();
    bool isThere = answer && answer->result;
    if (!isThere) Log::Warning("<color=red>スキルシードレスポンスがnull</color>");
    auto seeds = isThere ? SeedCells(*answer->result) : List<Shared<ItemCellData>>::Empty();
    for (auto& seed : seeds) seed->StencilIndex(Stencil);
    ref_ScrollView->MakeItemDataList(seeds);
    ref_ScrollView->SetStencil(Stencil);
}

void UIEggSkillSeedWindow::Preview(const Shared<EggEditSeedCellData>& data) {
    if (m_UIPreviewSeed) m_UIPreviewSeed->SetUpCell(data);
    constexpr auto Set = static_cast<size_t>(BTN_KIND::SET_ORDER);
    if (Set < ref_BtnList.size() && ref_BtnList[Set]) ref_BtnList[Set]->Get<UICommon::UIWindowBtn>()->SetInteractable(bool(m_Set));
}

UIEggSkillSeedWindow::Held UIEggSkillSeedWindow::Update() {
    using STATUS = UICommon::UIOutGameBtnBase::STATUS;
    if (m_UIPreviewSeed && m_UIPreviewSeed->GetBtnStatus(0) != STATUS::NONE) return {RewardType::BlankEgg, m_BlankEggId};
    auto seed = ref_ScrollView->GetSelectItem();
    if (!seed) return {};
    if (ref_ScrollView->GetSelectBtnStatus() == STATUS::HOLD) return {seed->m_RewardType, seed->m_SkillSeedItem->m_SkillSeedParam->m_Id};
    if (seed->m_Status != CellStatus::DISABLE) Choose(seed);
    return {};
}
void UIEggSkillSeedWindow::Choose(const Shared<ItemCellData>& seed) {
    PlaySE(SYSTEM_SE::SELECT);
    if (m_Chosen) {
        m_Chosen->m_Status = CellStatus::NORMAL;
        m_Chosen->DispUpdate(true);
    }
    seed->m_Status = CellStatus::SELECT;
    seed->DispUpdate(true);
    m_Chosen = seed;
    m_Set = Shared<EggEditSeedCellData>::Make();
    m_Set->m_UserSkillSeedId = seed->m_SkillSeedItem->m_UniqueId;
    m_Set->m_SkillSeed = seed->m_SkillSeedItem->m_SkillSeedParam;
    m_Set->m_BlankEggId = m_BlankEggId;
    m_Set->m_AnimState = EggAnimState::SetItem;
    Preview(m_Set);
}

}  // namespace OutGame
