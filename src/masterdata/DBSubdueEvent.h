// Events in which listed enemies are fought, and what their battle result counts.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/EventResultType.h"

namespace DB {

struct DBSubdueEvent {
    u64 m_Id = 0;  // the enemy records refer to it
    std::string m_Name;
    u64 m_EventId = 0;      // by which a battle finds its event
    u64 m_RankingType = 0;  // 2 and 3: damage to the targets is ranked
    EventResultType m_EventResultType = EventResultType::None;
    std::string m_EventResultTitle;  // caption of the counted value; empty or "0": the one of its type
    FIELDS(m_Id, m_Name, m_EventId, m_RankingType, m_EventResultType, m_EventResultTitle)
};

// A target enemy of a subdue event.
struct DBSubdueEventEnemy {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_SubdueEventId = 0;  // the event record's own id, not its event id
    u64 m_EnemyId = 0;        // quest pop id of the unit before any transformation
    u64 m_PointNum = 0;
    FIELDS(m_Id, m_Name, m_SubdueEventId, m_EnemyId, m_PointNum)
};

}  // namespace DB
