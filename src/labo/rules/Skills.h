// The skills of a kaiju as the Labo counts them, and what it takes to strengthen them.
#pragma once
#include <string>

#include "labo/Plan.h"
#include "player/UserCharaData.h"

namespace Labo {

// Slots: 0 is the unique skill, 1 to 6 are the common ones.
inline constexpr int SpAttackSlot = -1, NoSlot = -2;
inline constexpr int SlotNum = 1 + Global::CommonSkillEquipMax;

enum class SlotUse { Strengthen, Export, Import };  // the last two: skills that go from one kaiju to another

struct SlotState {
    bool isOpen = false, hasSkill = false;
    bool isLocked = false;  // there is nothing to do for this use
    bool CanChoose() const { return isOpen && !isLocked; }
};

struct SkillPlan : Plan {
    Shared<CharaData::SkillParam> skill, skillAfter;  // none in a slot that isn't open yet
    bool hasNext = false;                             // there is such a level, whether or not it can be paid
};

Skill::Type TypeOf(int slot);
Shared<CharaData::SkillParam> SkillIn(const CharaData& kaiju, int slot);
u64 UserSkillId(const Shared<User::UserCharaData>& kaiju, int slot);
int LevelOf(const CharaData& kaiju, int slot);
int LevelCap(const Shared<CharaData>& kaiju, int slot);
SlotState StateOfSlot(const Shared<CharaData>& kaiju, int slot, SlotUse use);

// All the steps up to that level.
SkillPlan PlanSkill(const Shared<User::UserCharaData>& kaiju, int slot, int level);

// What a skill does; red where its unique skill's level has brought it.
std::string SkillText(const Shared<CharaData>& kaiju, const CharaData::SkillParam& skill);

// Before items go into a unique skill beyond its first limit. withSteps: also those of the limit itself, when it is passed.
std::string LimitBreakQuestion(const Shared<User::UserCharaData>& kaiju, int level, bool withSteps);
bool IsUniqueSkillLimitBreak(const CharaData& kaiju, int slot);  // it has just passed its first limit

bool IsSkillLevelAllMaxOfUnlock(const Shared<CharaData>& kaiju);
bool HasSkill(const CharaData& kaiju);

}  // namespace Labo
