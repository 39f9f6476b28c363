// The player's arena season, as the server told it last, and whether he may fight now. There is one, in OutGameCtrl.
#pragma once
#include "engine/DateTime.h"
#include "net/api/arena.h"
#include "player/TeamSet.h"

namespace OutGame {

class ArenaUserData {
public:
    void Init();  // the player's own part
    void Update(const webif::arena::home::result_t& home);
    const User::TeamData& GetDefenseTeam() const;

    static DateTime Now();                       // the server's clock
    bool IsOpen(const DateTime& now) const;      // the season runs
    bool IsInPeriod(const DateTime& now) const;  // no battles while the ranking is counted each night
    bool IsLimit(const DateTime& now) const;     // no challenge is left, or the last one was too recent

    bool IsNewRecord();                   // better than the rank that the player was told last
    u64 GetPrevBestRankingMightUpdate();  // that rank; from now on the best one counts as told

    std::string m_UserName;
    Shared<User::UserCharaData> m_FavoritChara;
    u64 m_Id = 0, m_SelfRanking = 0, m_BestRanking = 0, m_DailyRanking = 0, m_SelfPoint = 0;
    int m_DefenseTeamNo = 1, m_DefenseTotalPower = 0;
    DateTime m_CoolTime;  // the next challenge is open from then on
    u32 m_MaxChallengeNum = 0, m_RemanChallengeNum = 0;
    bool m_IsUpdateOpponent = false;     // the opponents are to be loaded anew
    u64 m_StartDate = 0, m_EndDate = 0;  // as the server writes dates
    bool m_IsNewArena = true;            // the season counts points

private:
    u64 m_PrevBestRanking = 0;  // that the player was told
    u64 m_RecordStart = 0;      // of the season that it belongs to: seasons share their ids
};

}  // namespace OutGame
