// What a kaiju gains from others and from EXP capsules, and what it costs.
#pragma once
#include <map>
#include <vector>

#include "labo/Plan.h"

namespace DB {
struct DBItem;
}
namespace User {
class UserCharaData;
}

namespace Labo {

struct Capsules {
    Row<DB::DBItem> item;
    u64 num = 0;
};
struct Materials {
    std::vector<Shared<CharaData>> kaiju;
    std::vector<Capsules> capsules;
};

struct ExpCalcParam {
    int level = 0;
    u64 maxLevel = 0;
    u64 exp = 0;      // in that level
    u64 nextExp = 0;  // from that level to the next
};

struct MixPlan : Plan {
    Materials materials;
    u64 exp = 0;
    ExpCalcParam result;
};

u64 CalcExp(const CharaData& base, const Materials& materials);
u64 CalcCost(const CharaData& base, const Materials& materials);
bool CheckRarity(const Materials& materials);  // somebody of three stars or more goes
ExpCalcParam ExpCalculation(const CharaData& kaiju, u64 exp);

// With these kaiju of the player, and so many of each item.
MixPlan PlanMix(const Shared<User::UserCharaData>& base, const std::vector<u64>& kaiju, const std::map<u64, u32>& items,
                const Owner& owner = {});

// Capsules for a chosen level.
struct Bundle {
    std::vector<Capsules> capsules;
    u64 cost = 0, num = 0;
    ExpCalcParam result;
    int minLevel = 0, maxLevel = 0;  // that can be chosen
    bool isPossible = false;
};
std::vector<Capsules> InListingOrder(const CharaData& base, const std::vector<Capsules>& capsules);  // those that serve it best first
Bundle OpenBundle(const CharaData& base, const std::vector<Capsules>& capsules, u64 gold);           // the highest that he can pay
// To the next level in that direction that takes other capsules. False: there is none, and nothing has changed.
bool ChangeBundle(Bundle& bundle, const CharaData& base, const std::vector<Capsules>& capsules, u64 gold, int level);

}  // namespace Labo
