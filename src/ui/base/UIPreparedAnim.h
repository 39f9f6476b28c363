// What comes in and goes out by an animation of its own: windows, screen parts, a fade over the whole screen.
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
    virtual void InWindow() { InWindow({}); }
    virtual void InWindow(const std::string& anim);  // empty: "in"
    virtual void OutWindow();
    BASE_STATE GetState() const { return m_State; }

    // The button that was pressed in this frame, for those that have some: by number, or by name. -1: none, or none
    // that the enumeration names.
    virtual int GetClickBtnIndex() { return -1; }
    template <class E>
    E ClickBtn() {
        int index = GetClickBtnIndex(), count;
        if constexpr (requires { E::NUM; }) count = Idx(E::NUM);
        else count = Idx(E::Num);
        return static_cast<E>(index < count ? index : -1);
    }

    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::SceneObject> ref_TouchOutsideArea;  // catches touches behind it while it is open

protected:
    std::unique_ptr<UIAnimatorCtrl> m_AnimCtrl;  // none without an animator
    BASE_STATE m_State = BASE_STATE::IN;
};

}  // namespace UICommon
