#include "net/api/MissionApi.h"
#include "masterdata/DBMission.h"
#include "net/ApiFamily_Send.h"
#include "net/Records.h"
#include "net/api/mission.h"

using namespace webif::mission;

void MissionApi::RequestMissionProgress(MissionType missionType) {
    progress::Request request;
    if (missionType != MissionType::None) request.mission_type = static_cast<u64>(Idx(missionType));
    Send(request);
}

void MissionApi::RequestMissionGetReward(const List<u64>& getUserMissonId) {
    using Request = get_reward::Request;
    if (getUserMissonId.empty() && !m_Net->IsOfflineMode()) return SendNothing("getUserMissonId==null or getUserMissonId.Count <= 0");
    Request request;
    request.reward_get_list = RecordsOf(getUserMissonId, &Request::reward_get_list_t::user_mission_id);
    Send(request, {.codes = {::ResultCode::E0701}});
}
