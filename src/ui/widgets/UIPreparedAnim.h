// A part with a fixed way in and out, such as a fade over the whole screen.
#pragma once
#include <memory>

#include "ui/base/UIAnimatorCtrl.h"
#include "ui/base/UIBase.h"

namespace UICommon {

class UIPreparedAnim : public UIBase {
    COMPONENT(UIPreparedAnim, UIBase)
    MEMBER_ENUM(BASE_STATE, NONE = -1, IN, LOOP, OUT, WAIT, NUM)
    static constexpr char ANIMATION_NODE_NAME_IN[] = "in", ANIMATION_NODE_NAME_OUT[] = "out";

    bool IsEnd() override { return !m_AnimCtrl || m_AnimCtrl->IsEnd(); }
    void Stop() override;
    virtual void InWindow();
    virtual void OutWindow();
    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::SceneObject> ref_TouchOutsideArea;

private:
    std::unique_ptr<UIAnimatorCtrl> m_AnimCtrl;
    BASE_STATE m_State = BASE_STATE::NONE;
};

}  // namespace UICommon
