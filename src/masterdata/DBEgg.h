// Blank eggs and the skill seeds that are set into them. Stamina spent in quests turns the two into a skill egg.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Item.h"

namespace DB {

struct DBSkillSeed {
    u64 m_Id = 0;
    std::string m_Name;
    ItemRarity m_Rarity = ItemRarity::None;
    std::string m_Info;  // "[LF]" breaks the line
    u64 m_Value = 0;     // percent of the egg's stamina that is needed with it
    u64 m_UseNum = 0;    // 0: without limit
    u64 m_MaxNum = 0;    // not read
    std::string m_ImagePath;
    FIELDS(m_Id, m_Name, m_Rarity, m_Info, m_Value, m_UseNum, m_MaxNum, m_ImagePath)
};

struct DBBlankEgg {
    u64 m_Id = 0;
    std::string m_Name;  // "[LF]" breaks the line
    u64 m_TargetConsumptionStamina = 0;
    ItemFrameColor m_FrameColor = ItemFrameColor::White;
    std::string m_CategoryImagePath;  // shown over the egg; empty or "0": none
    std::string m_ImagePath;
    u64 m_CharaParamId = 0;  // who hatches; 0: only the server knows
    FIELDS(m_Id, m_Name, m_TargetConsumptionStamina, m_FrameColor, m_CategoryImagePath, m_ImagePath, m_CharaParamId)

    int GetNeedStamina(const DBSkillSeed& seed) const;  // until it hatches with this seed
};

}  // namespace DB
