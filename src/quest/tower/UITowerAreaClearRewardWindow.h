// What is paid for the first clear of an area of the tower, up to five icons; and for each of its challenges.
#pragma once
#include <array>

#include "ui/base/UIWindowBase.h"
#include "ui/widgets/RewardSlot.h"
#include "ui/widgets/UITextCtrl.h"

namespace DB {
struct DBRewardDetail;
}
namespace UICommon {
class UIIconPresetReward;
}

namespace OutGame {

struct ChallengeData;
class UIQuestChallenge;

class UITowerAreaClearRewardWindow : public UICommon::UIWindowBase {
    COMPONENT(UITowerAreaClearRewardWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, NUM)
    void Init(bool is_disp_get);  // it has just been won; otherwise the window says that this is possible once
    void SetupByAreaId(u64 areaId);
    void SetupByRewardId(u64 rewardId);
    void SetupChallenges(const std::array<ChallengeData, 3>& challenges);

    engine::Ref<UICommon::UIIconPresetReward> tmpl_IconPreset;
    List<engine::Ref<engine::SceneObject>> ref_AttachPos;
    engine::Ref<UICommon::UITextCtrl> ref_Text;
    std::array<engine::Ref<UIQuestChallenge>, 3> ref_Challenges;

private:
    u64 m_RewardId = 0;
    std::vector<UICommon::RewardSlot> m_RewardIcons;
};

// An icon at each place, as far as there are rewards.
void ShowRewards(const List<Row<DB::DBRewardDetail>>& rewards, const engine::Ref<UICommon::UIIconPresetReward>& preset,
                 const List<engine::Ref<engine::SceneObject>>& places, std::vector<UICommon::RewardSlot>& icons);

}  // namespace OutGame
