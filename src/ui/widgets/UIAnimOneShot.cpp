#include "ui/widgets/UIAnimOneShot.h"

#include "ui/base/Show.h"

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
    Show(m_BackGuard, false);
}
void UIAnimGuarded::Play(const std::string& state) {
    if (!m_UIAnimatorCtrl) return;
    m_UIAnimatorCtrl->Play(state);
    Show(m_BackGuard, true);
}
void UIAnimGuarded::Stop() {
    if (m_UIAnimatorCtrl) m_UIAnimatorCtrl->Stop();
    Show(m_BackGuard, false);
}
void UIAnimOneShot::OnFrame() {
    if (m_BackGuard && m_BackGuard->ActiveSelf() && IsEnd()) m_BackGuard->SetActive(false);
}

}  // namespace UICommon
