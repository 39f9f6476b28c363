// The story: its chapters as pages, each with its battles.
#pragma once
#include "outgame/StateScreen.h"
#include "quest/rules/Progress.h"
#include "quest/rules/Story.h"
#include "quest/story/UIQuestPageCtrl.h"
#include "quest/story/UIQuestStoryCell.h"

namespace OutGame {

ENUM(QuestStoryState, MAIN, TUTORIAL)

class QuestStoryMain : public StateScreen<QuestStoryState> {
    COMPONENT(QuestStoryMain, StateScreen<QuestStoryState>)
    QuestStoryMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void FirstSetupChapter();
    void ShowChapter();
    void State_Main();
    void Open(const QuestStoryData& battle);
    engine::Routine Tutorial();

    PartOf<UIQuestPageCtrl> m_UIChapter{this, "UI/Quest/Story/Pfb_ui_QuestStory_ChapterSelecter", LAYER::NORMAL};
    PartOf<UIQuestStoryScrollListView> m_UIMain{this, "UI/Quest/Story/pfb_ui_QuestStory_ScrollViewStory", LAYER::NORMAL};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_01", LAYER::BOTTOM};
    Quest::MainQuests m_Chapters;
    Quest::Progress m_Progress;
};

}  // namespace OutGame
