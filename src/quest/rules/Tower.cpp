#include "quest/rules/Tower.h"

#include <algorithm>

#include "engine/Convert.h"
#include "masterdata/DBTower.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/tower.h"
#include "outgame/OutGameCtrl.h"
#include "quest/QuestRecords.h"
#include "quest/rules/Progress.h"

namespace Quest {

using OutGame::TowerAreaCellData;
using OutGame::TowerAreaStatus;

namespace {

DateTime DateOf(u64 number) {
    DateTime date;
    return GameNetworkMgr::TryParseDateTime(number, date) ? date : DateTime::MinValue();
}

int ClearedAreas(const TowerLayer& layer, const Progress& progress) {
    return static_cast<int>(std::ranges::count_if(layer.m_Areas, [&](auto& area) { return IsPlayed(progress, area->m_QuestId); }));
}

}  // namespace

std::vector<OpenTower> OpenTowersOf(const webif::tower::home::result_t& answer, const DateTime& now) {
    std::vector<OpenTower> towers;
    for (auto& tower : answer.tower_list) {
        OpenTower open{GameDataMgr::I()->GetDBTower(tower->tower_id), DateOf(tower->start_date), DateOf(tower->end_date), tower->status};
        if (!open.m_DBTower) Log::Error("a tower without master data: ", tower->tower_id);
        else if (open.m_StartDate < now && now < open.m_EndDate) towers.push_back(open);
    }
    return towers;
}

const OpenTower* CurrentTower(const std::vector<OpenTower>& towers) {
    auto it = std::find_if(towers.rbegin(), towers.rend(), [](auto& tower) { return tower.IsCurrent(); });
    return it == towers.rend() ? nullptr : &*it;
}

int ResetsLeft(int max, const std::vector<OpenTower>& towers) {
    return std::max(0, max - static_cast<int>(std::ranges::count_if(towers, &OpenTower::IsSelected)));
}

std::vector<TowerLayer> TowerLayersOf(u64 towerId) {
    std::vector<TowerLayer> layers;
    for (auto layer : GameDataMgr::I()->GetDBTowerLayerList(towerId))
        layers.push_back({layer, GameDataMgr::I()->GetDBTowerAreaList(layer->m_Id)});
    return layers;
}

std::vector<bool> LockedLayers(const std::vector<TowerLayer>& layers, const Progress& progress) {
    std::vector<bool> locked(layers.size());
    for (size_t i = 1; i < layers.size(); ++i)
        locked[i] = ClearedAreas(layers[i - 1], progress) < LowInt(layers[i].m_DBTowerLayer->m_ConditionClearNum);
    return locked;
}

List<Shared<TowerAreaCellData>> AreaCells(const std::vector<TowerLayer>& layers, size_t layer, const Progress& progress) {
    auto cells = List<Shared<TowerAreaCellData>>::Empty();
    bool isLocked = LockedLayers(layers, progress).at(layer);
    for (auto area : layers[layer].m_Areas) {
        auto& cell = cells.emplace_back(Shared<TowerAreaCellData>::Make());
        cell->Index(static_cast<int>(cells.size()) - 1);
        cell->m_AreaId = area->m_QuestId;
        cell->m_Title = OutGame::OutGameCtrl::GetTowerAreaShortName(area->m_Id);
        cell->m_AreaNo = area->m_TowerAreaNo;
        cell->m_AreaPos = area->m_TowerAreaPos - 1;
        cell->m_Status = IsPlayed(progress, area->m_QuestId) ? TowerAreaStatus::CLEAR
                         : isLocked                          ? TowerAreaStatus::DISABLE
                                                             : TowerAreaStatus::NORMAL;
        cell->m_DBTowerArea = area;
    }
    return cells;
}

std::optional<Tips> LayerTips(const std::vector<TowerLayer>& layers, size_t layer, const Progress& progress) {
    if (layer + 1 >= layers.size()) return {};
    int cleared = ClearedAreas(layers[layer], progress), all = static_cast<int>(layers[layer].m_Areas.size());
    int needed = LowInt(layers[layer + 1].m_DBTowerLayer->m_ConditionClearNum);
    bool isComplete = cleared == all, isNextOpen = cleared >= needed;
    return Tips{cleared, isComplete || isNextOpen ? all : needed, isNextOpen && !isComplete, isComplete};
}

}  // namespace Quest
