// The base of all screen parts and list cells that have buttons, and those buttons. The owner of a part asks
// once a frame what was clicked; the button's status tells a click from a hold.
#pragma once
#include "engine/Graphics.h"
#include "engine/Widgets.h"
#include "ui/base/UIPreparedAnim.h"

namespace UICommon {

class UIOutGameBase : public UIPreparedAnim {
    COMPONENT(UIOutGameBase, UIPreparedAnim)
    using UIPreparedAnim::InWindow;
    void InWindow(const std::string& clip_name) override;
    virtual engine::Ref<engine::SceneObject> GetBtnObj(int btn_idx);
    virtual void SetClickBtn(int index) { m_ClickBtn = index; }
    virtual void SetHoldBtn(int index) { m_HoldBtn = index; }  // a click in the next frame
    int GetClickBtnIndex() override { return m_ClickBtn; }
    virtual bool IsClick() { return m_ClickBtn >= 0; }
    void SetupButton();                                                      // gives the buttons their positions in the list
    void SetButton(int index, const engine::Ref<engine::SceneObject>& obj);  // behind the last one when there is no such position

    void OnCreate() override;
    void OnEnable() override { m_ClickBtn = m_HoldBtn = -1; }
    // A button finds out that it is held after its owner has asked.
    void OnLateFrame() override { m_ClickBtn = std::exchange(m_HoldBtn, -1); }
    void OnDisable() override;

    List<engine::Ref<engine::SceneObject>> ref_BtnList;  // by button index; entries may be missing

protected:
    int m_ClickBtn = -1, m_HoldBtn = -1;
};

class UIOutGameBtnBase : public engine::Component {
    COMPONENT(UIOutGameBtnBase, engine::Component)
    MEMBER_ENUM(STATUS, NONE = -1, CLICK, HOLD, NUM)

    virtual void OnClick();                  // CLICK for this frame
    virtual void OnHold();                   // HOLD until a reader takes it with InitTrigger
    virtual void SetEnable(bool flag);       // greyed out when false
    virtual void SetEnableInput(bool flag);  // input off without the greyed look
    void InitTrigger() { m_IsInitialize = true; }
    STATUS GetStatus() const { return m_Status; }
    void SetIndex(int i) { m_Index = i; }
    int GetIndex() const { return m_Index; }
    void SetRefTarget(const engine::Ref<UIOutGameBase>& target);
    bool IsBtnInteractable() const { return m_Button && m_Button->Interactable; }
    bool IsBtnEnable() const { return m_Button && m_Button->Enabled(); }
    void SetText(const std::string& text);

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;

    engine::Ref<UIOutGameBase> ref_UIOutGameBase;
    engine::Ref<engine::Label> ref_Text;

protected:
    bool IsButtonIfNeedSetting();  // looks for the button on the object, then on its children
    engine::Ref<engine::Button> m_Button;
    int m_Index = 0;
    STATUS m_Status = STATUS::NONE;
    bool m_IsInitialize = false;
};

// ... with a place for a badge.
class UIOutGameBtn : public UIOutGameBtnBase {
    COMPONENT(UIOutGameBtn, UIOutGameBtnBase)
    void BadgeAttach(const engine::Ref<engine::SceneObject>& badge);  // replaces the one before; none removes it
    void OnDestroy() override;
    engine::Ref<engine::SceneObject> ref_BadgeAttach;

private:
    engine::Ref<engine::SceneObject> m_Badge;
};

}  // namespace UICommon

// A button that also fires while it is held; the release then brings no click.
class ButtonEx : public engine::Button {
    COMPONENT(ButtonEx, engine::Button)
    engine::Event<> m_OnRepeat;     // in every frame once held long enough
    engine::Event<> m_OnLongPress;  // once
    float m_RepeatPressSeconds = 1, m_LongPressIntervalSeconds = 1;
    void HoldSeconds(float seconds) { m_RepeatPressSeconds = m_LongPressIntervalSeconds = 2 * seconds; }  // both count at once
    void ForceChangeDisableState() { ShowDisabled(); }

    void OnPointerDown(const engine::PointerEvent& e) override;
    void OnPointerUp(const engine::PointerEvent& e) override;
    void OnPointerClick(const engine::PointerEvent& e) override;
    void OnEnable() override;
    void OnFrame() override;

private:
    void Rearm();
    float m_PressingSeconds = 0;
    bool m_IsEnabledRepeatPress = true, m_IsEnabledLongPress = true, m_IsPressing = false, m_IsEnabledOnClick = true;
};
