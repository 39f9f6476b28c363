// A button that leads to quests: with balloons for running events, and a cover that tells what opens it.
#pragma once
#include "ui/widgets/UIBalloonBtn.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

class UIQuestBtn : public UICommon::UIBalloonBtn {
    COMPONENT(UIQuestBtn, UICommon::UIBalloonBtn)
    void QuestOpen(bool isOpen);
    void SetOpenConditionText(const std::string& text) { Write(ref_LockFilter, text); }
    void SetDimmed(bool isDimmed) {  // it can still be pressed
        if (isDimmed) SetVariableColor(-0.5f, -0.5f, -0.5f, 0);
        else ResetColor();
    }
    void SetVariableColor(float r, float g, float b, float a);  // added to the colours that the template gave
    void ResetColor() { SetVariableColor(0, 0, 0, 0); }
    void SetBalloonObject(const engine::Ref<engine::SceneObject>& balloon) override;
    void OnCreate() override;

    List<engine::Ref<engine::Graphic>> ref_TargetGraphics;
    engine::Ref<UICommon::UITextCtrl> ref_LockFilter;  // none: a button that is never covered

private:
    std::vector<engine::Color> m_BaseColors;  // of the graphics
};

}  // namespace OutGame
