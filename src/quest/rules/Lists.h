// What the lists of quests show: by day, by event, and for the DNA of kaiju.
#pragma once
#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Values.h"

enum class EventType : int;
enum class QuestKind : int;
namespace DB {
struct DBCharaParam;
struct DBQuestHeadline;
struct DBQuestHeadlineList;
}  // namespace DB
namespace OutGame {
struct DnaCellData;
struct QuestCellData;
}  // namespace OutGame
namespace User {
struct EventData;
}

namespace Quest {

class Progress;
using QuestCells = List<Shared<OutGame::QuestCellData>>;
using DnaCells = List<Shared<OutGame::DnaCellData>>;

template <class T>
void Number(const List<Shared<T>>& cells) {  // each gets its place as Index
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->Index(static_cast<int>(i));
}
bool HasNew(const QuestCells& cells);

bool IsOpenOn(const std::string& openDay, int dayOfWeek);  // a daily quest
QuestCells DailyCells(const DB::DBQuestHeadlineList& headlines, const Progress& progress, const DateTime& now);

EventType EventTypeOf(QuestKind kind);  // None: quests of that kind belong to no event
List<u64> EventQuestIds(const List<Row<DB::DBQuestHeadline>>& headlines, bool isDebugMode);
QuestCells EventCells(const std::vector<User::EventData>& events, QuestKind kind, const DB::DBQuestHeadlineList& headlines,
                      const Progress& progress, bool isDebugMode);
// By kind, then the latest event first; quests for growth by their event's number.
int EventQuestComparer(const OutGame::QuestCellData& a, const OutGame::QuestCellData& b);

QuestCells FactorCells(const DB::DBQuestHeadlineList& headlines);

// Quests for the DNA of rare kaiju, while they appear, and of those that the player has met.
DnaCells DnaEventCells(const std::vector<User::EventData>& events, const DB::DBQuestHeadlineList& headlines, const Progress& progress,
                       const DateTime& now);
DnaCells DnaListCells(const Progress& progress);

}  // namespace Quest
