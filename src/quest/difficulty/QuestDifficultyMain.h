// The difficulties of the chosen quest. From here the way leads to the support, the team and the battle.
#pragma once
#include "outgame/StateScreen.h"
#include "quest/LoadQuestParams.h"
#include "quest/difficulty/UIQuestDetailPopup.h"
#include "quest/difficulty/UIQuestDifficultyCell.h"
#include "quest/rules/Entry.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

ENUM(QuestDifficultyState, MAIN, DETAIL, START, GREET)  // all but the first: a routine has the input

class QuestDifficultyMain : public StateScreen<QuestDifficultyState> {
    COMPONENT(QuestDifficultyMain, StateScreen<QuestDifficultyState>)
    QuestDifficultyMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void OnLeave() override;
    engine::Routine Greet();  // the tutorial's piece, or the navigator
    void State_Main();
    void UpdateCosts();
    void ShowTelop(const std::string& text);  // empty: none

    engine::Wait<bool> LoadEggs();
    engine::Routine ShowQuestDetail(Shared<QuestDifficultyCellData> cell);

    Quest::EntryStop CheckEntry(const QuestDifficultyCellData& cell) const;
    engine::Routine TellWhy(Quest::EntryStop stop);
    engine::Routine Start(Shared<QuestDifficultyCellData> cell);
    engine::Routine StoryDemo(std::string path);
    void ToSupport(const QuestOptions& options);
    bool IsAlone() const { return m_QuestKind == ::QuestKind::Factor; }  // no support helps there

    ::QuestKind m_QuestKind = ::QuestKind::None;
    QuestParams m_QuestParams;
    List<Shared<QuestDifficultyCellData>> m_DataTable;
    Text m_SubTitle;
    std::string m_Telop;
    PartOf<UIQuestDifficultyScrollListView> m_UIMain{this, "UI/Quest/pfb_ui_Quest_ScrollViewDifficulty", LAYER::NORMAL};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_01", LAYER::BOTTOM};
    PartOf<UIQuestDetailPopup> m_UIDetail{this, "UI/Quest/pfb_ui_Quest_difficulty_detail", LAYER::TOP};
    PartOf<UICommon::UIPossessionFullDialog> m_UIPossessionFull{this, "UI/Common/Window/pfb_ui_Window_PossessionFull", LAYER::TOP};
};

}  // namespace OutGame
