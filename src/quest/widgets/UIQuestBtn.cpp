#include "quest/widgets/UIQuestBtn.h"

#include "ui/base/Show.h"

namespace OutGame {

DESCRIBE(UIQuestBtn) {
    FIELD(ref_TargetGraphics).Count(1).Each<engine::Image>();
    FIELD(ref_LockFilter).Hidden();
}

void UIQuestBtn::OnCreate() {
    Base::OnCreate();
    for (auto& graphic : ref_TargetGraphics) m_BaseColors.push_back(graphic ? graphic->Color : engine::Color());
}

void UIQuestBtn::QuestOpen(bool isOpen) {
    Show(ref_LockFilter, !isOpen);
    Show(ref_BadgeAttach, isOpen || !ref_LockFilter);
    SetEnableInput(isOpen);
}

void UIQuestBtn::SetVariableColor(float r, float g, float b, float a) {
    for (size_t i = 0; i < m_BaseColors.size(); ++i) {
        auto& base = m_BaseColors[i];
        if (ref_TargetGraphics[i]) ref_TargetGraphics[i]->Color = {base.r + r, base.g + g, base.b + b, base.a + a};
    }
}

void UIQuestBtn::SetBalloonObject(const engine::Ref<engine::SceneObject>& balloon) {
    Base::SetBalloonObject(balloon);
    m_BalloonCtrl.SetActive(!ref_LockFilter || !ref_LockFilter->Owner().ActiveSelf());
}

}  // namespace OutGame
