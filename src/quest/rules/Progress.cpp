#include "quest/rules/Progress.h"

#include "net/GameNetworkMgr.h"
#include "net/api/QuestApi.h"
#include "outgame/OutGameDef.h"

namespace Quest {

using OutGameDef::CONTENTS_OPEN;

Progress::Progress(Shared<result_t> answer) : m_Answer(std::move(answer)) {
    if (!m_Answer) return;
    m_Quests.reserve(m_Answer->quest_list.size());
    for (auto& quest : m_Answer->quest_list) m_Quests.try_emplace(quest->quest_id, quest.get());
}

Progress Progress::Last() {
    auto answer = GameNetworkMgr::I()->Quest()->ResQuestProgress();
    if (!answer) Log::Info("<color=red>進捗情報の取得に失敗</color>");
    return Progress(answer ? answer->result : nullptr);
}

const Progress::result_t::quest_list_t* Progress::Find(u64 questId) const {
    auto it = m_Quests.find(questId);
    return it == m_Quests.end() ? nullptr : it->second;
}

bool IsPlayed(const Progress& progress, u64 questId) { return progress.Find(questId) != nullptr; }

bool IsNew(const Progress& progress, u64 questId) {
    if (questId == 0) Log::Info("<color=red>例外なクエストID:", questId, "</color>");
    return questId != 0 && !IsPlayed(progress, questId);
}

CONTENTS_OPEN OpenContents(const Progress& progress, CONTENTS_OPEN before) {
    int open = Idx(before);
    for (auto [questId, contents] : {std::pair(OutGameDef::OPEN_DNA_AND_MATERIAL_ID, CONTENTS_OPEN::OPEN_DNA_AND_MATERIAL),
                                     std::pair(OutGameDef::OPEN_LIMITED_EVENT_ID, CONTENTS_OPEN::OPEN_LIMITED_EVENT),
                                     std::pair(OutGameDef::OPEN_ARENA_ID, CONTENTS_OPEN::OPEN_ARENA)})
        if (IsPlayed(progress, questId)) open |= Idx(contents);
    return static_cast<CONTENTS_OPEN>(open);
}

}  // namespace Quest
