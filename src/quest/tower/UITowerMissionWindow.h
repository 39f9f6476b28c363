// The missions of the explored tower. Their points are paid when the player taps them, and lead to rewards of their own.
#pragma once
#include "quest/rules/Tower.h"
#include "quest/tower/UITowerMissionCells.h"
#include "ui/base/UIWindowBase.h"

namespace UICommon {
class UIIcon;
}

namespace OutGame {

class UIOutGameUnitCtrl;

class UITowerPointGetWindow : public UICommon::UIWindowBase {
    COMPONENT(UITowerPointGetWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, None = -1, Ok, Num)
    void SetupDisplay(u64 getPoint, u64 totalPoint) const;
    engine::Ref<UICommon::UITextCtrl> m_GetPointText, m_TotalPointText;
};

class UITowerPointRewerdWindow : public UICommon::UIWindowBase {
    COMPONENT(UITowerPointRewerdWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, None = -1, Ok, Num)
    void SetupDisplay(Row<DB::DBTowerMissionPointReward> reward);
    engine::Ref<UICommon::UITextCtrl> m_TitleText, m_ItemNameText;
    engine::Ref<engine::SceneObject> m_IconPos;
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;

private:
    UICommon::RewardSlot m_Icon;
};

class UITowerMissionWindow : public UICommon::UIWindowBase {
    COMPONENT(UITowerMissionWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, None = -1, Close, Mission, PointReward, Batch, TotalRewerdDetail, Num)
    engine::Routine LookThrough(std::shared_ptr<UIOutGameUnitCtrl> unit, Quest::OpenTower tower);  // until the player closes it

    engine::Ref<UICommon::UITextCtrl> m_DateTimeText, m_TotalPointText, m_NextPointText;
    List<engine::Ref<UICommon::UITextFraction>> m_MissionNumText;
    engine::Ref<UICommon::UIIcon> m_Image;
    engine::Ref<engine::SceneObject> m_UIMissionScrollRoot, m_UIPointScrollRoot;
    engine::Ref<UITowerMissionScrollListView> m_UIMissionScrollList;
    engine::Ref<UITowerPointRewardScrollListView> m_UIPointScrollList;
    engine::Ref<engine::SceneObject> m_PointRewerdRoot, m_PointRewerdCompObj, m_IconPos;
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;
    engine::Ref<UITowerPointGetWindow> m_UIPointGetWindow;
    engine::Ref<UITowerPointRewerdWindow> m_UIPointRewerdWindow;

private:
    // All three answer whether the window can stay open.
    engine::Wait<bool> Refresh();
    engine::Wait<bool> Receive(List<Shared<TowerMissionCellData>> missions);
    engine::Wait<bool> ReceivePoints();  // what the points have reached
    void ShowTab(BtnKind tab);
    void ShowNextReward();
    u64 m_TowerId = 0;
    BtnKind m_Tab = BtnKind::Mission;
    List<Shared<TowerMissionCellData>> m_Missions;
    Quest::PointTrack m_Track;
    Row<DB::DBRewardDetail> m_NextReward;
    UICommon::RewardSlot m_Icon;
};

}  // namespace OutGame
