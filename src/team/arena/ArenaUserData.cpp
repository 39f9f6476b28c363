#include "team/arena/ArenaUserData.h"

#include <utility>

#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "net/GameNetworkMgr.h"
#include "player/UserParam.h"

namespace OutGame {

void ArenaUserData::Init() {
    auto* player = User::UserParam::I();
    m_UserName = player->UserName();
    m_FavoritChara = player->GetFavoriteChara();
    m_DefenseTeamNo = GetDefenseTeam().m_TeamNo;
    m_DefenseTotalPower = GetDefenseTeam().GetTeamTotalPower();
}
void ArenaUserData::Update(const webif::arena::home::result_t& home) {
    m_Id = home.arena_id;
    m_SelfRanking = home.self_ranking;
    m_BestRanking = home.best_ranking;
    m_DailyRanking = home.daily_best_ranking;
    m_SelfPoint = home.self_point;
    m_MaxChallengeNum = static_cast<u32>(GameDataMgr::I()->GetDBConstVlaue(ConstCategory::ArenaChallengeNumMax));
    m_RemanChallengeNum = static_cast<u32>(home.remaining_challenge);
    m_CoolTime = DateTime::FromNumber(home.cool_time);
    m_IsNewArena = home.arena_type == 2;
    m_StartDate = home.start_date;
    m_EndDate = home.end_date;
}
const User::TeamData& ArenaUserData::GetDefenseTeam() const { return User::UserParam::I()->TeamSet().GetArenaDefenseTeam(); }

DateTime ArenaUserData::Now() { return GameNetworkMgr::I()->GetDateTimeNow(); }
bool ArenaUserData::IsOpen(const DateTime& now) const {
    DateTime start, end;
    return GameNetworkMgr::TryParseDateTime(m_StartDate, start) && GameNetworkMgr::TryParseDateTime(m_EndDate, end) && start <= now &&
           now <= end;
}
bool ArenaUserData::IsInPeriod(const DateTime& now) const {
    return now.TimeOfDay() < TimeSpan(0, 3, 30, 0) || now.TimeOfDay() > TimeSpan(0, 4, 0, 0);
}
bool ArenaUserData::IsLimit(const DateTime& now) const { return m_CoolTime >= now || m_RemanChallengeNum == 0; }

bool ArenaUserData::IsNewRecord() {
    if (std::exchange(m_RecordStart, m_StartDate) != m_StartDate) m_PrevBestRanking = 0;
    if (m_PrevBestRanking == 0) m_PrevBestRanking = m_BestRanking;
    return m_BestRanking != 0 && m_BestRanking < m_PrevBestRanking;
}
u64 ArenaUserData::GetPrevBestRankingMightUpdate() {
    u64 told = m_PrevBestRanking;
    if (m_BestRanking < told) m_PrevBestRanking = m_BestRanking;
    return told;
}

}  // namespace OutGame
