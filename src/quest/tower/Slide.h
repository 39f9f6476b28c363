// A part that slides in and out of the screen, and hides once it has left:
//
//     m_Panel.Attach(ref_Anim);
//     m_Panel.In();      // plays "In" when it isn't there yet
//     m_Panel.Update();  // once a frame
#pragma once
#include <optional>

#include "ui/base/Show.h"
#include "ui/base/UIAnimatorCtrl.h"

namespace OutGame {

class Slide {
public:
    void Attach(const engine::Ref<engine::Animator>& anim) { m_Anim = anim; }
    void In() {
        if (!std::exchange(m_IsIn, true)) Play("In");
    }
    void Out() {
        if (std::exchange(m_IsIn, false)) Play("Out");
    }
    void Stand(bool isIn) {  // at once
        m_IsIn = isIn;
        if (isIn) Play("Loop");
        else Show(m_Anim, false);
    }
    void Update() {
        if (!m_IsIn && m_AnimCtrl && m_AnimCtrl->IsEnd()) Show(m_Anim, false);
    }

private:
    void Play(const char* state) {
        if (!m_Anim) return;
        Show(m_Anim, true);
        if (!m_AnimCtrl) m_AnimCtrl.emplace(m_Anim, 0);
        m_AnimCtrl->Play(state);
    }
    engine::Ref<engine::Animator> m_Anim;
    std::optional<UIAnimatorCtrl> m_AnimCtrl;
    bool m_IsIn = false;
};

}  // namespace OutGame
