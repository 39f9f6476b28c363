#include "ui/widgets/UIAnimOneShot.h"

namespace UICommon {

DESCRIBE(UIAnimGuarded) {
    d.Needs<engine::Animator>();
    FIELD(m_BackGuard).Everywhere();
}
DESCRIBE(UIAnimOneShot) { FIELD(m_AnimName); }
DESCRIBE(UIAnimSimple) {
    FIELD(m_AnimName_In);
    FIELD(m_AnimName_Loop);
    FIELD(m_AnimName_Out);
}

void UIAnimGuarded::OnCreate() {
    auto machine = Get<engine::Animator>();
    if (!machine) return Log::Error("Not Found Animator");
    m_UIAnimatorCtrl = std::make_unique<UIAnimatorCtrl>(machine, 0);
    if (m_BackGuard) m_BackGuard->SetActive(false);
}
void UIAnimGuarded::Play(const std::string& state) {
    if (!m_UIAnimatorCtrl) return;
    m_UIAnimatorCtrl->Play(state);
    if (m_BackGuard) m_BackGuard->SetActive(true);
}
void UIAnimGuarded::Stop() {
    if (m_UIAnimatorCtrl) m_UIAnimatorCtrl->Stop();
    if (m_BackGuard) m_BackGuard->SetActive(false);
}
void UIAnimOneShot::OnFrame() {
    if (m_BackGuard && m_BackGuard->ActiveSelf() && IsEnd()) m_BackGuard->SetActive(false);
}

}  // namespace UICommon
