#include "ui/widgets/UIBalloonBtn.h"

#include "core/Global.h"
#include "ui/widgets/UIBalloonText.h"
#include "ui/widgets/UIModulePreset.h"

namespace UICommon {

DESCRIBE(UIBalloonBtn) { FIELD(ref_AttachBalloon); }

void UIBalloonBtn::SetBalloonObject(const engine::Ref<engine::SceneObject>& balloon) {
    if (!balloon) return;
    m_BalloonCtrl.Add(balloon);
    if (ref_AttachBalloon) balloon->SetParent(ref_AttachBalloon);
}

void UIBalloonBtn::MakeEventBalloons(const UIModulePreset& preset, const std::vector<User::EventData>& events, bool isUp) {
    using enum UIModulePreset::BALLOON;
    for (auto& event : events) {
        if (event.m_EventType == EventType::None || Global::IsEventTypeQuest(event.m_EventType)) continue;
        if (auto balloon = preset.MakeBalloon(event, nullptr, isUp ? UP : DOWN)) SetBalloonObject(&balloon->Owner());
    }
}

void UIBalloonBtn::OnFrame() { m_BalloonCtrl.DispUpdate(); }
void UIBalloonBtn::OnDestroy() {
    Base::OnDestroy();
    m_BalloonCtrl.OnDestroy();
}

}  // namespace UICommon
