// The base of all popup windows and dialogs. Showing one opens it; its owner asks once a frame what was
// clicked and closes it:
//
//     if (window->IsClick()) { use(window->GetClickBtnIndex()); window->OutWindow(); }
#pragma once
#include <memory>

#include "engine/Graphics.h"
#include "engine/ScrollView.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/base/UIBase.h"

namespace UICommon {

class UIWindowBase : public UIBase {
    COMPONENT(UIWindowBase, UIBase)
    MEMBER_ENUM(WINDOW_BASE_STATE, NONE = -1, IN, LOOP, OUT, WAIT, NUM)
    static constexpr char ANIMATION_NODE_NAME_IN[] = "in", ANIMATION_NODE_NAME_OUT[] = "out";

    bool IsEnd() override;
    void Stop() override;
    virtual void InWindow() { InWindow(ANIMATION_NODE_NAME_IN); }
    virtual void InWindow(const std::string& anim);
    virtual void OutWindow();
    virtual void SetSelectBtn(int index) { m_SelectBtn = index; }
    virtual void DispDataUpdate() {}
    // The back key counts as the closing button: the first one, or the second when the first is hidden.
    int GetClickBtnIndex();
    template <class E>
    E ClickBtn() {  // by name; -1 when nothing, or nothing of this kind, was pressed
        return ToBtn<E>(GetClickBtnIndex());
    }
    bool IsClick() const;
    WINDOW_BASE_STATE GetState() const { return m_State; }
    bool prop_IsStartingPlay() const { return m_IsStartingPlay; }
    void prop_IsStartingPlay(bool v) { m_IsStartingPlay = v; }

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnLateFrame() override { m_SelectBtn = -1; }  // a click lives for one frame
    void OnDisable() override { m_SelectBtn = -1; }

    // By button index; the first closes or denies. Entries may be missing.
    List<engine::Ref<engine::SceneObject>> ref_BtnList;
    engine::Ref<engine::SceneObject> ref_TouchOutsideArea;  // catches touches behind the open window

protected:
    void SetBtnActive(int index, bool flag);  // shows or hides a button that exists
    std::unique_ptr<UIAnimatorCtrl> m_AnimCtrl;
    int m_SelectBtn = -1;
    WINDOW_BASE_STATE m_State = WINDOW_BASE_STATE::IN;
    bool m_IsStartingPlay = true;

private:
    std::vector<engine::Ref<engine::ScrollView>> m_ScrollRect;
    bool m_ScrollLock = false;  // until the window has slid in
};

// A window's button: tells it which one was pressed.
class UIWindowBtn : public engine::Component {
    COMPONENT(UIWindowBtn, engine::Component)
    void OnClick();
    void SetIndex(int i) { m_Index = i; }
    void SetBtnText(const std::string& text);
    void SetInteractable(bool is_active);

    engine::Ref<UIWindowBase> ref_WindowBase;
    engine::Ref<engine::Label> ref_BtnText;

private:
    int m_Index = 0;
};

}  // namespace UICommon
