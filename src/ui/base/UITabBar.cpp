#include "ui/base/UITabBar.h"

#include "engine/AltText.h"

namespace UICommon {

DESCRIBE(UITabBtn) {}
DESCRIBE(UITabRow) {}

void UITabBtn::TellOn(bool isOn) { engine::AltText::SetState(Owner(), isOn ? "on" : ""); }

engine::Ref<UITabBtn> UITabRow::TabBtn(int index) {
    auto button = GetBtnObj(index);
    return button ? button->Get<UITabBtn>() : engine::Ref<UITabBtn>();
}
void UITabRow::Refresh() {
    for (int i = 0; i < static_cast<int>(ref_BtnList.size()); ++i)
        if (auto tab = TabBtn(i)) tab->SetOn(i == m_Tab);
}

void UITabRow::SetTabName(const std::string& name, int index) {
    if (auto tab = TabBtn(index)) tab->SetText(name);
}
void UITabRow::SetTab(int index) {
    if (!TabBtn(index)) return;
    m_Tab = index;
    m_IsUpdate = true;
    Refresh();
}

void UITabRow::SetClickBtn(int index) {
    Base::SetClickBtn(index);
    if (TabBtn(index)) SetTab(TabLock() ? m_Tab : index);
}

void UITabRow::OnCreate() {
    Base::OnCreate();
    SetupButton();
    Refresh();
}
void UITabRow::OnEnable() {
    Base::OnEnable();
    TabLock(false);
    Refresh();
}
void UITabRow::OnFrame() {
    Base::OnFrame();
    if (m_IsUpdate) Refresh();  // a tapped button has lit itself, also when the row is locked
}
void UITabRow::OnLateFrame() {
    Base::OnLateFrame();
    m_IsUpdate = false;
}

}  // namespace UICommon
