#include "quest/rules/Entry.h"

#include <algorithm>

#include "core/EventName.h"
#include "core/Global.h"
#include "core/enums/EventType.h"
#include "masterdata/enums/QuestKind.h"
#include "player/UserParam.h"
#include "quest/rules/Progress.h"
#include "units/QuestParam.h"

namespace Quest {

std::vector<bool> OpenDifficulties(const Progress& progress, const List<u64>& ids) {
    auto cleared = std::ranges::count_if(ids, [&](u64 id) { return IsPlayed(progress, id); });
    std::vector<bool> open(ids.size());
    for (size_t i = 0; i < open.size(); ++i) open[i] = static_cast<std::ptrdiff_t>(i) <= cleared;
    return open;
}

std::array<bool, 3> AchievedChallenges(const Progress& progress, const QuestParam& quest, bool isOffline) {
    std::array<bool, 3> achieved{};
    auto played = progress.Find(quest.m_QuestID);
    if (!played) return achieved;
    auto ids = quest.ChallengeIDs();
    for (auto& challenge : played->quest_challenge_list) {
        auto id = std::ranges::find(ids, challenge->quest_challenge_id);
        if (id != ids.end()) achieved[static_cast<size_t>(id - ids.begin())] = true;
    }
    achieved[0] |= isOffline;
    return achieved;
}
List<u64> IdsOfAchieved(const QuestParam& quest, const std::array<bool, 3>& achieved) {
    auto all = quest.ChallengeIDs();
    auto ids = List<u64>::Empty();
    for (size_t i = 0; i < achieved.size(); ++i) ids.push_back(achieved[i] ? all[i] : 0);
    return ids;
}
bool AreAllAchieved(const QuestParam& quest, const std::array<bool, 3>& achieved) {
    const WinConditionKind kinds[] = {quest.m_Challenge1ConditionKind, quest.m_Challenge2ConditionKind, quest.m_Challenge3ConditionKind};
    for (size_t i = 0; i < achieved.size(); ++i)
        if (!achieved[i] && kinds[i] != WinConditionKind::None) return false;
    return true;
}

std::vector<User::EventData> RunningBonuses(const std::vector<User::EventData>& events, u64 eventId, const DateTime& now) {
    auto running = events;
    std::erase_if(running, [&](auto& event) {
        return event.m_EventType == EventType::None || Global::IsEventTypeQuest(event.m_EventType) || event.m_EndDate <= now ||
               (event.m_EventType == EventType::RareCharaPickup && event.m_EventId != eventId);
    });
    return running;
}

std::string BonusText(const std::vector<User::EventData>& running) {
    if (running.empty()) return {};
    auto rare = std::ranges::find(running, EventType::RareCharaPickup, &User::EventData::m_EventType);
    auto& event = rare == running.end() ? running.back() : *rare;
    std::string text = OutGameDef::S_EVENT_POS_LIST.Get(event.m_EventType, "");
    if (!event.m_IsPeriodDisplay && rare == running.end()) return text;
    return text + " " + event.m_EndDate.Format("MM/dd HH:mm") + "まで";
}

int StaminaOf(const QuestParam& quest, const std::vector<User::EventData>& running) {
    bool isHalf = std::ranges::any_of(running, [](auto& event) { return Global::IsEventTypeStamina(event.m_EventType); });
    return isHalf ? std::max(1, quest.m_NeedAP / 2) : quest.m_NeedAP;
}
int NeedValue(const QuestParam& quest, const std::vector<User::EventData>& running) {
    auto kind = static_cast<QuestKind>(quest.m_QuestKind);
    return kind == QuestKind::Dna || kind == QuestKind::Factor ? 1 : StaminaOf(quest, running);
}

EntryStop CheckEntry(const Entry& entry) {
    if (entry.m_IsEventOver && !entry.m_IsOffline) return EntryStop::Closed;
    if (entry.m_IsDayOver) return EntryStop::DayOver;
    if (!entry.m_IsOffline && !entry.m_IsTutorial && entry.m_CharaNum >= entry.m_CharaStorageMax) return EntryStop::BoxFull;
    return entry.m_PossibleValue < entry.m_NeedValue ? EntryStop::CostLack : EntryStop::None;
}

}  // namespace Quest
