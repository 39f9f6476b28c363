// The editor's buttons and sliders. The sliders of a light or of a screen effect are a panel, of which one is open.
#pragma once
#include "ui/base/UIOutGameBase.h"

namespace UICommon {
class UITextCtrl;
}

// In the order of the page, where − comes first: of Y that is the right one. The last four stand in a choice of their own, which the save
// button opens.
ENUM(DioramaEditButton, NONE = -1, END, OPTION, HELP, SAVE, PARTS, PLACED, POSE, DELETE_PART, LOCK_FOCUS, UNLOCK_FOCUS, TO_CAMERA,
     TO_ALLOCATION, CAMERA_LEFT, CAMERA_RIGHT, SCREENSHOT, CAMERA_RESET, ROTATE_SCREEN, MONOCHROME, DOF, FOG, FOV_LEFT, FOV_CENTER,
     FOV_RIGHT, ROT_X_LEFT, ROT_X_CENTER, ROT_X_RIGHT, ROT_Y_RIGHT, ROT_Y_CENTER, ROT_Y_LEFT, ROT_Z_LEFT, ROT_Z_CENTER, ROT_Z_RIGHT,
     SCALE_LEFT, SCALE_CENTER, SCALE_RIGHT, SAVE_ALL, SAVE_ALLOCATION, SAVE_CAMERA, SAVE_CANCEL, NUM)
ENUM(DioramaEditSlider, LIGHT_R, LIGHT_G, LIGHT_B, LIGHT_RANGE, LIGHT_INTENSITY, WEIGHT_R, WEIGHT_G, WEIGHT_B, BALANCE_R, BALANCE_G,
     BALANCE_B, DOF_DEPTH, DOF_POWER, FOG_R, FOG_G, FOG_B, FOG_START, FOG_END, NUM)

// Pressed once more in every frame in which it is held.
class UIDioramaStepBtn : public UICommon::UIOutGameBtn {
    COMPONENT(UIDioramaStepBtn, UICommon::UIOutGameBtn)
};

// Tells its value beside it: 0.8 is 80.
class UIDioramaSlider : public engine::Slider {
    COMPONENT(UIDioramaSlider, engine::Slider)
    void ShowNumber();
    engine::Ref<engine::Label> m_Number;
};

class UIDioramaEdit : public UICommon::UIOutGameBase {
    COMPONENT(UIDioramaEdit, UICommon::UIOutGameBase)
    MEMBER_ENUM(Panel, NONE = -1, LIGHT, MONOCHROME, DOF, FOG, NUM)  // a screen effect's is its DioramaPostEffectType

    void Show(DioramaEditButton button, bool isShown);
    void OpenPanel(Panel panel);  // NONE closes it
    void SetValues(Panel panel, const std::vector<float>& values);
    std::vector<float> Values(Panel panel) const;
    bool IsMoved(Panel panel);  // since the last question
    void OnStart() override { SetupButton(); }

    List<engine::Ref<engine::SceneObject>> ref_SliderList;
    engine::Ref<UICommon::UITextCtrl> m_CameraNo;

private:
    template <class F>
    void ForEach(Panel panel, const F& f) const;  // f(index, slider)
    std::array<float, static_cast<size_t>(DioramaEditSlider::NUM)> m_LastValues{};
};
