#include "masterdata/DBHpContinuationEvent.h"
#include "masterdata/DBSubdueEvent.h"
#include "masterdata/TableSource.h"

using namespace DB;

static const LoadedTable<DBHpContinuationEvent> s_HpEvents("DBHpContinuationEventList");
static const LoadedTable<DBSubdueEvent> s_SubdueEvents("DBSubdueEventList");
static const LoadedTable<DBSubdueEventEnemy> s_SubdueEnemies("DBSubdueEventEnemyList");

Row<DBHpContinuationEvent> GameDataMgr::GetDBHpContinuationEvent(u64 questId) const {
    return GetDBHpContinuationEventList().First<&DBHpContinuationEvent::m_QuestId>(questId);
}
Row<DBSubdueEvent> GameDataMgr::GetDBSubdueEvent(u64 eventId) const {
    return GetDBSubdueEventList().First<&DBSubdueEvent::m_EventId>(eventId);
}
List<Row<DBSubdueEventEnemy>> GameDataMgr::GetDBSubdueEventEnemyList(u64 eventId) const {
    auto event = GetDBSubdueEvent(eventId);
    if (!event) return List<Row<DBSubdueEventEnemy>>::Empty();
    return GetDBSubdueEventEnemyList().All<&DBSubdueEventEnemy::m_SubdueEventId>(event->m_Id);
}
List<u64> GameDataMgr::GetDBSubdueEventEnemyIdList(u64 eventId) const {
    auto ids = List<u64>::Empty();
    for (auto enemy : GetDBSubdueEventEnemyList(eventId)) ids.push_back(enemy->m_EnemyId);
    return ids;
}
