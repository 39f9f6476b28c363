// The base of all popup windows and dialogs. Showing one opens it; its owner asks once a frame what was
// clicked and closes it:
//
//     if (window->IsClick()) { use(window->GetClickBtnIndex()); window->OutWindow(); }
#pragma once
#include "engine/Graphics.h"
#include "engine/ScrollView.h"
#include "ui/base/UIPreparedAnim.h"

namespace UICommon {

class UIWindowBase : public UIPreparedAnim {
    COMPONENT(UIWindowBase, UIPreparedAnim)
    using WINDOW_BASE_STATE = BASE_STATE;

    using UIPreparedAnim::InWindow;
    void InWindow(const std::string& anim) override;
    void OutWindow() override;
    virtual void SetSelectBtn(int index) { m_SelectBtn = index; }
    virtual void DispDataUpdate() {}
    // The back key counts as the closing button: the first one, or the second when the first is hidden.
    int GetClickBtnIndex() override;
    bool IsClick() const;
    bool prop_IsStartingPlay() const { return m_IsStartingPlay; }
    void prop_IsStartingPlay(bool v) { m_IsStartingPlay = v; }

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnLateFrame() override { m_SelectBtn = -1; }  // a click lives for one frame
    void OnDisable() override;

    // By button index; the first closes or denies. Entries may be missing.
    List<engine::Ref<engine::SceneObject>> ref_BtnList;

protected:
    void SetBtnActive(int index, bool flag);  // shows or hides a button that exists
    int m_SelectBtn = -1;
    bool m_IsStartingPlay = true;

private:
    void EnableScroll(bool isOn);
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
