// The dialogs that many screens use. Each names its buttons; GetClickBtn tells in a frame which one was pressed.
#pragma once
#include "engine/Widgets.h"
#include "ui/base/UIWindowBase.h"

namespace UICommon {

class UIResizeScrollContent;
class UITextFraction;

class UISimpleDialog : public UIWindowBase {
    COMPONENT(UISimpleDialog, UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, CLOSE, NUM)
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void SetTitle(const std::string& text);
    void SetMessage(const std::string& text);
    void SetBtnDisp(BTN_KIND btn, bool flag) { SetBtnActive(Idx(btn), flag); }
    void SetInteractable(BTN_KIND btn, bool flag);
    void SetBtnTextChange(BTN_KIND btn, const std::string& text);
    engine::Ref<engine::Label> m_Title, m_Message;

private:
    engine::Ref<UIWindowBtn> Button(BTN_KIND btn) const;
};

class UIDecideDialog : public UIWindowBase {
    COMPONENT(UIDecideDialog, UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, NUM)
    MEMBER_ENUM(TEXT_KIND, TITLE, MESSAGE, BUTTON_LEFT, BUTTON_RIGHT, NUM)
    struct DispData {
        std::string m_Title, m_Message, m_BtnLeft, m_BtnRight;
    };
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void SetDispData(const DispData& data);
    void SetBtnDisp(BTN_KIND btn, bool flag) { SetBtnActive(Idx(btn), flag); }
    List<engine::Ref<engine::Label>> ref_TextList;
};

class UIInputDialog : public UIWindowBase {
    COMPONENT(UIInputDialog, UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, LEGAL, CLOSE, NUM)
    MEMBER_ENUM(TEXT_KIND, TITLE, NUM)
    struct DispData {
        std::string m_Title;
    };
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void SetDispData(const DispData& data);
    void SetBtnDisp(BTN_KIND btn, bool flag) { SetBtnActive(Idx(btn), flag); }
    std::string GetInputText() const { return ref_InputField ? ref_InputField->Text : std::string(); }
    std::string SetInputText(const std::string& text);
    void SetInputLimit(int count) { m_CharacterLimit = count; }  // in UTF-16 units; 0: none
    void SetKeyBoardType();                                      // the number pad
    void OnCreate() override;
    int KeyBoardType = 0;
    List<engine::Ref<engine::Label>> ref_TextList;
    engine::Ref<engine::InputField> ref_InputField;

private:
    char16_t ValidateInput(const std::string& text, int charIndex, char16_t addedChar) const;
    int m_CharacterLimit = 0;
};

// A long text to scroll through.
class UIScrollDialog : public UIWindowBase {
    COMPONENT(UIScrollDialog, UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, NUM)
    MEMBER_ENUM(TEXT_KIND, TITLE, NUM)
    struct DispData {
        std::string m_Title, m_Message;
    };
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void SetDispData(const DispData& data);
    void SetBtnDisp(BTN_KIND btn, bool flag) { SetBtnActive(Idx(btn), flag); }
    List<engine::Ref<engine::Label>> ref_TextList;
    engine::Ref<UIResizeScrollContent> ref_ResizeScroll;
};

// The kaiju box is full.
class UIPossessionFullDialog : public UIWindowBase {
    COMPONENT(UIPossessionFullDialog, UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, TO_LABO, NUM)
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void SetPossessionValue(int count, int max);
    void SetBtnDisp(BTN_KIND btn, bool flag) { SetBtnActive(Idx(btn), flag); }
    engine::Ref<UITextFraction> ref_Possession;
};

class UIQuitGameDialog : public UIWindowBase {
    COMPONENT(UIQuitGameDialog, UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, YES, NO, NUM)  // the back key means YES
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
};

class UICopyrightDialog : public UISimpleDialog {
    COMPONENT(UICopyrightDialog, UISimpleDialog)
    void OnCreate() override;
};

// Names the support contact; a touch on "こちら" opens the support page.
class UILegalDialog : public UISimpleDialog {
    COMPONENT(UILegalDialog, UISimpleDialog)
    static constexpr char ADDRES_KEY[] = "[contact_addres]";
    void OnCreate() override;
    void Legal();
};

}  // namespace UICommon

// The windows of server and system errors.
namespace UIError {

class UIErrorWindow_Base : public UICommon::UIWindowBase {
    COMPONENT(UIErrorWindow_Base, UICommon::UIWindowBase)
    List<engine::Ref<engine::Label>> ref_TextList;

protected:
    void SetTexts(std::initializer_list<std::string> texts, const std::string& dbgText);  // the last one only shows in debug mode
};

class UIErrorWindow_OneDecision : public UIErrorWindow_Base {
    COMPONENT(UIErrorWindow_OneDecision, UIErrorWindow_Base)
    MEMBER_ENUM(BTN_KIND, NONE = -1, YES, NUM)
    MEMBER_ENUM(TEXT_KIND, TITLE, MESSAGE, BUTTON, DBG_TEXT, NUM)
    struct WindowDispData {
        std::string m_Title, m_Message, m_Btn, m_DbgText;
    };
    using UIWindowBase::InWindow;
    void InWindow(const WindowDispData& data);
    void SetDispData(const WindowDispData& data) { SetTexts({data.m_Title, data.m_Message, data.m_Btn}, data.m_DbgText); }
};

class UIErrorWindow_TwoDecision : public UIErrorWindow_Base {
    COMPONENT(UIErrorWindow_TwoDecision, UIErrorWindow_Base)
    MEMBER_ENUM(BTN_KIND, NONE = -1, LEFT, RIGHT, NUM)
    MEMBER_ENUM(TEXT_KIND, TITLE, MESSAGE, BUTTON_LEFT, BUTTON_RIGHT, DBG_TEXT, NUM)
    struct WindowDispData {
        std::string m_Title, m_Message, m_BtnLeft, m_BtnRight, m_DbgText;
    };
    using UIWindowBase::InWindow;
    void InWindow(const WindowDispData& data);
    void SetDispData(const WindowDispData& data) {
        SetTexts({data.m_Title, data.m_Message, data.m_BtnLeft, data.m_BtnRight}, data.m_DbgText);
    }
};

}  // namespace UIError
