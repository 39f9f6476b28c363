#include "ui/widgets/UISwitchObjButton.h"

namespace UICommon {

DESCRIBE(UISwitchObjButton) {
    FIELD(ref_BtnObj).Entries<STATE>();
    FIELD(ref_IsSelf);
    METHOD(OnPress);
    METHOD(OnPointerExit);
}

void UISwitchObjButton::SetButtonState(STATE state) {
    for (size_t i = 0; i < ref_BtnObj.size(); ++i) Show(ref_BtnObj[i], i == static_cast<size_t>(Idx(state)));
    m_State = state;
    TellOn(IsOn());
}
void UISwitchObjButton::OnClick() {
    Base::OnClick();
    OnPress();
}
void UISwitchObjButton::OnPress() { SetButtonState(ref_IsSelf && m_State != STATE::OFF ? STATE::OFF : STATE::ON); }

void UISwitchObjButton::SetEnable(bool enable) {
    if (enable) SetButtonState(STATE::OFF);
    if (auto trigger = Get<engine::EventTrigger>()) trigger->SetEnabled(enable);
    else SetEnableInput(enable);
}

}  // namespace UICommon
