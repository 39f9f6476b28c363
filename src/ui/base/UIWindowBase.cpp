#include "ui/base/UIWindowBase.h"

#include "engine/Widgets.h"
#include "system/SystemScreen.h"

namespace UICommon {

DESCRIBE(UIWindowBase) {
    FIELD(ref_BtnList).Each<UIWindowBtn>();
    FIELD(m_IsStartingPlay);
}
DESCRIBE(UIWindowBtn) {
    FIELD(ref_WindowBase).Above();
    FIELD(ref_BtnText);
    METHOD(OnClick).On("OnClick");
}

void UIWindowBase::OnCreate() {
    Base::OnCreate();
    if (m_AnimCtrl) m_ScrollRect = Owner().GetAllBelow<engine::ScrollView>();
    m_SelectBtn = -1;
    for (size_t i = 0; i < ref_BtnList.size(); ++i)
        if (ref_BtnList[i])
            for (auto& button : ref_BtnList[i]->GetEach<UIWindowBtn>())
                if (button->ref_WindowBase == this) button->SetIndex(static_cast<int>(i));
    Show(ref_TouchOutsideArea, false);
}

void UIWindowBase::OnEnable() {
    if (m_IsStartingPlay) InWindow();
}

// What opens a window doesn't answer it, and what closes it is over for all others.
void UIWindowBase::InWindow(const std::string& anim) {
    m_ScrollLock = !m_ScrollRect.empty();
    for (auto& view : m_ScrollRect) {
        if (view && view->Vertical) view->NormalizedPosition({0, 1});
        else if (view && view->Horizontal) view->NormalizedPosition({0, 0});
    }
    EnableScroll(false);
    Base::InWindow(anim);
    m_SelectBtn = -1;
    SystemScreen::UseBackKey();
}
void UIWindowBase::OutWindow() {
    UIWindowBase::GetClickBtnIndex();  // its owner may still ask
    SystemScreen::UseBackKey();
    Base::OutWindow();
}
void UIWindowBase::OnDisable() {
    m_SelectBtn = -1;
    SystemScreen::UseBackKey();
}
void UIWindowBase::EnableScroll(bool isOn) {
    for (auto& view : m_ScrollRect) {
        if (!view) continue;
        view->SetEnabled(isOn);
        if (view->VerticalScrollbar) view->VerticalScrollbar->Owner().SetActive(isOn);
        if (view->HorizontalScrollbar) view->HorizontalScrollbar->Owner().SetActive(isOn);
    }
}

void UIWindowBase::OnFrame() {
    if (m_State == WINDOW_BASE_STATE::LOOP && m_ScrollLock && IsEnd()) {
        EnableScroll(true);
        m_ScrollLock = false;
    }
    Base::OnFrame();
}

int UIWindowBase::GetClickBtnIndex() {
    if (SystemScreen::I()->IsBackKeyWithoutTutorial()) {
        bool isFirstHidden = ref_BtnList.size() > 1 && ref_BtnList[0] && !ref_BtnList[0]->ActiveSelf();
        m_SelectBtn = isFirstHidden ? 1 : 0;
    }
    return m_SelectBtn;
}

bool UIWindowBase::IsClick() const { return SystemScreen::I()->IsBackKeyWithoutTutorial() || m_SelectBtn >= 0; }

void UIWindowBase::SetBtnActive(int index, bool flag) {
    if (index >= 0 && static_cast<size_t>(index) < ref_BtnList.size() && ref_BtnList[static_cast<size_t>(index)])
        ref_BtnList[static_cast<size_t>(index)]->SetActive(flag);
}

void UIWindowBtn::OnClick() {
    if (ref_WindowBase) ref_WindowBase->SetSelectBtn(m_Index);
}
void UIWindowBtn::SetBtnText(const std::string& text) { Write(ref_BtnText, text); }
void UIWindowBtn::SetInteractable(bool is_active) {
    if (auto button = Get<engine::Button>()) button->Interactable = is_active;
}

}  // namespace UICommon
