// The towers: a tower has layers, a layer has areas, and each area is one battle.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace DB {

struct DBTower {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_ReawerdCharaParamId = 0;  // the kaiju to be won
    std::string m_TopPfbPath;       // template of its top display
    std::string m_MissionInfoPath;  // image in the mission window
    FIELDS(m_Id, m_Name, m_ReawerdCharaParamId, m_TopPfbPath, m_MissionInfoPath)
};

// A layer of a tower. The table lists the layers of each tower in their order.
struct DBTowerLayer {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_TowerId = 0;
    u32 m_TowerLayerNo = 0;           // from 1
    u64 m_ConditionTowerLayerId = 0;  // the layer whose cleared areas open this one
    u32 m_ConditionClearNum = 0;      // how many of them
    FIELDS(m_Id, m_Name, m_TowerId, m_TowerLayerNo, m_ConditionTowerLayerId, m_ConditionClearNum)
};

// An area of a tower layer: one battle with a field effect and a reward of its own.
struct DBTowerArea {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_TowerId = 0, m_TowerLayerId = 0;
    u32 m_TowerAreaNo = 0;   // within the layer, shown as a letter: 1 is A
    u32 m_TowerAreaPos = 0;  // place on the layer map, from 1
    u64 m_QuestId = 0;
    u64 m_FieldSkillId = 0;  // skill whose effects apply in the battle
    u64 m_RewardId = 0;      // for clearing it
    std::string m_AreaInfo;  // "[LF]" breaks the line
    FIELDS(m_Id, m_Name, m_TowerId, m_TowerLayerId, m_TowerAreaNo, m_TowerAreaPos, m_QuestId, m_FieldSkillId, m_RewardId, m_AreaInfo)
};

// A reward step of the tower missions.
struct DBTowerMissionPointReward {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_TowerId = 0;
    u32 m_TotalPoint = 0;  // mission points at which it is paid
    u64 m_RewardId = 0;
    FIELDS(m_Id, m_Name, m_TowerId, m_TotalPoint, m_RewardId)
};

}  // namespace DB
