// The player's five teams.
#pragma once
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
    void SupprotClear() { m_UsreCharaDataList[Global::TeamMemberSupportIdx] = nullptr; }
    int GetTeamTotalPower() const;
    bool IsExistLv90() const;      // somebody at the level cap of six stars
    bool IsExistLv90Less() const;  // or below it
};

class TeamSet {
public:
    TeamSet();
    // Team numbers count from 1 and are clamped to the five teams.
    const Shared<TeamData>& GetTeam(int index) const;
    const Shared<TeamData>& GetCrntTeam() const { return GetTeam(m_CurrentTeamNo); }
    const Shared<TeamData>& GetArenaOffenseTeam() const { return GetTeam(m_ArenaOffenseTeamNo); }
    const Shared<TeamData>& GetArenaDefenseTeam() const { return GetTeam(m_ArenaDefenseTeamNo); }
    void SupprotClear();

    std::array<Shared<TeamData>, Global::TeamMax> m_TeamData;  // shared with copies of the set
    int m_CurrentTeamNo = 1, m_ArenaOffenseTeamNo = 1, m_ArenaDefenseTeamNo = 1;
};

}  // namespace User
