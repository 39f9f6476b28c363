#include "ui/search/UISearchBtn.h"

namespace UICommon {

DESCRIBE(UISearchBtn) {
    FIELD(m_Button).On(".");
    FIELD(m_BtnText);
    FIELD(m_BtnTypeObj).Entries<BtnType>();
}

void UISearchBtn::Init(const std::string& btnText) {
    SwitchBtn(BtnType::Off);
    if (m_BtnText) m_BtnText->Text = btnText;
}
void UISearchBtn::SwitchBtn(BtnType btnType) {
    for (size_t i = 0; i < m_BtnTypeObj.size(); ++i)
        if (m_BtnTypeObj[i]) m_BtnTypeObj[i]->SetActive(i == static_cast<size_t>(Idx(btnType)));
}
void UISearchBtn::SetBttonAction(std::function<void()> action) {
    if (m_Button) m_Button->OnClick.Add(std::move(action));
}
void UISearchBtn::ResetButtonAction() {
    if (m_Button) m_Button->OnClick.RemoveAll();
}

}  // namespace UICommon
