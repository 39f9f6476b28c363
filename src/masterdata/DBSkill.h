// A skill, and the effects that make it work: one row for each effect at each level of the skill.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Skill.h"

namespace DB {

struct DBSkill {
    u64 m_ID = 0;  // its fifth digit from the right is the Skill::Type
    std::string m_Name;
    Skill::Rarity m_Rarity = Skill::Rarity::None;
    FIELDS(m_ID, m_Name, m_Rarity)
};

// The rows of one skill at one level follow each other. Conditions and targets may name sets (enums/Chara.h).
struct DBSkillEffect {
    u64 m_ID = 0;
    std::string m_Text;  // may hold more between "<more=" and "</more>"
    std::string m_ShortText;
    Skill::Type m_Type = Skill::Type::None;
    Skill::Category m_Category = Skill::Category::None;
    u64 m_RefSkillID = 0;
    s32 m_Level = 0;
    Skill::Timing m_Timing = Skill::Timing::None;
    Skill::Condition m_Condition = Skill::Condition::None;
    s32 m_ConditionValue = 0;
    Skill::Target m_Target = Skill::Target::None;
    s32 m_TargetValue = 0, m_TargetValue2 = 0;
    Skill::Effect m_Effect = Skill::Effect::None;
    s32 m_EffectValue = 0;  // by effect: a Skill::SummonType, a StatusAilment, the Skill::Effect to cancel
    Skill::EffectTime m_EffectTime = Skill::EffectTime::None;
    s32 m_EffectTimeValue = 0;
    s32 m_TriggerRate = 0;  // percent
    Skill::EffectValueType m_EffectValueType = Skill::EffectValueType::None;
    s32 m_EffectValueTypeValue = 0;  // the amount; of a summon: the group of units
    Skill::TriggerNum m_TriggerNum = Skill::TriggerNum::None;
    s32 m_TriggerNumValue = 0;
    Skill::AutoType m_AutoType = Skill::AutoType::NoBoot;
    s32 m_AutoTypeValue = 0;  // the turn
    Skill::AutoParamType1 m_AutoParamType1 = Skill::AutoParamType1::RandomAll;
    FIELDS(m_ID, m_Text, m_ShortText, m_Type, m_Category, m_RefSkillID, m_Level, m_Timing, m_Condition, m_ConditionValue, m_Target,
           m_TargetValue, m_TargetValue2, m_Effect, m_EffectValue, m_EffectTime, m_EffectTimeValue, m_TriggerRate, m_EffectValueType,
           m_EffectValueTypeValue, m_TriggerNum, m_TriggerNumValue, m_AutoType, m_AutoTypeValue, m_AutoParamType1)

    // Whether its boots are counted: each, or only those that succeeded or were chosen.
    bool NeedCheckBootCountA() const { return m_TriggerNum >= Skill::TriggerNum::Count && m_TriggerNum <= Skill::TriggerNum::CountAtPhase; }
    bool NeedCheckBootCountB() const {
        return m_TriggerNum >= Skill::TriggerNum::OnSuccessCount && m_TriggerNum <= Skill::TriggerNum::CountManualSelect;
    }
    static int SortByID(const DBSkillEffect& x, const DBSkillEffect& y) { return int(x.m_ID > y.m_ID) - int(x.m_ID < y.m_ID); }
};
// Logs those that no battle lets act.
void ReportIdleRows(const std::vector<DBSkillEffect>& effects, const std::string& file);

}  // namespace DB
