// The player's five teams.
#pragma once
#include <algorithm>
#include <array>

#include "core/Global.h"
#include "player/UserCharaData.h"

namespace User {

class TeamData {
public:
    int m_TeamNo = -1;  // 1 to 5
    // The player's members, then the support kaiju borrowed for the next quest. None: an empty slot.
    std::array<Shared<UserCharaData>, Global::TeamMemberMax> m_UsreCharaDataList;
    int m_LeaderIdx = 0;                       // a member's number from 1
    Shared<UserCharaData> m_GeldaSpCharaData;  // the hero special attack

    u64 GeldaSpAttackUserId() const { return m_GeldaSpCharaData ? m_GeldaSpCharaData->UserCharaId() : 0; }
    int GetTeamTotalPower() const;  // with what their boards add, as each member shows it
    bool IsExistLv90() const;       // somebody at the level cap of six stars
    bool IsExistLv90Less() const;   // or below it
};

class TeamSet {
public:
    // Team numbers count from 1 and are clamped to the five teams.
    const TeamData& GetTeam(int index) const { return m_TeamData[static_cast<size_t>(std::clamp(index, 1, Global::TeamMax) - 1)]; }
    const TeamData& GetCrntTeam() const { return GetTeam(m_CurrentTeamNo); }
    const TeamData& GetArenaOffenseTeam() const { return GetTeam(m_ArenaOffenseTeamNo); }
    const TeamData& GetArenaDefenseTeam() const { return GetTeam(m_ArenaDefenseTeamNo); }

    std::array<TeamData, Global::TeamMax> m_TeamData;
    int m_CurrentTeamNo = 1, m_ArenaOffenseTeamNo = 1, m_ArenaDefenseTeamNo = 1;
};

}  // namespace User
