// The player's ranks: the EXP that leads to them, and what they grant.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace DB {

struct DBUserRank {
    u32 m_Rank = 0;
    u64 m_TotalExp = 0;  // counted from the first rank on
    u64 m_MaxAP = 0;     // stamina
    u32 m_FriendCount = 0;
    u32 m_HoldingFrame = 0;  // kaiju that the player may hold
    FIELDS(m_Rank, m_TotalExp, m_MaxAP, m_FriendCount, m_HoldingFrame)
};

// How far a player is on the way to the next rank. All 0 at the highest rank.
struct UserRankProgress {
    u64 m_NeedExp = 0;  // still missing
    u64 m_Exp = 0;      // since the rank began, of
    u64 m_MaxExp = 0;
    static UserRankProgress Of(u32 rank, u64 totalExp);
};

}  // namespace DB
