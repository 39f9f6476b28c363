// The home of all quests. On each entry it asks which kinds have something new.
#pragma once
#include "outgame/StateScreen.h"
#include "quest/UIQuestHome.h"

namespace OutGame {

ENUM(QuestHomeState, MAIN, TUTORIAL)

class QuestHomeMain : public StateScreen<QuestHomeState> {
    COMPONENT(QuestHomeMain, StateScreen<QuestHomeState>)
    QuestHomeMain();

private:
    using BTN_KIND = UIQuestHome::BTN_KIND;
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void SetupBadge();
    void State_Main();
    bool SelectFactorQuest();  // it has no list of its own; false: there is none
    engine::Routine GuideToStory();

    PartOf<UIQuestHome> m_UIMain{this, "UI/Quest/pfb_ui_Quest_Home", LAYER::NORMAL};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_01", LAYER::BOTTOM};
};

}  // namespace OutGame
