// What the player works towards: missions, login bonuses and ranks.
#include "engine/TextUtil.h"
#include "masterdata/DBLoginBonus.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/TableSource.h"
#include "masterdata/enums/ConstCategory.h"

using namespace DB;

static const LoadedTable<DBMission> s_Missions("DBMissionList");
static const LoadedTable<DBLoginBonus> s_LoginBonuses("DBLoginBonusList");
static const LoadedTable<DBUserRank> s_UserRanks("DBUserRankList");

Row<DBMission> GameDataMgr::GetDBMission(u64 id) const { return GetDBMissionList().First<&DBMission::m_Id>(id); }
Row<DBMission> GameDataMgr::GetDBMissionIdx(int idx) const { return GetDBMissionList().At(idx); }
std::string DBMission::Name() const { return engine::ReplaceAll(m_Name, "[LF]", "\n"); }
MissionType DBMission::Type() const {
    u64 type = m_Id;
    while (type >= 10) type /= 10;
    return static_cast<MissionType>(type);
}

Row<DBLoginBonus> GameDataMgr::GetDBLoginBonus(u64 id) const { return GetDBLoginBonusList().First<&DBLoginBonus::m_Id>(id); }
Row<DBLoginBonus> GameDataMgr::GetDBLoginBonusIdx(int idx) const { return GetDBLoginBonusList().At(idx); }

// ---- Ranks

Row<DBUserRank> GameDataMgr::GetDBUserRank(u32 rank) const { return GetDBUserRankList().First<&DBUserRank::m_Rank>(rank); }
u64 GameDataMgr::GetDBUserRankTotalExp(u32 rank) const {
    auto row = GetDBUserRank(rank);
    return row ? row->m_TotalExp : 0;
}
u64 GameDataMgr::GetDBUserRankNextExp(u32 nowRank) const { return GetDBUserRankTotalExp(nowRank + 1); }

UserRankProgress UserRankProgress::Of(u32 rank, u64 totalExp) {
    auto* data = GameDataMgr::I();
    u64 begin = data->GetDBUserRankTotalExp(rank), end = data->GetDBUserRankNextExp(rank);
    if (rank >= data->GetDBConstVlaue(ConstCategory::UserRankMax) || end <= begin) return {};
    totalExp = std::min(totalExp, end);  // the rank may lag behind the EXP
    return {end - totalExp, totalExp - std::min(totalExp, begin), end - begin};
}
