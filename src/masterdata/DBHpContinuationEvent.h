// An event quest in which one enemy keeps its remaining HP from one attempt to the next.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace DB {

struct DBHpContinuationEvent {
    u64 m_Id = 0, m_EventId = 0;
    u64 m_QuestId = 0;
    u64 m_EnemyId = 0;    // quest pop id of that enemy
    u64 m_InitialHp = 0;  // its full HP
    FIELDS(m_Id, m_EventId, m_QuestId, m_EnemyId, m_InitialHp)
};

}  // namespace DB
