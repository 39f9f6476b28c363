#include "masterdata/DBSkill.h"
#include "masterdata/DBUpgradePattern.h"
#include "masterdata/TableSource.h"
#include "masterdata/enums/Skill.h"

using namespace DB;

static const LoadedTable<DBSkill> s_Skills("DBSkillList");
static const LoadedTable<DBSkillEffect> s_SkillEffects("DBSkillEffectList");
static const LoadedTable<DBUpgradePatternDetail> s_UpgradePatterns("DBUpgradePatternDetailList");

Row<DBSkill> GameDataMgr::GetDBSkill(u64 id) const { return GetDBSkillList().First<&DBSkill::m_ID>(id); }
std::string GameDataMgr::GetDBSkillName(u64 id) const {
    auto skill = GetDBSkill(id);
    return skill ? skill->m_Name : "";
}

Row<DBSkillEffect> GameDataMgr::GetDBSkillEffect(u64 id) const { return GetDBSkillEffectList().First<&DBSkillEffect::m_ID>(id); }
List<Row<DBSkillEffect>> GameDataMgr::GetDBSkillEffectList(Skill::Type type) const {
    return GetDBSkillEffectList().All<&DBSkillEffect::m_Type>(type);
}

Row<DBUpgradePatternDetail> GameDataMgr::GetDBUpgradePatternDetail(u64 upgradePatternId, u32 level) const {
    for (auto row : GetTable<DBUpgradePatternDetail>().All<&DBUpgradePatternDetail::m_VariableId>(upgradePatternId))
        if (row->m_Level == level) return row;
    return {};
}

bool DB::DBSkillEffect::NeedCheckBootCountA() const {
    return m_TriggerNum >= Skill::TriggerNum::Count && m_TriggerNum <= Skill::TriggerNum::CountAtPhase;
}
bool DB::DBSkillEffect::NeedCheckBootCountB() const {
    return m_TriggerNum >= Skill::TriggerNum::OnSuccessCount && m_TriggerNum <= Skill::TriggerNum::CountManualSelect;
}
