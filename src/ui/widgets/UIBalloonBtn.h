// A button with speech bubbles over it, such as those of running events.
#pragma once
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UIBalloonCtrl.h"

namespace User {
struct EventData;
}

namespace UICommon {

class UIModulePreset;

class UIBalloonBtn : public UIOutGameBtn {
    COMPONENT(UIBalloonBtn, UIOutGameBtn)
    virtual void SetBalloonObject(const engine::Ref<engine::SceneObject>& balloon);  // one more, which goes with the button
    // One for each of these events, but for quests of their own.
    void MakeEventBalloons(const UIModulePreset& preset, const std::vector<User::EventData>& events, bool isUp);
    void OnFrame() override;
    void OnDestroy() override;

    engine::Ref<engine::SceneObject> ref_AttachBalloon;

protected:
    UIBalloonCtrl m_BalloonCtrl;
};

}  // namespace UICommon
