// Buttons of tab rows: off, on, or not to be pressed. One kind plays an animation for its look, the other shows a sprite.
#pragma once
#include "assets/SpriteCtrl.h"
#include "core/TState.h"
#include "ui/base/UITabBar.h"

namespace OutGame {

class UISwitchButtonBase : public UICommon::UITabBtn {
    COMPONENT(UISwitchButtonBase, UICommon::UITabBtn)
    MEMBER_ENUM(STATE, NONE = -1, OFF, ON, ENABLE, NUM)

    STATE GetButtonState() const { return m_State; }
    void SetButtonState(STATE state);
    void SetOn(bool isOn) override { SetButtonState(isOn ? STATE::ON : STATE::OFF); }
    void SetEnable(bool flag) override;
    void SetDisp(bool is_disp) { Owner().SetActive(is_disp); }
    void OnClick() override;
    void OnToggle();
    void OnPress() { SetButtonState(STATE::ON); }
    void OnPointerExit() { SetButtonState(STATE::OFF); }
    void OnCreate() override;

protected:
    virtual void Setup() = 0;  // once
    virtual void ShowState() = 0;
    STATE m_State = STATE::NONE;

private:
    void SetupOnce();
    bool m_1stAwake = true;
};

class UISwitchButton : public UISwitchButtonBase {
    COMPONENT(UISwitchButton, UISwitchButtonBase)
protected:
    void Setup() override;
    void ShowState() override;

private:
    std::unique_ptr<UIAnimatorCtrl> m_AnimCtrl;
};

class UISwitchSprButton : public UISwitchButtonBase {
    COMPONENT(UISwitchSprButton, UISwitchButtonBase)
    std::string m_TexturePath;           // a sheet
    List<std::string> m_SpriteKeyNames;  // parts of the names of its sprites
    engine::Ref<engine::Image> ref_BtnImage;

protected:
    void Setup() override;
    void ShowState() override;

private:
    UICommon::SpriteCtrl<STATE> m_SprCtrl;
};

// A row of sprite buttons that keeps one of them on.
class UISwitchSprButtonCtrl : public UICommon::UIOutGameBase {
    COMPONENT(UISwitchSprButtonCtrl, UICommon::UIOutGameBase)
    void Init(const List<std::string>& names);                // hides the buttons beyond them; none: keeps the labels
    void LocalUpdate();                                       // by the owner, once a frame
    int GetCrntSelectedIndex() const { return m_CrntIndex; }  // tapped in this frame, or -1
    void UpdateButtonState(int crnt_index);
    void OnLateFrame() override;

private:
    bool m_IsInit = false;
    std::vector<engine::Ref<UISwitchSprButton>> m_ref_SwitchBtnList;
    int m_CrntIndex = -1;
};

}  // namespace OutGame
