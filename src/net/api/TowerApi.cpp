/*
 * Sends the tower requests, filling in the tower id or the reward ids where needed.
 */
#include "net/api/TowerApi.h"
#include "net/ApiFamily_Send.h"
#include "net/Records.h"
#include "net/api/tower.h"

using namespace webif::tower;

void TowerApi::RequestTowerHome() { Send(home::Request()); }

void TowerApi::RequestTowerSelectTower(u64 towerId) {
    select_tower::Request request;
    request.tower_id = towerId;
    Send(request);
}

void TowerApi::RequestTowerMissionPointProgress() { Send(mission_point_progress::Request()); }

void TowerApi::RequestTowerGetMissionPointReward(const List<u64>& userPointRewardIdList) {
    using Request = get_mission_point_reward::Request;
    Request request;
    // The member pointer tells RecordsOf which field takes the id. An empty list isn't held back,
    // unlike in PresentApi::RequestGetPresent.
    request.reward_get_list = RecordsOf(userPointRewardIdList, &Request::reward_get_list_t::user_tower_mission_point_reward_id);
    Send(request);
}
