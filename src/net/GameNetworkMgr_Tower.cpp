// Towers: their periods, the chosen one, and the rewards for mission points.
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/tower.h"

using namespace webif::tower;

void GameNetworkMgr::RequestTowerHome() { Send(home::Request()); }

void GameNetworkMgr::RequestTowerSelectTower(u64 towerId) {
    select_tower::Request request;
    request.tower_id = towerId;
    Send(request);
}

void GameNetworkMgr::RequestTowerMissionPointProgress() { Send(mission_point_progress::Request()); }

void GameNetworkMgr::RequestTowerGetMissionPointReward(const List<u64>& userPointRewardIdList) {
    using Request = get_mission_point_reward::Request;
    Request request;
    request.reward_get_list = RecordsOf(userPointRewardIdList, &Request::reward_get_list_t::user_tower_mission_point_reward_id);
    Send(request);
}
