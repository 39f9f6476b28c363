#include "collection/egg/EggRules.h"

#include "TestWorld.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"

using namespace OutGame;

// Two seeds, of which one halves what an egg takes, and an egg that takes 100.
struct EggRulesTest : testing::Test {
    EggRulesTest() {
        GameDataMgr::I()->SetTable(Table<DB::DBSkillSeed>({{.m_Id = 5, .m_Value = 100}, {.m_Id = 6, .m_Value = 50, .m_UseNum = 3}}));
        GameDataMgr::I()->SetTable(Table<DB::DBBlankEgg>({{.m_Id = 70, .m_TargetConsumptionStamina = 100}}));
    }
    void Hold(u64 userSeedId, u64 seedId, std::optional<u64> eggId, u64 progress, u64 useCount) {
        AddRecord(held.skill_seed_list) = {userSeedId, seedId, eggId, progress, useCount};
    }
    webif::hatch::skill_seed_list::result_t held;
};

TEST_F(EggRulesTest, ASlotTellsWhatIsMissing) {
    const struct {
        u64 seed, egg, progress;
        int missing;
        bool isFinished;
    } cases[] = {{5, 70, 0, 100, false},  {5, 70, 99, 1, false},  {5, 70, 100, 0, true}, {6, 70, 49, 1, false},
                 {6, 70, ~0ull, 0, true}, {5, 71, 500, 0, false}, {7, 70, 500, 0, false}};  // the last two: unknown to the game
    for (auto& c : cases) {
        held.skill_seed_list.clear();
        Hold(1, c.seed, c.egg, c.progress, 1);
        auto slot = EggSlots(held.skill_seed_list, 1, EggAnimState::Complete).at(0);
        EXPECT_EQ(slot->GetStaminaValue(), c.missing) << c.seed << ' ' << c.egg << ' ' << c.progress;
        EXPECT_EQ(slot->IsFinish(), c.isFinished) << c.seed << ' ' << c.egg << ' ' << c.progress;
    }
}

TEST_F(EggRulesTest, FinishedSlotsComeFirstAndEmptyOnesLast) {
    Hold(1, 5, 70, 10, 1);
    Hold(2, 5, {}, 100, 1);
    Hold(3, 5, 70, 100, 1);
    Hold(4, 5, 70, 20, 1);
    auto ids = [&](int slotNum) {
        std::vector<u64> ids;
        for (auto& slot : EggSlots(held.skill_seed_list, slotNum, EggAnimState::Complete)) ids.push_back(slot->m_UserSkillSeedId);
        return ids;
    };
    EXPECT_EQ(ids(5), (std::vector<u64>{3, 1, 4, 0, 0}));
    EXPECT_EQ(ids(1), (std::vector<u64>{3, 1, 4}));
}

TEST_F(EggRulesTest, SeedsThatCanBeSetComeFirst) {
    Hold(1, 5, 70, 0, 1);
    Hold(2, 6, {}, 0, 2);
    AddRecord(held.skill_seed_count_list) = {6, 2};
    AddRecord(held.skill_seed_count_list) = {5, 1};
    std::vector<std::string> rows;
    for (auto& cell : SeedCells(held)) {
        auto& seed = *cell->m_SkillSeedItem;
        rows.push_back(
            Str(seed.m_SkillSeedParam->m_Id, ' ', seed.m_UniqueId, cell->m_Status == CellStatus::DISABLE ? seed.GetDisableText() : ""));
    }
    EXPECT_EQ(rows, (std::vector<std::string>{"5 0", "6 2", "6 0使用途中あり", "6 0使用途中あり", "5 1使用中"}));
}
