// Missions and their rewards.
#pragma once
// Declares the requests for mission progress and for claiming rewards by id, on top of the shared
// ApiFamily.
#define API_FAMILY "net/api/mission.inc"
#include "net/api/Family.inc"

enum class MissionType : int;

class MissionApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestMissionProgress(MissionType missionType);
    void RequestMissionGetReward(const List<u64>& getUserMissonId);

#include "net/api/Answers.inc"
};
