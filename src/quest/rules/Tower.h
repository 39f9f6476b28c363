// The towers: which ones are open, their layers and areas, and what has been cleared.
#pragma once
#include <optional>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Values.h"

namespace DB {
struct DBTower;
struct DBTowerArea;
struct DBTowerLayer;
}  // namespace DB
namespace OutGame {
struct TowerAreaCellData;
}
namespace webif::tower::home {
struct result_t;
}

namespace Quest {

class Progress;

struct OpenTower {
    Row<DB::DBTower> m_DBTower;
    DateTime m_StartDate, m_EndDate;
    u64 m_Status = 0;
    bool IsCurrent() const { return m_Status == 1; }   // the one that the player explores
    bool IsSelected() const { return m_Status == 2; }  // he has explored it before
};
std::vector<OpenTower> OpenTowersOf(const webif::tower::home::result_t& answer, const DateTime& now);
const OpenTower* CurrentTower(const std::vector<OpenTower>& towers);
int ResetsLeft(int max, const std::vector<OpenTower>& towers);

struct TowerLayer {
    Row<DB::DBTowerLayer> m_DBTowerLayer;
    List<Row<DB::DBTowerArea>> m_Areas;
};
std::vector<TowerLayer> TowerLayersOf(u64 towerId);
std::vector<bool> LockedLayers(const std::vector<TowerLayer>& layers, const Progress& progress);  // by layer
List<Shared<OutGame::TowerAreaCellData>> AreaCells(const std::vector<TowerLayer>& layers, size_t layer, const Progress& progress);

// How far a layer is: to the opening of the next one, and from there to its own end.
struct Tips {
    int m_ClearNum = 0, m_TargetNum = 0;
    bool m_IsNextOpen = false, m_IsComplete = false;
};
std::optional<Tips> LayerTips(const std::vector<TowerLayer>& layers, size_t layer, const Progress& progress);  // none for the last one

}  // namespace Quest
