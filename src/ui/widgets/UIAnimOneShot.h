// Play an animation on demand and keep touches off what lies behind it.
#pragma once
#include <memory>

#include "engine/Describe.h"
#include "ui/base/UIAnimatorCtrl.h"

namespace UICommon {

// What both have in common.
class UIAnimGuarded : public engine::Component {
    COMPONENT(UIAnimGuarded, engine::Component)
    bool IsEnd() const { return !m_UIAnimatorCtrl || m_UIAnimatorCtrl->IsEnd(); }
    void Stop();
    void OnCreate() override;

    engine::Ref<engine::SceneObject> m_BackGuard;

protected:
    void Play(const std::string& state);
    std::unique_ptr<UIAnimatorCtrl> m_UIAnimatorCtrl;
};

// One state, until it has ended.
class UIAnimOneShot : public UIAnimGuarded {
    COMPONENT(UIAnimOneShot, UIAnimGuarded)
    void Play() { Base::Play(m_AnimName); }
    void OnFrame() override;
    std::string m_AnimName;
};

// A way in, a loop and a way out, until it is stopped.
class UIAnimSimple : public UIAnimGuarded {
    COMPONENT(UIAnimSimple, UIAnimGuarded)
    void In() { Play(m_AnimName_In); }
    void Loop() { Play(m_AnimName_Loop); }
    void Out() { Play(m_AnimName_Out); }
    std::string m_AnimName_In, m_AnimName_Loop, m_AnimName_Out;
};

}  // namespace UICommon
