// The missions, and the rewards of those that are fulfilled.
#pragma once
#include "shop/receipt/ReceiptMain.h"
#include "shop/receipt/UIMissionList.h"

namespace OutGame {

class MissionListMain : public ReceiptMain {
    COMPONENT(MissionListMain, ReceiptMain)
    MissionListMain();

private:
    engine::Wait<bool> RequestList() override;
    bool CreateDataList() override;
    void OnLoaded() override;
    void ShowList() override;
    void Greet() override;
    void TapList() override;
    Deal DealOf(List<u64> ids) const override;
    engine::Routine Tutorial();
    engine::Routine LeaveTutorial();
    engine::Wait<bool> EndStep();  // of the tutorial
    Shop::Missions& MissionsOf(MissionTab tab) { return m_DataTable[static_cast<size_t>(Idx(tab))]; }

    PartOf<UIMissionList> m_UIMain{this, "UI/MissionList/pfb_ui_MissionList", LAYER::NORMAL};
    PartOf<UIMissionScrollListView> m_UIList{this, "UI/MissionList/pfb_ui_MissionList_ScrollView", LAYER::NORMAL};
    Shop::MissionTabs m_DataTable;
    MissionTab m_Tab = MissionTab::BEGINNER;
    bool m_IsBeginnerEnd = false;  // the last reward for beginners has just been received
    bool m_IsFromEvent = false;    // its missions come first
};

}  // namespace OutGame
