// The two lists of the tower's mission window: its missions, and what their points bring.
#pragma once
#include "quest/rules/TowerMissions.h"
#include "ui/lists/UIScrollListView.h"
#include "ui/widgets/RewardSlot.h"
#include "ui/widgets/UITextCtrl.h"

namespace DB {
struct DBRewardDetail;
}
namespace UICommon {
class UIIconPresetReward;
}

namespace OutGame {

class UITowerMissionCell : public UICommon::UIScrollListCellBase<TowerMissionCellData> {
    COMPONENT(UITowerMissionCell, UICommon::UIScrollListCellBase<TowerMissionCellData>)
    MEMBER_ENUM(BtnKind, None = -1, Achieve, Num)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<TowerMissionCellData>& data) override;
    engine::Ref<UICommon::UITextCtrl> m_MissionText, m_TargetText, m_PointText, m_BtnText;
    engine::Ref<engine::SceneObject> m_CompObj, m_OffObj;
};

class UITowerMissionScrollListView : public UICommon::UIScrollListView<TowerMissionCellData> {
    COMPONENT(UITowerMissionScrollListView, UICommon::UIScrollListView<TowerMissionCellData>)
};

class UITowerPointRewardCell : public UICommon::UIScrollListCellBase<TowerPointCellData> {
    COMPONENT(UITowerPointRewardCell, UICommon::UIScrollListCellBase<TowerPointCellData>)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<TowerPointCellData>& data) override;
    engine::Ref<UICommon::UITextCtrl> m_NeedPointText, m_RewardItemText;
    engine::Ref<engine::SceneObject> m_IconPos, m_CompObj, m_OffObj;
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;

private:
    UICommon::RewardSlot m_Icon;
};

class UITowerPointRewardScrollListView : public UICommon::UIScrollListView<TowerPointCellData> {
    COMPONENT(UITowerPointRewardScrollListView, UICommon::UIScrollListView<TowerPointCellData>)
};

// Shows the first item of a reward, and answers it.
Row<DB::DBRewardDetail> ShowPointReward(u64 rewardId, UICommon::RewardSlot& icon, const engine::Ref<UICommon::UIIconPresetReward>& preset,
                                        const engine::Ref<engine::SceneObject>& place, const engine::Ref<UICommon::UITextCtrl>& name);

}  // namespace OutGame
