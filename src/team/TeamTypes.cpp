#include "team/TeamTypes.h"

#include <algorithm>

namespace UITeam {

Shared<User::UserCharaData> TeamSelectData::GetLeaderCharaData() const { return KaijuOf(TeamBtn::LEADER_SKILL); }
Shared<User::UserCharaData> TeamSelectData::KaijuOf(TeamBtn btn) const {
    if (btn == TeamBtn::GELDA_SKILL) return m_GeldaSpCharaData;
    auto i = static_cast<size_t>(btn == TeamBtn::LEADER_SKILL ? m_LeaderIndex : Idx(btn));
    return i < m_MemberList.size() && m_MemberList[i] ? m_MemberList[i]->m_UserCharaData : nullptr;
}

}  // namespace UITeam

namespace OutGame {

void TeamCellData::SetUserTeamSet(const User::TeamData& team) {
    m_TeamData.m_LeaderIndex = std::clamp(team.m_LeaderIdx - 1, 0, Global::TeamMemberMax - 1);
    m_TeamData.m_GeldaSpCharaData = team.m_GeldaSpCharaData;
    m_TeamData.m_IsLock = m_TeamData.m_IsUpdate = true;
    for (int i = 0; i < Global::TeamMemberMax; ++i) {
        auto& kaiju = team.m_UsreCharaDataList[static_cast<size_t>(i)];
        auto& member = m_TeamData.m_MemberList[static_cast<size_t>(i)];
        member = kaiju ? Shared<UITeamUnitCellData>::Make() : nullptr;
        if (!kaiju) continue;
        member->Index(i);
        member->m_UserCharaData = kaiju;
        member->m_IsLeader = i == m_TeamData.m_LeaderIndex;
    }
}
User::TeamData TeamCellData::GetUserTeamSet() const {
    User::TeamData team;
    team.m_TeamNo = m_TeamNo;
    team.m_LeaderIdx = m_TeamData.m_LeaderIndex + 1;
    team.m_GeldaSpCharaData = m_TeamData.m_GeldaSpCharaData;
    for (size_t i = 0; i < m_TeamData.m_MemberList.size(); ++i)
        if (auto& member = m_TeamData.m_MemberList[i]) team.m_UsreCharaDataList[i] = member->m_UserCharaData;
    return team;
}

}  // namespace OutGame
