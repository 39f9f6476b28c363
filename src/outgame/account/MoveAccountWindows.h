// The windows of an account's move to another device.
#pragma once
#include "ui/base/UIWindowBase.h"

namespace OutGame {

class UIMoveAccountMenuWindow : public UICommon::UIWindowBase {
    COMPONENT(UIMoveAccountMenuWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, None = -1, Close, Caution, MoveAccount, Num)
    BtnKind GetClickBtnKind() { return static_cast<BtnKind>(GetClickBtnIndex()); }
};

// On the new device: the player's code and the password.
class UIMoveAccountInputWindow : public UICommon::UIWindowBase {
    COMPONENT(UIMoveAccountInputWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, None = -1, Cancel, MoveAccount, Close, Num)
    BtnKind GetClickBtnKind() { return static_cast<BtnKind>(GetClickBtnIndex()); }
    void ResetInputField();
    std::string GetPlayerCode() const { return m_InputField_Id ? m_InputField_Id->Text : std::string(); }
    std::string GetPass() const { return m_InputField_Pass ? m_InputField_Pass->Text : std::string(); }
    void OnCreate() override;
    engine::Ref<engine::InputField> m_InputField_Id, m_InputField_Pass;
};

// On the old device: the password to be registered.
class UIMoveAccountPassInputWindow : public UICommon::UIWindowBase {
    COMPONENT(UIMoveAccountPassInputWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, None = -1, Return, Ok, Close, Num)
    BtnKind GetClickBtnKind() { return static_cast<BtnKind>(GetClickBtnIndex()); }
    void ResetInputField();
    std::string GetPass() const { return m_InputField ? m_InputField->Text : std::string(); }
    void OnCreate() override;
    engine::Ref<engine::InputField> m_InputField;
};

// What the player has to note down.
class UIMoveAccountRegistryDoneWindow : public UICommon::UIWindowBase {
    COMPONENT(UIMoveAccountRegistryDoneWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, None = -1, Close, Ok, Num)
    BtnKind GetClickBtnKind() { return static_cast<BtnKind>(GetClickBtnIndex()); }
    void SetDispData(const std::string& userId, const std::string& pass);
    engine::Ref<engine::Label> m_UserId, m_Pass;
};

}  // namespace OutGame
