#include "net/api/TowerApi.h"
#include "net/ApiFamily_Send.h"
#include "net/Records.h"
#include "net/api/tower.h"

using namespace webif::tower;

void Api::RequestTowerHome() { Send(home::Request()); }

void Api::RequestTowerSelectTower(u64 towerId) {
    select_tower::Request request;
    request.tower_id = towerId;
    Send(request);
}

void Api::RequestTowerMissionPointProgress() { Send(mission_point_progress::Request()); }

void Api::RequestTowerGetMissionPointReward(const List<u64>& userPointRewardIdList) {
    using Request = get_mission_point_reward::Request;
    Request request;
    request.reward_get_list = RecordsOf(userPointRewardIdList, &Request::reward_get_list_t::user_tower_mission_point_reward_id);
    Send(request);
}
