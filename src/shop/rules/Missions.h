// The missions by tab, in the order in which the player reads them.
#pragma once
#include <array>
#include <optional>

#include "engine/DateTime.h"
#include "masterdata/enums/MissionCategory.h"
#include "net/api/mission.h"
#include "ui/lists/CellDataBase.h"

namespace DB {
struct DBMission;
struct DBRewardDetail;
}  // namespace DB

namespace OutGame {

ENUM(MissionTab, NONE = -1, BEGINNER, NORMAL, DAILY, WEEKLY, MONTHLY, SPECIAL, CAMPAIGN, NUM)

struct MissionCellData : UICommon::CellDataBase {
    MEMBER_ENUM(STATUS, NONE, PROGRESS, CLEAR, RECEIVED)

    u64 Identity() const override { return m_MissionId; }
    Row<DB::DBRewardDetail> m_Reward;
    u64 m_MissionId = 0, m_UserMissionId = 0;
    STATUS m_Status = STATUS::NONE;
    int m_Count = 0, m_CountMax = 0;
    int m_AchieveRate = 0;
    std::string m_Topic;
    Row<DB::DBMission> m_Mission;
    MissionType m_Type{};
    u64 m_EventId = 0;
    DateTime m_StartDate;  // of an event's mission
};

}  // namespace OutGame

namespace Shop {

using Missions = List<Shared<OutGame::MissionCellData>>;
using MissionTabs = std::array<Missions, static_cast<size_t>(OutGame::MissionTab::NUM)>;

MissionTabs SortMissions(const webif::mission::progress::Response& response, std::optional<u64> eventId);  // whose missions come first
size_t CountOf(const Missions& missions, OutGame::MissionCellData::STATUS status);

}  // namespace Shop
