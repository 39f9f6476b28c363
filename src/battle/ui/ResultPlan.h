// What the result of a won quest shows beside the team and the drops. Made while the player is still as he was before the quest.
#pragma once
#include "battle/ui/BattleResults.h"

namespace UIBattle {

// One of the ranks that the player passes, from his old one to his new one.
struct RankStep {
    int rank = 1;
    float from = 0, to = 0;  // of its gauge, in percent
    u64 needExp = 0;         // to the next rank
    bool operator==(const RankStep&) const = default;
};
std::vector<RankStep> RankSteps(int rankOld, u64 expOld, int rankNew, u64 expNew);

struct ResultPlan {
    std::vector<RankStep> ranks;
    bool hasRankUp = false, hasChallenges = false, hasTowerReward = false, hasFriendRequest = false;
    bool mayRetry = false, maySeeEggs = false;
    bool hasEggEdit = false;  // the last step waits for the player, though he may do neither
};
ResultPlan PlanResult(const ResultSetup& setup);

}  // namespace UIBattle
