// What a quest lays down for one of its units.
#pragma once
#include <vector>

#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Rarity.h"

class QuestChara {
public:
    u64 m_SpecID = 0;  // by which the quest's appearances refer to it
    std::string m_CharaCode;
    u64 m_CharaID = 0;
    std::string m_NickName;
    Rarity m_Rarity = Rarity::None;
    s32 m_Level = 0, m_SpAttackLevel = 0, m_UniqueSkillLevel = 0;
    std::vector<s32> m_CommonSkillLevels = std::vector<s32>(4);
    FIELDS(m_SpecID, m_CharaCode, m_CharaID, m_NickName, m_Rarity, m_Level, m_SpAttackLevel, m_UniqueSkillLevel, m_CommonSkillLevels)
};
