#include "team/rules/Members.h"

#include <algorithm>

#include "masterdata/DBCharaParam.h"

namespace OutGame {
namespace {

constexpr int OwnMemberMax = Global::TeamMemberMax - 1, SupportSlot = OwnMemberMax;

using Team = UITeam::TeamSelectData;

const Shared<User::UserCharaData>& At(const Team& team, int slot) { return team.m_MemberList[static_cast<size_t>(slot)]->m_UserCharaData; }

Shared<UITeamUnitCellData> MakeMember(size_t slot, const Shared<User::UserCharaData>& kaiju, bool isArena) {
    auto member = Shared<UITeamUnitCellData>::Make();
    member->Index(static_cast<int>(slot));
    member->m_UserCharaData = kaiju;
    member->m_IsArena = isArena;
    return member;
}

int SlotOf(const Team& team, u64 userCharaId) {  // -1: no member
    for (int i = 0; i < OwnMemberMax; ++i)
        if (At(team, i) && At(team, i)->UserCharaId() == userCharaId) return i;
    return -1;
}
// The leader's slot, or the first member's when nobody is there.
int LeaderOf(const Team& team, int slot) {
    if (slot >= 0 && slot < OwnMemberMax && At(team, slot)) return slot;
    for (int i = 0; i < OwnMemberMax; ++i)
        if (At(team, i)) return i;
    return -1;
}
// Some kaiju join a team only once; the one in the slot would go.
bool HasItsKind(const Team& team, int slot, const User::UserCharaData& kaiju) {
    if (!kaiju.BaseParam()->m_IsTeamEditLimit) return false;
    for (int i = 0; i < OwnMemberMax; ++i)
        if (i != slot && At(team, i) && At(team, i)->BaseParam() == kaiju.BaseParam()) return true;
    return false;
}

}  // namespace

int OwnMemberNum(const Team& team) {
    int count = 0;
    for (int i = 0; i < OwnMemberMax; ++i) count += At(team, i) ? 1 : 0;
    return count;
}

Teams ToTeams(const User::TeamSet& teams, bool isArena) {
    Teams result;
    for (size_t i = 0; i < result.size(); ++i) {
        auto& team = teams.m_TeamData[i];
        for (size_t slot = 0; slot < OwnMemberMax; ++slot)
            result[i].m_MemberList[slot] = MakeMember(slot, team.m_UsreCharaDataList[slot], isArena);
        SetLeader(result[i], team.m_LeaderIdx - 1);
        result[i].m_GeldaSpCharaData = team.m_GeldaSpCharaData;
        result[i].m_IsLock = isArena;
    }
    return result;
}
User::TeamSet ToTeamSet(const Teams& teams, User::TeamSet numbers) {
    for (size_t i = 0; i < teams.size(); ++i) {
        User::TeamData team;
        team.m_TeamNo = static_cast<int>(i) + 1;
        team.m_LeaderIdx = teams[i].m_LeaderIndex + 1;
        team.m_GeldaSpCharaData = teams[i].m_GeldaSpCharaData;
        for (size_t slot = 0; slot < OwnMemberMax; ++slot) team.m_UsreCharaDataList[slot] = teams[i].m_MemberList[slot]->m_UserCharaData;
        numbers.m_TeamData[i] = team;
    }
    return numbers;
}
void SetSupport(Teams& teams, const Shared<User::UserCharaData>& kaiju) {
    for (auto& team : teams) {
        team.m_MemberList[SupportSlot] = MakeMember(SupportSlot, kaiju, false);
        team.m_IsUpdate = true;
    }
}
void SetLeader(Team& team, int slot) {
    team.m_LeaderIndex = slot;
    for (auto& member : team.m_MemberList)
        if (member) member->m_IsLeader = member->Index() == slot;
    team.m_IsUpdate = true;
}
int TotalPower(const Team& team, size_t memberNum) {
    User::TeamData shown;
    for (size_t i = 0; i < std::min(memberNum, team.m_MemberList.size()); ++i)
        if (auto& member = team.m_MemberList[i]) shown.m_UsreCharaDataList[i] = member->m_UserCharaData;
    return shown.GetTeamTotalPower();
}

void UpdateMembersIfNeeded(Team& team, int slot, const Shared<User::UserCharaData>& tapped) {
    auto& here = team.m_MemberList[static_cast<size_t>(slot)]->m_UserCharaData;
    int from = SlotOf(team, tapped->UserCharaId()), leader = team.m_LeaderIndex;
    if (from < 0) {
        here = tapped;
    } else if (from != slot) {
        std::swap(here, team.m_MemberList[static_cast<size_t>(from)]->m_UserCharaData);
        // The leader stays the same kaiju.
        if (leader == from) leader = slot;
        else if (leader == slot) leader = from;
    } else if (OwnMemberNum(team) > 1) {
        here = nullptr;
    }
    SetLeader(team, LeaderOf(team, leader));
}
RowState MemberRow(const Team& team, int slot, const User::UserCharaData& kaiju) {
    using enum KaijuCellStatus;
    if (kaiju.IsSkillInheritChara()) return RowState::Disabled(KaijuCellData::DISABLE_TYPE::Default);
    int at = SlotOf(team, kaiju.UserCharaId());
    if (at < 0) return HasItsKind(team, slot, kaiju) ? RowState::Disabled(KaijuCellData::DISABLE_TYPE::TeamEditLimit) : RowState();
    if (OwnMemberNum(team) < 2) return {.m_Status = BELONGING_ONLY};
    return {.m_Status = at == slot ? REMOVE : BELONGING};
}

void UpdateGeldaSpIfNeeded(Team& team, const Shared<User::UserCharaData>& tapped) {
    bool isRemoved = GeldaSpRow(team, *tapped).m_Status == KaijuCellStatus::REMOVE;
    team.m_GeldaSpCharaData = isRemoved ? nullptr : tapped;
    team.m_IsUpdate = true;
}
RowState GeldaSpRow(const Team& team, const User::UserCharaData& kaiju) {
    auto& held = team.m_GeldaSpCharaData;
    bool isHeld = held && held->UserCharaId() == kaiju.UserCharaId();
    return {.m_Status = isHeld ? KaijuCellStatus::REMOVE : KaijuCellStatus::NORMAL};
}

TeamWish WishOf(const Team& team, const UITeam::TeamPress& press, bool isFixed) {
    using UITeam::TeamBtn;
    bool isSkill = press.m_Btn == TeamBtn::LEADER_SKILL;
    if (isSkill || press.m_IsHold) {
        if (!team.KaijuOf(press.m_Btn)) return TeamWish::NONE;
        return isSkill ? TeamWish::LEADER_SKILL : TeamWish::DETAIL;
    }
    if (press.m_Btn == TeamBtn::GELDA_SKILL) return TeamWish::GELDA_SP;
    if (press.m_Btn == TeamBtn::MEMBER_05) return TeamWish::SUPPORT;
    if (isFixed) return TeamWish::REFUSED;
    return press.m_IsLeaderSwitch ? TeamWish::LEADER : TeamWish::MEMBER;
}

}  // namespace OutGame
