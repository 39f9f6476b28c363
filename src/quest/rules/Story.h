// The way through the main quests: which chapters and battles are open, and what their cells tell.
#pragma once
#include "engine/Values.h"
#include "masterdata/DBQuestHeadline.h"

namespace OutGame {
struct QuestStoryData;
}

namespace Quest {

class Progress;
using MainQuests = DB::DBQuestHeadlineList::Chapters;

struct StoryWalk {
    int m_AllChapterCount = 0;  // of those that are released
    int m_LatestChapter = 0;    // the last one that is open, from 0
    u64 m_LatestQuest = 0;      // its last quest
    bool m_IsNew = false;       // more than the next battle waits there
};
StoryWalk WalkStory(const MainQuests& chapters, const Progress& progress, bool isDebugMode);
bool HasNewStory(const MainQuests& chapters, const Progress& progress, bool isDebugMode);
// The number of the chapter to begin with: that of the quest fought last, or a new one that has opened since.
int FirstChapter(u64 latestQuest, u64 latestBefore, u64 focusQuest);

List<Shared<OutGame::QuestStoryData>> StoryCells(const DB::DBQuestChapter& chapter, int chapterNo, const Progress& progress, u64 focusQuest,
                                                 bool isDebugMode);
Shared<OutGame::QuestStoryData> TrainingCell(const MainQuests& chapters);  // the battle of the tutorial, or none

}  // namespace Quest
