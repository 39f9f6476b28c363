// What of the skill tables a battle can do. An effect that names anything else would wait for ever, so it is logged when the
// table is loaded.
#pragma once
#include "masterdata/enums/Skill.h"

namespace Skill {

bool IsChecked(Timing timing, Condition condition);  // at some moment of a battle
bool DoesAnything(Effect effect);

// The tables by which the checks run.
bool IsCheckedAroundAttack(Timing timing, Condition condition);  // BattleSkills_Attack.cpp
bool IsCheckedOfStatus(Condition condition);                     // BattleSkills_Status.cpp

}  // namespace Skill
