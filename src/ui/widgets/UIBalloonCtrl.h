// The speech bubbles over a button: several take turns, and go when their event has ended.
#pragma once
#include "core/TState.h"
#include "engine/Canvas.h"

namespace UICommon {

class UIBalloonCtrl {
public:
    MEMBER_ENUM(STATE, NONE = 0, IN, LOOP, OUT, NUM)
    UIBalloonCtrl();
    UIBalloonCtrl(const UIBalloonCtrl&) = delete;
    UIBalloonCtrl& operator=(const UIBalloonCtrl&) = delete;

    void Add(const engine::Ref<engine::SceneObject>& balloon);  // one without a canvas group is ignored
    void SetActive(bool is_active);
    void DispUpdate();  // once a frame
    void OnDestroy();   // destroys the balloons

private:
    void Fade(float direction);
    void CheckIfNeededSetup();
    TState<STATE> m_State;
    std::vector<engine::Ref<engine::CanvasGroup>> m_CanvasGroupList;
    engine::Ref<engine::CanvasGroup> m_CrntCanvasGroup;
    float m_FadeSec = 0;    // what is left of the phase
    float m_FadeValue = 0;  // the alpha
    bool m_IsSwitching = false;
};

}  // namespace UICommon
