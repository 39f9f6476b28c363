// Who is in a team: how a tap in the kaiju list changes it, and what the list says of each kaiju.
//
// The player's own members stand in the first slots, the support kaiju in the last.
#pragma once
#include "collection/OwnedKaiju.h"
#include "team/TeamTypes.h"

namespace OutGame {

using Teams = std::array<UITeam::TeamSelectData, Global::TeamMax>;

Teams ToTeams(const User::TeamSet& teams, bool isArena);             // without support
User::TeamSet ToTeamSet(const Teams& teams, User::TeamSet numbers);  // which keep which team is used where
void SetSupport(Teams& teams, const Shared<User::UserCharaData>& kaiju);
void SetLeader(UITeam::TeamSelectData& team, int slot);
int OwnMemberNum(const UITeam::TeamSelectData& team);
int TotalPower(const UITeam::TeamSelectData& team, size_t memberNum);  // of the first members

// Puts the tapped kaiju into the slot. A member moves or changes places; tapped in its own slot it leaves, unless it is the last.
void UpdateMembersIfNeeded(UITeam::TeamSelectData& team, int slot, const Shared<User::UserCharaData>& tapped);
RowState MemberRow(const UITeam::TeamSelectData& team, int slot, const User::UserCharaData& kaiju);

void UpdateGeldaSpIfNeeded(UITeam::TeamSelectData& team, const Shared<User::UserCharaData>& tapped);  // the same again removes it
RowState GeldaSpRow(const UITeam::TeamSelectData& team, const User::UserCharaData& kaiju);

// What the player wants who presses something on the team that he edits.
ENUM(TeamWish, NONE, LEADER_SKILL, DETAIL, GELDA_SP, SUPPORT, LEADER, MEMBER, REFUSED)
TeamWish WishOf(const UITeam::TeamSelectData& team, const UITeam::TeamPress& press, bool isFixed);  // isFixed: the members can't be changed

}  // namespace OutGame
