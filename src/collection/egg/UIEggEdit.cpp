#include "collection/egg/UIEggEdit.h"

#include <algorithm>

#include "core/Global.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "net/GameNetworkMgr.h"
#include "net/api/HatchApi.h"
#include "ui/base/Show.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

static constexpr int s_Stencil = 1;  // of both lists

DESCRIBE(UIEggBlankEggScrollListView) {
    FIELD(temp_CellPrefabList).Count(1).Each<UIBlankEggCell>();
    FIELD(ref_BlankEggEmptySlot);
    FIELD(ref_NoneContentsObj).None();  // that slot tells more
}
DESCRIBE(UIEggEdit) {
    FIELD(ref_NowChargeCount);
    FIELD(ref_SkillSeedScrollView);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(ref_BlankEggCount);
    FIELD(ref_BlankEggScrollView);
}

static int ConstOf(ConstCategory category) {
    return static_cast<int>(Global::GetDispItemCountMaxIfExceed(GameDataMgr::I()->GetDBConstVlaue(category)));
}

void UIEggBlankEggScrollListView::MakeItemDataList(const List<Shared<UIEggBlankCellData>>& item_data_list) {
    UIScrollListView::MakeItemDataList(item_data_list);
    bool hasRoom = DataCount() <= ConstOf(ConstCategory::BlankEggMaxNum);
    Show(ref_BlankEggEmptySlot, hasRoom);
    if (HasScrollRectIfNeededGet()) m_ref_ScrollRect->Elastic = !hasRoom;
}

void UIEggEdit::SetupWithRequestedData() {
    m_SlotNum = ConstOf(ConstCategory::SkillSeedSetNum);
    InitSkillSeed();
    InitBlankEgg();
    if (auto finish = GetBtnObj(Idx(BTN_KIND::FINISH)))
        finish->Get<UICommon::UIOutGameBtnBase>()->SetEnable(!GetFinishedSkillSeedDataAll().empty());
}
void UIEggEdit::InitSkillSeed() {
    auto& answer = GameNetworkMgr::I()->Hatch()->ResHatchSkillSeedList();
    if (!answer || !answer->result) return Log::Warning("<color=red>スキルシードレスポンスがnull</color>");
    m_Slots = EggSlots(answer->result->skill_seed_list, m_SlotNum, EggAnimState::Complete);
    m_SetNum = static_cast<int>(std::ranges::count_if(m_Slots, [](auto& slot) { return slot->m_BlankEggId != 0; }));
    ref_SkillSeedScrollView->ShowSlots(m_Slots, s_Stencil);
    if (ref_NowChargeCount) ref_NowChargeCount->Init(m_SetNum, m_SlotNum);
}
void UIEggEdit::InitBlankEgg() {
    auto& answer = GameNetworkMgr::I()->Hatch()->ResHatchBlankEggList();
    if (!answer || !answer->result) return Log::Warning("<color=red>現在のブランクエッグ所持一覧レスポンスがnull</color>");
    auto eggs = List<Shared<UIEggBlankCellData>>::Empty();
    for (auto& held : answer->result->blank_egg_list) {
        auto egg = held ? GameDataMgr::I()->GetDBBlankEgg(held->blank_egg_id) : Row<DB::DBBlankEgg>();
        if (!egg) continue;
        auto cell = Shared<UIEggBlankCellData>::Make();
        cell->Index(static_cast<int>(eggs.size()));
        cell->StencilIndex(s_Stencil);
        cell->SetPartsView(UIEggBlankCellData::IconPartsKind::ChargeLabel, true);
        cell->m_RewardType = RewardType::BlankEgg;
        cell->m_BlankEggParam = egg;
        eggs.push_back(cell);
    }
    ref_BlankEggScrollView->RefillItemDataList(eggs);
    ref_BlankEggScrollView->SetStencil(s_Stencil);
    if (ref_BlankEggCount) ref_BlankEggCount->Init(static_cast<int>(eggs.size()), ConstOf(ConstCategory::BlankEggMaxNum));
}

List<Shared<EggEditSeedCellData>> UIEggEdit::GetFinishedSkillSeedDataAll() const {
    auto finished = List<Shared<EggEditSeedCellData>>::Empty();
    for (auto& slot : m_Slots)
        if (slot->IsFinish()) finished.push_back(slot);
    return finished;
}

}  // namespace OutGame
