// Towers: their periods, the chosen one, and the rewards for mission points.
#include "engine/Clock.h"
#include "masterdata/DBReward.h"
#include "masterdata/DBTower.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/account.h"
#include "net/api/tower.h"

using Point = webif::tower::mission_point_progress::Response::result_t::mission_point_reward_list_t;

void GameNetworkMgr::RequestTowerHome() {
    if (!IsOfflineMode()) return Send(webif::tower::home::Request(), m_ResTowerHome);
    if (m_ResTowerHome) return;
    auto& list = NewAnswer(m_ResTowerHome).tower_list;
    auto& towers = GameDataMgr::I()->GetDBTowerList();
    DateTime now = engine::Time::DeviceNow();
    for (s64 i = 1; i <= 5; ++i)
        if (auto tower = towers.At(static_cast<s64>(towers.size()) - i))
            AddRecord(list) = {tower->m_Id, now.ToNumber(), now.AddDays(7).ToNumber(), 0};
}

void GameNetworkMgr::RequestTowerSelectTower(u64 towerId) {
    if (IsOfflineMode()) {
        if (m_ResTowerHome)
            for (auto& tower : m_ResTowerHome->result->tower_list)
                if (tower->tower_id == towerId) {
                    tower->status = 1;
                    break;
                }
        return;
    }
    webif::tower::select_tower::Request request;
    request.tower_id = towerId;
    Send(request, m_ResTowerSelectTower);
}

void GameNetworkMgr::RequestTowerMissionPointProgress() {
    if (!IsOfflineMode()) return Send(webif::tower::mission_point_progress::Request(), m_ResTowerMissionPointProgress);
    auto& list = NewAnswer(m_ResTowerMissionPointProgress).mission_point_reward_list;
    for (auto reward : GameDataMgr::I()->GetDBTowerMissionPointRewardList()) {
        bool isReached = list.size() < 3;
        AddRecord(list) = {reward->m_TowerId, reward->m_Id, reward->m_Id, isReached ? 2u : 1u};
    }
}

void GameNetworkMgr::RequestTowerGetMissionPointReward(const List<u64>& userPointRewardIdList) {
    if (!IsOfflineMode()) {
        using Request = webif::tower::get_mission_point_reward::Request;
        Request request;
        request.reward_get_list = RecordsOf(userPointRewardIdList, &Request::reward_get_list_t::user_tower_mission_point_reward_id);
        return Send(request, m_ResTowerGetMissionPointReward);
    }
    auto& result = NewAnswer(m_ResTowerGetMissionPointReward);
    auto progress =
        m_ResTowerMissionPointProgress ? m_ResTowerMissionPointProgress->result->mission_point_reward_list : List<Shared<Point>>();
    for (u64 id : userPointRewardIdList)
        for (auto& point : progress) {
            auto reward = point->user_tower_mission_point_reward_id == id ? GameDataMgr::I()->GetDBTowerMissionPointReward(id)
                                                                          : Row<DB::DBTowerMissionPointReward>();
            if (!reward) continue;
            auto details = GameDataMgr::I()->GetDBRewardDetailListFromRewardId(reward->m_RewardId);
            if (!details.empty()) result.reward_list = DebugCreateRewardInfo(*details[0]);
        }
    NewRecord(result.user_params);
    NewRecord(result.property);
    result.user_rank = (m_ResUserInfo ? m_ResUserInfo->result->user->user_rank : 0) + 1;
}
