// A skill, and the effects that make it work: one row for each effect at each level of the skill.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace Skill {  // masterdata/enums/Skill.h
enum class AutoParamType1 : int;
enum class AutoType : int;
enum class Category : int;
enum class Condition : int;
enum class Effect : int;
enum class EffectTime : int;
enum class EffectValueType : int;
enum class Rarity : int;
enum class Target : int;
enum class Timing : int;
enum class TriggerNum : int;
enum class Type : int;
}  // namespace Skill

namespace DB {

struct DBSkill {
    u64 m_ID = 0;  // its fifth digit from the right is the Skill::Type
    std::string m_Name;
    Skill::Rarity m_Rarity{};
    FIELDS(m_ID, m_Name, m_Rarity)
};

// The rows of one skill at one level follow each other. Conditions and targets may name sets (enums/Chara.h).
struct DBSkillEffect {
    u64 m_ID = 0;
    std::string m_Text;  // may hold more between "<more=" and "</more>"
    std::string m_ShortText;
    Skill::Type m_Type{};
    Skill::Category m_Category{};
    u64 m_RefSkillID = 0;
    s32 m_Level = 0;
    Skill::Timing m_Timing{};
    Skill::Condition m_Condition{};
    s32 m_ConditionValue = 0;
    Skill::Target m_Target{};
    s32 m_TargetValue = 0, m_TargetValue2 = 0;
    Skill::Effect m_Effect{};
    s32 m_EffectValue = 0;  // by effect: a Skill::SummonType, a StatusAilment, the Skill::Effect to cancel
    Skill::EffectTime m_EffectTime{};
    s32 m_EffectTimeValue = 0;
    s32 m_TriggerRate = 0;  // percent
    Skill::EffectValueType m_EffectValueType{};
    s32 m_EffectValueTypeValue = 0;  // the amount; of a summon: the group of units
    Skill::TriggerNum m_TriggerNum{};
    s32 m_TriggerNumValue = 0;
    Skill::AutoType m_AutoType{};
    s32 m_AutoTypeValue = 0;  // the turn
    Skill::AutoParamType1 m_AutoParamType1{};
    FIELDS(m_ID, m_Text, m_ShortText, m_Type, m_Category, m_RefSkillID, m_Level, m_Timing, m_Condition, m_ConditionValue, m_Target,
           m_TargetValue, m_TargetValue2, m_Effect, m_EffectValue, m_EffectTime, m_EffectTimeValue, m_TriggerRate, m_EffectValueType,
           m_EffectValueTypeValue, m_TriggerNum, m_TriggerNumValue, m_AutoType, m_AutoTypeValue, m_AutoParamType1)

    // Whether its boots are counted: each, or only those that succeeded or were chosen.
    bool NeedCheckBootCountA() const;
    bool NeedCheckBootCountB() const;
    static int SortByID(const DBSkillEffect& x, const DBSkillEffect& y) { return int(x.m_ID > y.m_ID) - int(x.m_ID < y.m_ID); }
};
// Logs those that no battle lets act.
void ReportIdleRows(const std::vector<DBSkillEffect>& effects, const std::string& file);

}  // namespace DB
