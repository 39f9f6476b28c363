// Which skills can go from one kaiju to another, and what it costs.
#pragma once
#include "labo/rules/Skills.h"

namespace Skill {
enum class Rarity : int;
}

namespace Labo {

ENUM(CautionType, None, GuardAndCounter, CollectAndNonTarget, SameName, LongType, ShortType, SpAttack, UniquSkill, Leader, DoubleCounter,
     DoubleGuard, ValueUp, Num)

struct InheritPlan : Plan {
    CautionType caution = CautionType::None;  // why a rule refuses
};

const char* CautionText(CautionType caution);
CautionType SkillCautionCheck(const CharaData& to, int commonIdx, u64 skillId);  // in place of what that slot holds
u64 InheritCost(const CharaData& to, Skill::Rarity skill);
bool CanInherit(const Shared<CharaData>& kaiju, SlotUse use);

// The kaiju that gives the skill is gone afterwards.
InheritPlan PlanInherit(const Shared<User::UserCharaData>& to, int toSlot, const Shared<User::UserCharaData>& from, int fromSlot);

}  // namespace Labo
