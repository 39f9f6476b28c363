// The present box, the item bag and the missions.
#include "masterdata/DBMission.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/item.h"
#include "net/api/mission.h"
#include "net/api/present.h"

using namespace webif;

void GameNetworkMgr::RequestPresentList() { Send(present::present_list::Request()); }

void GameNetworkMgr::RequestGetPresent(const List<u64>& getPresentIdList) {
    using Request = present::get_present::Request;
    if (getPresentIdList.empty() && !IsOfflineMode()) return SendNothing("getPresentIdList==null or getPresentIdList.Count <= 0");
    Request request;
    request.present_get_list = RecordsOf(getPresentIdList, &Request::present_get_list_t::present_id);
    Send(request, {.codes = {::ResultCode::E0301}});
}

void GameNetworkMgr::RequestItemList() { Send(item::item_list::Request()); }

void GameNetworkMgr::RequestItemUse(u64 item_id) {
    item::item_use::Request request;
    request.item_id = item_id;
    request.item_num = 1;
    Send(request, {.codes = {::ResultCode::E9005}});
}

void GameNetworkMgr::RequestMissionProgress(MissionType missionType) {
    mission::progress::Request request;
    if (missionType != MissionType::None) request.mission_type = static_cast<u64>(Idx(missionType));
    Send(request);
}

void GameNetworkMgr::RequestMissionGetReward(const List<u64>& getUserMissonId) {
    using Request = mission::get_reward::Request;
    if (getUserMissonId.empty() && !IsOfflineMode()) return SendNothing("getUserMissonId==null or getUserMissonId.Count <= 0");
    Request request;
    request.reward_get_list = RecordsOf(getUserMissonId, &Request::reward_get_list_t::user_mission_id);
    Send(request, {.codes = {::ResultCode::E0701}});
}
