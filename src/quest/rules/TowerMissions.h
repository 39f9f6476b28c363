// The missions of a tower, and what their points bring.
#pragma once
#include "engine/Enum.h"
#include "ui/lists/CellDataBase.h"

namespace DB {
struct DBMission;
struct DBTowerMissionPointReward;
}  // namespace DB
namespace webif::mission::progress {
struct result_t;
}
namespace webif::tower::mission_point_progress {
struct result_t;
}

namespace OutGame {

ENUM(TowerRewardStatus, None = 0, NotAchieve, Achieve, Received, Num)  // as the server counts them

struct TowerMissionCellData : UICommon::CellDataBase {
    u64 Identity() const override { return m_UserMissionId; }
    Row<DB::DBMission> m_Mission;
    TowerRewardStatus m_Status = TowerRewardStatus::None;
    u64 m_UserMissionId = 0;
};
struct TowerPointCellData : UICommon::CellDataBase {
    Row<DB::DBTowerMissionPointReward> m_DBPointRewerd;
    TowerRewardStatus m_Status = TowerRewardStatus::None;
    u64 m_UserRewerdId = 0;
};

}  // namespace OutGame

namespace Quest {

// What can be received comes first, what has been received last.
List<Shared<OutGame::TowerMissionCellData>> TowerMissionsOf(const webif::mission::progress::result_t& answer);

struct PointTrack {
    u64 m_TotalPoint = 0;
    List<Shared<OutGame::TowerPointCellData>> m_Rewards;
    Row<DB::DBTowerMissionPointReward> m_NextPointReward;  // none: all are reached
};
PointTrack PointTrackOf(const webif::tower::mission_point_progress::result_t& answer, u64 towerId);

template <class Cells>
Cells Achieved(const Cells& cells) {  // those that can be received
    Cells found = cells;
    std::erase_if(found, [](auto& cell) { return cell->m_Status != OutGame::TowerRewardStatus::Achieve; });
    return found;
}

}  // namespace Quest
