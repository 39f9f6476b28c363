// The mission list: its tabs, and a row for each mission.
#pragma once
#include "engine/Graphics.h"
#include "shop/rules/Missions.h"
#include "ui/base/Show.h"
#include "ui/base/UITabBar.h"
#include "ui/lists/UIScrollListView.h"
#include "ui/widgets/RewardSlot.h"

namespace UICommon {
class UIGauge;
class UIIconPresetReward;
}  // namespace UICommon

namespace OutGame {

class UIMissionList : public UICommon::UITabBar<MissionTab> {
    COMPONENT(UIMissionList, UICommon::UITabBar<MissionTab>)
    MEMBER_ENUM(BTN_KIND, NONE = -1, BEGINNER, NORMAL, DAILY, WEEKLY, MONTHLY, SPECIAL, CAMPAIGN, ALL_ACQUIRE, NUM)
    void SetNoteText(const std::string& text) { Write(ref_Note, text); }
    void SetClearNum(int num);  // whose rewards wait, in all tabs
    engine::Ref<engine::Label> ref_Note;
};

class UIMissionCell : public UICommon::UIScrollListCellBase<MissionCellData> {
    COMPONENT(UIMissionCell, UICommon::UIScrollListCellBase<MissionCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, GET, DETAIL, NUM)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<MissionCellData>& data) override;

    engine::Ref<UICommon::UIIconPresetReward> tmpl_IconPreset;
    engine::Ref<engine::SceneObject> ICON_POS, ON, DISABLE;
    engine::Ref<engine::Label> REWARD_NAME, ACHIEVE_COUNT, TOPIC;
    engine::Ref<UICommon::UIGauge> m_Gauge;

private:
    UICommon::RewardSlot m_Icon;
};

class UIMissionScrollListView : public UICommon::UIScrollListView<MissionCellData> {
    COMPONENT(UIMissionScrollListView, UICommon::UIScrollListView<MissionCellData>)
};

}  // namespace OutGame
