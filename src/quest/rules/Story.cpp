#include "quest/rules/Story.h"

#include <algorithm>
#include <cmath>

#include "core/Global.h"
#include "engine/Convert.h"
#include "outgame/OutGameDef.h"
#include "quest/QuestRecords.h"
#include "quest/rules/Progress.h"

namespace Quest {

using OutGame::QuestStoryData;
using OutGame::QuestStoryStatus;

namespace {

bool IsReleased(int chapterNo, bool isDebugMode) { return chapterNo != 0 && (isDebugMode || chapterNo <= OutGameDef::S_OPENED_MAIN_QUEST); }
bool IsHidden(const DB::DBQuestHeadline& quest, bool isDebugMode) { return quest.m_IsDebug && !isDebugMode; }

std::vector<const DB::DBQuestBattle*> BattlesOf(const DB::DBQuestChapter& chapter) {
    std::vector<const DB::DBQuestBattle*> battles;
    for (auto& [episodeNo, episode] : chapter.m_EpisodeList)
        for (auto& [battleNo, battle] : episode.m_BattleList) battles.push_back(&battle);
    return battles;
}

// In any difficulty. A hidden battle holds up nothing.
bool IsWon(const DB::DBQuestBattle& battle, const Progress& progress, bool isDebugMode) {
    return std::ranges::any_of(battle.m_DifficultyList,
                               [&](auto& quest) { return IsHidden(*quest, isDebugMode) || IsPlayed(progress, quest->m_QuestID); });
}

// Its first difficulty tells; further ones make nothing new.
bool IsNewBattle(const DB::DBQuestBattle& battle, const Progress& progress, bool isDebugMode) {
    return std::ranges::none_of(battle.m_DifficultyList, [&](auto& quest) {
        return DB::QuestNumbers(quest->m_QuestID).difficulty == 1 &&
               (IsHidden(*quest, isDebugMode) || IsPlayed(progress, quest->m_QuestID));
    });
}

// After the last battle that was won comes one that is open; those behind it are locked.
void StepDown(QuestStoryStatus& status, bool isWon) {
    if (!isWon) status = status == QuestStoryStatus::CLEAR ? QuestStoryStatus::OPEN_1ST : QuestStoryStatus::DISABLE;
}

}  // namespace

StoryWalk WalkStory(const MainQuests& chapters, const Progress& progress, bool isDebugMode) {
    StoryWalk walk;
    auto status = QuestStoryStatus::CLEAR;
    for (auto& [no, chapter] : chapters) {
        if (!IsReleased(no, isDebugMode)) continue;
        int index = walk.m_AllChapterCount++;
        if (status != QuestStoryStatus::CLEAR) continue;
        walk.m_LatestChapter = index;
        for (auto* battle : BattlesOf(chapter)) {
            for (auto& quest : battle->m_DifficultyList) {
                if (IsHidden(*quest, isDebugMode)) break;
                walk.m_LatestQuest = quest->m_QuestID;
            }
            StepDown(status, IsWon(*battle, progress, isDebugMode));
        }
    }
    walk.m_IsNew = status == QuestStoryStatus::DISABLE;
    return walk;
}

bool HasNewStory(const MainQuests& chapters, const Progress& progress, bool isDebugMode) {
    return std::ranges::any_of(chapters, [&](auto& entry) {
        return IsReleased(entry.first, isDebugMode) &&
               std::ranges::any_of(BattlesOf(entry.second), [&](auto* battle) { return IsNewBattle(*battle, progress, isDebugMode); });
    });
}

int FirstChapter(u64 latestQuest, u64 latestBefore, u64 focusQuest) {
    u64 quest = focusQuest != 0 && latestQuest <= latestBefore ? focusQuest : latestQuest;
    return std::max(1, DB::QuestNumbers(quest).chapter);
}

List<Shared<QuestStoryData>> StoryCells(const DB::DBQuestChapter& chapter, int chapterNo, const Progress& progress, u64 focusQuest,
                                        bool isDebugMode) {
    constexpr int DifficultyMax = 3;
    constexpr float ChallengeMax = 9;  // of all difficulties
    auto cells = List<Shared<QuestStoryData>>::Empty();
    auto status = QuestStoryStatus::CLEAR;
    for (auto* battle : BattlesOf(chapter)) {
        auto cell = Shared<QuestStoryData>::Make();
        size_t achieved = 0;
        for (auto& quest : battle->m_DifficultyList) {
            if (IsHidden(*quest, isDebugMode)) return cells;
            cell->m_EnemyId = quest->m_LeaderCharaID;
            if (quest->m_QuestID != 0) cell->m_QuestIdAry.push_back(quest->m_QuestID);
            cell->m_IsCursor |= focusQuest != 0 && quest->m_QuestID == focusQuest;
            if (auto played = progress.Find(quest->m_QuestID)) {
                ++cell->m_Report.m_Difficulty_Count;
                achieved += played->quest_challenge_list.size();
            }
        }
        StepDown(status, cell->m_Report.m_Difficulty_Count > 0);
        cell->Index(static_cast<int>(cells.size()));
        cell->m_ChapterNo = chapterNo;
        cell->m_SectionNo = cell->Index() + 1;
        cell->m_SubTitle = battle->m_DifficultyList[0]->m_Title;
        cell->m_Status = status;
        cell->m_Report.m_Difficulty_Max = DifficultyMax;
        cell->m_Report.m_AchieveRate = ToInt(std::nearbyint(static_cast<float>(achieved) / ChallengeMax * 100));
        cells.push_back(cell);
    }
    return cells;
}

Shared<QuestStoryData> TrainingCell(const MainQuests& chapters) {
    auto* chapter = chapters.Find(0);
    if (!chapter) return {};
    for (auto* battle : BattlesOf(*chapter))
        for (auto& quest : battle->m_DifficultyList) {
            if (quest->m_QuestID != Global::TutorialQuestID_2nd) continue;
            auto cell = Shared<QuestStoryData>::Make();
            cell->m_EnemyId = quest->m_LeaderCharaID;
            cell->m_SubTitle = "トレーニング";
            cell->m_QuestIdAry = {quest->m_QuestID};
            cell->m_Status = QuestStoryStatus::OPEN_1ST;
            return cell;
        }
    return {};
}

}  // namespace Quest
