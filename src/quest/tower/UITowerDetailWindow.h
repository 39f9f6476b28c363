// What an area of a tower demands and drops.
#pragma once
#include <array>

#include "ui/base/Show.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/RewardSlot.h"

namespace UICommon {
class UIIconPresetReward;
}

namespace OutGame {

struct QuestDifficultyCellData;
class UIQuestChallenge;

class UITowerDetailWindow : public UICommon::UIWindowBase {
    COMPONENT(UITowerDetailWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, NUM)
    void SetUp(const QuestDifficultyCellData& quest);
    void SetTitle(const std::string& title) const { Write(ref_Title, title); }

    engine::Ref<engine::Label> ref_Title;
    std::array<engine::Ref<UIQuestChallenge>, 3> ref_Challenges;
    engine::Ref<UICommon::UIIconPresetReward> tmpl_IconPreset;
    List<engine::Ref<engine::SceneObject>> ref_AttachPos;

private:
    std::vector<UICommon::RewardSlot> m_Icons;
};

}  // namespace OutGame
