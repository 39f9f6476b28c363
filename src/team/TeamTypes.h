// What the team screens show: the members of a team, a team as it is edited, and somebody's team in a list.
#pragma once
#include <array>

#include "core/Global.h"
#include "masterdata/enums/PlayerSide.h"
#include "player/TeamSet.h"
#include "ui/lists/CellDataBase.h"

namespace OutGame {

// A member; its Index is the slot.
struct UITeamUnitCellData : UICommon::CellDataBase {
    Shared<User::UserCharaData> m_UserCharaData;  // none: an empty slot
    bool m_IsLeader = false, m_IsArena = false;
    PlayerSide m_PlayerSide = PlayerSide::Player;  // an enemy's nickname is not shown
};

}  // namespace OutGame

namespace UITeam {

ENUM(TeamBtn, NONE = -1, MEMBER_01, MEMBER_02, MEMBER_03, MEMBER_04, MEMBER_05, LEADER_SKILL, GELDA_SKILL, TEAM_TOGETHER, NUM)

// What was pressed on a team's panel.
struct TeamPress {
    TeamBtn m_Btn = TeamBtn::NONE;
    bool m_IsHold = false;
    bool m_IsLeaderSwitch = false;  // inside a member's cell
    explicit operator bool() const { return m_Btn != TeamBtn::NONE; }
};

struct TeamSelectData {
    // The player's members, then the support kaiju. An entry may be none.
    std::array<Shared<OutGame::UITeamUnitCellData>, Global::TeamMemberMax> m_MemberList;
    int m_LeaderIndex = 0;
    Shared<User::UserCharaData> m_GeldaSpCharaData;  // the hero special attack
    bool m_IsLock = false;                           // it can't be used here
    bool m_IsUpdate = false;                         // asks the page to redraw
    bool m_IsEdit = false;

    Shared<User::UserCharaData> GetLeaderCharaData() const;
    Shared<User::UserCharaData> KaijuOf(TeamBtn btn) const;  // whom the button stands for, or none
};

}  // namespace UITeam

namespace OutGame {

struct TeamCellData : UICommon::CellDataBase {
    TeamCellData() { StencilIndex(0); }
    u64 Identity() const override { return m_UserId; }
    void SetUserTeamSet(const User::TeamData& team);
    User::TeamData GetUserTeamSet() const;

    u64 m_UserId = 0;
    std::string m_UserName;
    u64 m_Ranking = 0;
    bool m_IsBattleNow = false;
    Shared<CharaData> m_FavoriteCharaData;
    PlayerSide m_PlayerSide = PlayerSide::Player;
    int m_TeamNo = 1;
    UITeam::TeamSelectData m_TeamData;
    u64 m_Point = 0;                   // of a ranked player; of an opponent, what a victory brings
    bool m_IsNewArena = true;          // the season counts points
    bool m_IsRanking = false;          // a row of the ranking, not an opponent
    u64 m_MatchNo = 0;                 // names the match to the server
    bool m_IsBtnInputTogether = true;  // the whole panel is one button
    bool m_IsTrainingMode = false;     // a battle against the player's own defence
};

}  // namespace OutGame
