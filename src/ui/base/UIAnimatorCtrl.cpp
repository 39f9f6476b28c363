/*
 * Wraps one animator layer and answers whether the requested state has run through. Play notes the
 * name and clears the "seen" flag; each IsEnd then polls the animator, because a requested state
 * may not be reported at once. The end therefore shows only to a caller that keeps asking.
 */
#include "ui/base/UIAnimatorCtrl.h"

using engine::Animator;

UIAnimatorCtrl::UIAnimatorCtrl(const engine::Ref<Animator>& machine, int layerIndex) : m_Animator(machine), m_LayerIndex(layerIndex) {
    if (!m_Animator) {
        Log::Warning("UIAnimatorCtrl: the animator is null");
        return;
    }
    // A disabled animator has no state to read yet, so the default hash stays 0.
    if (!m_Animator->IsActiveAndEnabled()) return;
    m_CurrentAnimInfo = m_Animator->CurrentState(m_LayerIndex);
    m_DefaultHash = m_CurrentAnimInfo.hash;
    Stop();
}

void UIAnimatorCtrl::UpdateAnimatorStateInfo() {
    if (!m_Animator || !m_Animator->IsActiveAndEnabled()) return;
    m_CurrentAnimInfo = m_Animator->CurrentState(m_LayerIndex);
    // After replaying the same state, the animator may still report the finished run. A time of
    // 1.7 is then ignored, while 0.1 belongs to the new run and counts.
    bool isOldRun = m_SameAnimFlag && m_CurrentAnimInfo.normalizedTime > 1;
    m_CurrentAnimInfoFlag |= m_CurrentAnimInfo.IsName(m_PlayingAnimName) && !isOldRun;
}

void UIAnimatorCtrl::Play(std::string_view stateName, float animSpeed, float normalizedTime) {
    if (!m_Animator || !m_Animator->IsActiveAndEnabled()) return;
    UpdateAnimatorStateInfo();
    m_Animator->Play(stateName, m_LayerIndex, normalizedTime);
    m_Animator->Speed = animSpeed;
    m_CurrentAnimInfoFlag = false;
    // Compare before the next line overwrites the old name.
    m_SameAnimFlag = stateName == m_PlayingAnimName;
    m_PlayingAnimName = stateName;
    m_IsPlay = true;
}

void UIAnimatorCtrl::Stop() {
    if (m_Animator) m_Animator->Play(m_DefaultHash, m_LayerIndex, 0);
    StopLayer();
}
void UIAnimatorCtrl::StopLayer() {
    if (m_Animator) m_Animator->Speed = 0;
    m_IsPlay = false;
}
void UIAnimatorCtrl::Pause(bool is_pause) {
    if (!m_Animator) return;
    // The time kept is that of the last poll; resuming plays the state from there.
    if (is_pause) m_BufNrmlTime = m_CurrentAnimInfo.normalizedTime;
    else m_Animator->Play(m_PlayingAnimName, m_LayerIndex, m_BufNrmlTime);
    m_Animator->Speed = is_pause ? 0 : 1;
    m_IsPlay = false;
}

bool UIAnimatorCtrl::IsEnd() {
    if (!m_Animator || !m_IsPlay) return true;
    UpdateAnimatorStateInfo();
    // A normalized time of 1 is one full pass, so a looping state at 1.2 has ended too.
    return m_CurrentAnimInfoFlag && m_CurrentAnimInfo.normalizedTime >= 1;
}
bool UIAnimatorCtrl::IsLoop() { return !m_Animator || !m_IsPlay || (IsEnd() && m_CurrentAnimInfo.loop); }
void UIAnimatorCtrl::SetAnimEnable(bool enable) {
    if (m_Animator) m_Animator->SetEnabled(enable);
}
