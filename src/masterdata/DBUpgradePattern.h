// What it takes to raise a kaiju's unique skill or special attack. A kaiju names its patterns.
#pragma once
#include <array>

#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/UpgradeType.h"

namespace DB {

struct DBUpgradePattern {
    u64 m_Id = 0;
    std::string m_Name;
    UpgradeType m_UpgradeType = UpgradeType::None;
    FIELDS(m_Id, m_Name, m_UpgradeType)
};

struct DBUpgradePatternDetail {
    u64 m_Id = 0;
    std::string m_Name;
    UpgradeType m_UpgradeType = UpgradeType::None;
    u64 m_VariableId = 0;            // the pattern
    u32 m_Level = 0;                 // reached by it
    std::array<u64, 3> m_ItemId{};   // 0: no item in this slot
    std::array<u32, 3> m_NeedNum{};  // of the item in the same slot
    FIELDS(m_Id, m_Name, m_UpgradeType, m_VariableId, m_Level, m_ItemId, m_NeedNum)
};

}  // namespace DB
