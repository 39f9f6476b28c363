// The base of the screens that list quests of one kind. Each fills m_DataTable in Prepare and tells what a tap opens.
#pragma once
#include "core/SystemSE.h"
#include "outgame/StateScreen.h"
#include "outgame/UIMainUICtrl.h"

namespace OutGame {

ENUM(QuestBannerState, MAIN, BUSY)

template <class View, class Record>
class QuestBannerMain : public StateScreen<QuestBannerState> {
protected:
    QuestBannerMain(const char* name, const char* list, OutGameDef::QUEST_KIND kind)
        : m_UIMain{this, list, LAYER::NORMAL}, m_List(OutGameCtrl::I()->prop_QuestList(kind)) {
        m_ScreenName = name;
        m_State.Add(QuestBannerState::MAIN, [this] { OnMain(); }, [this] { State_Main(); });
    }
    void OnLoaded() override {
        ShowList();
        OnUncovered();
    }
    void OnUncovered() override {
        MainUI()->SetDispMode(UIMainUICtrl::DISP_MODE::DEFAULT);
        m_State.Set(QuestBannerState::MAIN);
    }
    virtual void OnChosen(const Shared<Record>& cell) = 0;
    virtual void OnMain() {}  // the list has the input again
    virtual void State_Main() {
        if (IsHeaderClick()) return;
        if (auto cell = m_UIMain->GetSelectItem()) OnChosen(cell);
    }
    void ShowList() {
        m_UIMain->MakeItemDataList(m_DataTable);
        m_UIMain->SetForceFocusBar(m_List.ScrollPos);
    }
    void Open(const List<u64>& questIds, const Text& subTitle, SCREEN_KIND screen) {
        m_List.ScrollPos = m_UIMain->GetNormalizedPosBar();
        OutGameCtrl::I()->prop_Quest({questIds, m_ScreenName, subTitle});
        PlaySE(SYSTEM_SE::SELECT);
        ChangeScreen(screen);
    }

    PartOf<View> m_UIMain;
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_01", LAYER::BOTTOM};
    List<Shared<Record>> m_DataTable;
    QuestList& m_List;  // as the player left it
};

}  // namespace OutGame
