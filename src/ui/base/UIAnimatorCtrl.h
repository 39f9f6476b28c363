// Plays the states of one animator layer and tells when the one asked for last has passed once. A missing
// animator has always ended.
#pragma once
#include "engine/Animator.h"

class UIAnimatorCtrl {
public:
    UIAnimatorCtrl(const engine::Ref<engine::Animator>& machine, int layerIndex);

    void Play(std::string_view stateName, float animSpeed = 1, float normalizedTime = 0);  // nothing while it is hidden
    void Stop();       // freezes on the first frame of the state it had at the start
    void StopLayer();  // freezes where it is
    void Pause(bool is_pause);
    bool IsEnd();
    bool IsLoop();  // a looping state that has passed once
    void SetAnimEnable(bool enable);
    const std::string& PlayingAnimName() const { return m_PlayingAnimName; }

private:
    void UpdateAnimatorStateInfo();
    engine::Ref<engine::Animator> m_Animator;
    engine::Animator::StateInfo m_CurrentAnimInfo;
    int m_LayerIndex, m_DefaultHash = 0;
    std::string m_PlayingAnimName;
    bool m_CurrentAnimInfoFlag = false;  // seen in the requested state since the last Play
    bool m_SameAnimFlag = false, m_IsPlay = false;
    float m_BufNrmlTime = 0;
};
