#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/DBTitleAndSeries.h"
#include "masterdata/TableSource.h"

using namespace DB;

static const LoadedTable<DBCharaParam> s_Charas("DBCharaParamList");
static const LoadedTable<DBCharaRankParam> s_Ranks("DBCharaRankParamList");
static const LoadedTable<DBTitleAndSeries> s_Titles("DBTitleAndSeriesList");

Row<DBCharaParam> GameDataMgr::GetDBCharaParam(u64 id) const { return GetDBCharaParamList().First<&DBCharaParam::m_Id>(id); }
Row<DBCharaParam> GameDataMgr::GetDBCharaParam(const std::string& code) const {
    return GetDBCharaParamList().First<&DBCharaParam::m_Code>(code);
}
int GameDataMgr::GetDBCharaParamIndex(u64 id) const { return GetDBCharaParamList().Position<&DBCharaParam::m_Id>(id); }
int GameDataMgr::GetDBCharaParamIndex(const std::string& code) const { return GetDBCharaParamList().Position<&DBCharaParam::m_Code>(code); }
Row<DBCharaParam> GameDataMgr::GetDBCharaParamFromIdx(int idx) const { return GetDBCharaParamList().At(idx); }

int GameDataMgr::GetDBSeriesKindFormTitleKind(int titleKind) const {
    auto title = GetDBTitleAndSeriesList().At(titleKind);
    return title ? title->m_SeriesId : 0;
}
int GameDataMgr::GetDBGenerationKindFormTitleKind(int titleKind) const {
    auto title = GetDBTitleAndSeriesList().At(titleKind);
    return title ? title->m_GenerationId : 0;
}

Row<DBCharaRankParam> GameDataMgr::GetDBCharaRankParam(CharacterRank rank) const { return GetDBCharaRankParamList().At(Idx(rank) - 1); }
