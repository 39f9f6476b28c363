// How a quest starts.
#pragma once
#include "engine/Values.h"

struct QuestOptions {
    bool isCleared = false;
    u32 boostRate = 1;                 // multiplies cost and reward
    bool isRechallenge = false;        // the last quest again, with the same team
    int remainEnemyHP = -1;            // of an enemy that an earlier battle has hurt; -1: nothing carries over
    u64 towerId = 0, towerAreaId = 0;  // 0 outside the tower
};
