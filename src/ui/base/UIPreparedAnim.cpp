/*
 * Leads a part through its states: InWindow starts IN, which becomes LOOP on the next OnFrame, and
 * OutWindow starts OUT, which becomes WAIT once IsEnd agrees.
 */
#include "ui/base/UIPreparedAnim.h"

DESCRIBE(UIBase) {}

namespace UICommon {

DESCRIBE(UIPreparedAnim) {
    d.Needs<engine::Animator>();
    FIELD(ref_TouchOutsideArea).Everywhere();
}

void UIPreparedAnim::OnCreate() {
    // Without an animator m_AnimCtrl stays null, and the states advance without playing anything.
    if (auto machine = Get<engine::Animator>()) m_AnimCtrl = std::make_unique<UIAnimatorCtrl>(machine, 0);
    m_State = BASE_STATE::IN;
}
void UIPreparedAnim::InWindow(const std::string& anim) {
    if (m_AnimCtrl) m_AnimCtrl->Play(anim.empty() ? ANIMATION_NODE_NAME_IN : anim);
    Show(ref_TouchOutsideArea, true);
    m_State = BASE_STATE::IN;
}
void UIPreparedAnim::OutWindow() {
    // A repeated call must not restart the closing animation.
    if (m_State == BASE_STATE::OUT) return;
    if (m_AnimCtrl) m_AnimCtrl->Play(ANIMATION_NODE_NAME_OUT);
    m_State = BASE_STATE::OUT;
}
void UIPreparedAnim::Stop() {
    if (m_AnimCtrl) m_AnimCtrl->Stop();
}
void UIPreparedAnim::OnFrame() {
    if (m_State == BASE_STATE::IN) {
        m_State = BASE_STATE::LOOP;
    } else if (m_State == BASE_STATE::OUT && IsEnd()) {
        m_State = BASE_STATE::WAIT;
        // The outside area stays up until the closing has ended.
        Show(ref_TouchOutsideArea, false);
    }
}

}  // namespace UICommon
