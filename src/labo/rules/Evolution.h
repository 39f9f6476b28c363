// What a kaiju needs for one more star, and how its price in DNA is paid.
#pragma once
#include <string>

#include "labo/Plan.h"

namespace DB {
struct DBItem;
}

namespace Labo {

struct DnaHeld {
    u64 own = 0, compatibility = 0, universal = 0;
};
enum class First { Compatibility, Universal };  // what stands in for missing DNA before the other does

struct EvolutionPlan : Plan {
    int level = 0, needLevel = 0;  // a hero's: of his special attack
    bool isLevelEnough = false, isDnaEnough = false;
    u64 needDna = 0;
    DnaHeld use;
    Row<DB::DBItem> compatibility, universal;
    bool UsesItems() const { return use.compatibility > 0 || use.universal > 0; }
};

DnaHeld HeldFor(const CharaData& kaiju, const Owner& owner = {});
EvolutionPlan PlanEvolution(const Shared<CharaData>& kaiju, const DnaHeld& held, First first);
std::string EvolutionQuestion(const EvolutionPlan& plan);  // before items are used

}  // namespace Labo
