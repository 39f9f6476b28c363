#include "masterdata/DBTower.h"
#include "masterdata/TableSource.h"

using namespace DB;

static const LoadedTable<DBTower> s_Towers("DBTowerList", TableGroup::Tower);
static const LoadedTable<DBTowerLayer> s_Layers("DBTowerLayerList", TableGroup::Tower);
static const LoadedTable<DBTowerArea> s_Areas("DBTowerAreaList", TableGroup::Tower);
static const LoadedTable<DBTowerMissionPointReward> s_PointRewards("DBTowerMissionPointRewardList", TableGroup::Tower);

Row<DBTower> GameDataMgr::GetDBTower(u64 id) const { return GetDBTowerList().First<&DBTower::m_Id>(id); }

List<Row<DBTowerLayer>> GameDataMgr::GetDBTowerLayerList(u64 towerId) const {
    return GetDBTowerLayerList().All<&DBTowerLayer::m_TowerId>(towerId);
}
Row<DBTowerLayer> GameDataMgr::GetDBTowerLayer(u64 id) const { return GetDBTowerLayerList().First<&DBTowerLayer::m_Id>(id); }

List<Row<DBTowerArea>> GameDataMgr::GetDBTowerAreaList(u64 layerid) const {
    return GetDBTowerAreaList().All<&DBTowerArea::m_TowerLayerId>(layerid);
}
// Layer by layer: an area belongs to the tower of its layer, whatever tower it names itself.
List<Row<DBTowerArea>> GameDataMgr::GetDBTowerAreaList_TowerId(u64 towerId) const {
    auto areas = List<Row<DBTowerArea>>::Empty();
    for (auto layer : GetDBTowerLayerList(towerId))
        for (auto area : GetDBTowerAreaList(layer->m_Id)) areas.push_back(area);
    return areas;
}
List<Row<DBTowerArea>> GameDataMgr::GetDBTowerAreaList_Questid(u64 questId) const {
    return GetDBTowerAreaList().All<&DBTowerArea::m_QuestId>(questId);
}
Row<DBTowerArea> GameDataMgr::GetDBTowerArea(u64 id) const { return GetDBTowerAreaList().First<&DBTowerArea::m_Id>(id); }

Row<DBTowerMissionPointReward> GameDataMgr::GetDBTowerMissionPointReward(u64 id) const {
    return GetDBTowerMissionPointRewardList().First<&DBTowerMissionPointReward::m_Id>(id);
}
