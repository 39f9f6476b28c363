// One challenge of a quest: its condition, its reward, and whether it has been achieved.
#pragma once
#include "ui/widgets/RewardSlot.h"
#include "ui/widgets/UITextCtrl.h"

namespace DB {
struct DBRewardDetail;
}
namespace UICommon {
class UIIconPresetRewardSmall;
}

namespace OutGame {

struct ChallengeData;

class UIQuestChallenge : public engine::Component {
    COMPONENT(UIQuestChallenge, engine::Component)
    void Setup(const ChallengeData& data);  // hides itself where the quest has none
    void ChangeAchieve(bool isAchieve);
    bool IsClick() const;  // on the reward
    Row<DB::DBRewardDetail> Reward() const { return m_Reward; }

    engine::Ref<UICommon::UIIconPresetRewardSmall> tmpl_IconPreset;
    engine::Ref<engine::SceneObject> ref_Mark, ref_AttachTf, ref_ConditionLabel;
    engine::Ref<UICommon::UITextCtrl> ref_TextCtrl;

private:
    Row<DB::DBRewardDetail> m_Reward;
    UICommon::RewardSlot m_Icon;
};

}  // namespace OutGame
