// The button that leads to the skill eggs, with a mark while one has finished.
#pragma once
#include <functional>

#include "ui/base/UIOutGameBase.h"

namespace OutGame {

class UIQuestEggEditBtn : public UICommon::UIOutGameBtnBase {
    COMPONENT(UIQuestEggEditBtn, UICommon::UIOutGameBtnBase)
    void Init(std::function<void()> onClick);
    void BadgeDispUpdate();
    void SetEnableDisp(bool isEnable);  // whether seeds are set, and so grow
    void OnEnable() override { BadgeDispUpdate(); }

    engine::Ref<engine::SceneObject> ref_EnableObj, ref_DesableObj, ref_Badge;
};

}  // namespace OutGame
