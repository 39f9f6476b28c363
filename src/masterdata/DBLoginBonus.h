// The campaigns that reward the player for coming back.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/LoginBonus.h"

namespace DB {

struct DBLoginBonus {
    u64 m_Id = 0;
    std::string m_Name;  // title of its window
    LoginBonusType m_BonusType = LoginBonusType::None;
    u64 m_RewardId = 0;  // gives one thing or more for each day
    LoginBonusWindowType m_WindowType = LoginBonusWindowType::None;
    FIELDS(m_Id, m_Name, m_BonusType, m_RewardId, m_WindowType)
};

}  // namespace DB
