// When a skill's condition is met: the moment brings a value, the effect has its own (DBSkillEffect::m_ConditionValue).
#pragma once
#include "masterdata/enums/Skill.h"

namespace Skill {

// How they must meet depends on the condition. Of many the moment is enough, and no value counts.
bool Meets(Condition condition, int brought, int own);

// For OnHpRateUnder, which looks at the last damage.
struct HpChange {
    int before = 0, now = 0, max = 0;
};
bool FallsThrough(const HpChange& hp, int rate);  // from above that share of the whole to it or below

}  // namespace Skill
