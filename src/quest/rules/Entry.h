// What a quest costs, what it has brought, and whether it may begin.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Enum.h"
#include "engine/Values.h"

struct QuestParam;
namespace User {
struct EventData;
}

namespace Quest {

class Progress;

// Each difficulty opens with the one before it. In the order of the ids, the easiest first.
std::vector<bool> OpenDifficulties(const Progress& progress, const List<u64>& ids);
// The first challenge is to win: offline it counts as achieved once the quest was cleared.
std::array<bool, 3> AchievedChallenges(const Progress& progress, const QuestParam& quest, bool isOffline);
List<u64> IdsOfAchieved(const QuestParam& quest, const std::array<bool, 3>& achieved);  // by their places; 0 for the others
bool AreAllAchieved(const QuestParam& quest, const std::array<bool, 3>& achieved);      // that it has. Only then can it be boosted

// Of the events of a screen those that lower a cost or raise a gain now. A rare kaiju appears in quests of its own event only:
// `eventId` is that of the quest, or 0.
std::vector<User::EventData> RunningBonuses(const std::vector<User::EventData>& events, u64 eventId, const DateTime& now);
std::string BonusText(const std::vector<User::EventData>& running);                   // the one to tell of; empty: none
int StaminaOf(const QuestParam& quest, const std::vector<User::EventData>& running);  // for one time; an event may halve it
int NeedValue(const QuestParam& quest, const std::vector<User::EventData>& running);  // ... or 1, of plays that are counted

ENUM(EntryStop, None = 0, Closed, DayOver, BoxFull, CostLack)

struct Entry {
    bool m_IsOffline = false, m_IsTutorial = false;
    bool m_IsEventOver = false, m_IsDayOver = false;  // since the list was made
    int m_CharaNum = 0, m_CharaStorageMax = 0;
    s64 m_NeedValue = 0, m_PossibleValue = 0;
};
EntryStop CheckEntry(const Entry& entry);  // the first obstacle

}  // namespace Quest
