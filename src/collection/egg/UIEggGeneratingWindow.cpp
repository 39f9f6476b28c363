#include "collection/egg/UIEggGeneratingWindow.h"

#include "net/Records.h"

namespace OutGame {

DESCRIBE(UIEggGeneratingWindow) {
    FIELD(ref_SkillSeedScrollView);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UIEggGeneratingWindow::Init(const List<Shared<webif::quest::skill_seed_progress_list_t>>& seeds, bool isToGenerator) {
    constexpr int Stencil = 3;
    SetBtnActive(Idx(BTN_KIND::TO_SKILL_EGG_GENERATOR), isToGenerator);
    if (seeds.IsNone()) return Log::Info("レスポンスデータなし");
    SeedRecords records;
    for (auto& seed : seeds)
        if (seed)
            AddRecord(records) = {.user_skill_seed_id = seed->user_skill_seed_id,
                                  .skill_seed_id = seed->skill_seed_id,
                                  .blank_egg_id = seed->blank_egg_id,
                                  .progress_value = seed->progress_value,
                                  .use_count = 1};
    ref_SkillSeedScrollView->ShowSlots(EggSlots(records, 0, EggAnimState::Result), Stencil);
}

}  // namespace OutGame
