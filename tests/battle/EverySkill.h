// All that a battle knows, whether or not a kaiju has it: EverySkill.tsv has a row for each condition, target and effect that no skill
// that ships uses.
#pragma once
#include <algorithm>

#include "ShippedContent.h"
#include "engine/File.h"
#include "engine/TextTable.h"
#include "masterdata/DBSkill.h"
#include "masterdata/GameDataMgr.h"

// Adds them to the master data.
inline void AddEverySkill() {
    auto& data = *GameDataMgr::I();
    std::vector<DB::DBSkillEffect> effects;
    std::vector<DB::DBSkill> skills;
    std::vector<std::string> errors;
    engine::ReadTable(engine::ReadFile(ShippedFolder("tests") + "/battle/EverySkill.tsv").value(), "EverySkill", effects, errors);
    for (auto& error : errors) ADD_FAILURE() << error;
    for (auto& effect : effects)
        if (skills.empty() || skills.back().m_ID != effect.m_RefSkillID) skills.push_back({.m_ID = effect.m_RefSkillID});
    for (auto effect : data.GetDBSkillEffectList()) effects.push_back(*effect);
    for (auto skill : data.GetDBSkillList()) skills.push_back(*skill);
    std::ranges::sort(effects, {}, &DB::DBSkillEffect::m_ID);
    std::ranges::sort(skills, {}, &DB::DBSkill::m_ID);
    data.SetTable<DB::DBSkillEffect>(effects);
    data.SetTable<DB::DBSkill>(skills);
}
