// Towers: their periods, the chosen one, and the rewards for mission points.
#pragma once
#define API_FAMILY "net/api/tower.inc"
#include "net/api/Family.inc"

class TowerApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestTowerHome();
    void RequestTowerSelectTower(u64 towerId);
    void RequestTowerMissionPointProgress();
    void RequestTowerGetMissionPointReward(const List<u64>& userPointRewardIdList);

#include "net/api/Answers.inc"
};
