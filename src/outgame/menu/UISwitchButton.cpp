#include "outgame/menu/UISwitchButton.h"

#include "core/ByName.h"

namespace OutGame {

DESCRIBE(UISwitchButtonBase) {
    METHOD(OnToggle);
    METHOD(OnPress);
    METHOD(OnPointerExit);
}

void UISwitchButtonBase::OnCreate() { SetupOnce(); }
void UISwitchButtonBase::SetupOnce() {
    if (!std::exchange(m_1stAwake, false)) return;
    Base::OnCreate();
    Setup();
}
void UISwitchButtonBase::SetButtonState(STATE state) {
    m_State = state;
    SetupOnce();
    ShowState();
    TellOn(state == STATE::ON);
}
void UISwitchButtonBase::SetEnable(bool flag) {
    SetButtonState(flag ? STATE::OFF : STATE::ENABLE);
    if (auto trigger = Get<engine::EventTrigger>()) trigger->SetEnabled(flag);
    SetEnableInput(flag);
}
void UISwitchButtonBase::OnClick() {
    Base::OnClick();
    SetButtonState(STATE::ON);
}
void UISwitchButtonBase::OnToggle() {
    bool wasOn = m_State == STATE::ON;
    Base::OnClick();
    SetButtonState(wasOn ? STATE::OFF : STATE::ON);
}

DESCRIBE(UISwitchButton) { d.Needs<engine::Animator>(); }

void UISwitchButton::Setup() {
    if (auto machine = Get<engine::Animator>()) m_AnimCtrl = std::make_unique<UIAnimatorCtrl>(machine, 0);
}
void UISwitchButton::ShowState() {
    static constexpr ByName<STATE, const char*> m_AnimationClipName = {{STATE::OFF, "off"}, {STATE::ON, "on"}, {STATE::ENABLE, "disable"}};
    if (m_AnimCtrl && m_State != STATE::NONE) m_AnimCtrl->Play(m_AnimationClipName[m_State]);
}

DESCRIBE(UISwitchSprButton) {
    FIELD(m_TexturePath);
    FIELD(m_SpriteKeyNames);
    FIELD(ref_BtnImage);
}

void UISwitchSprButton::Setup() {
    if (!ref_BtnImage || m_TexturePath.empty()) return;
    for (auto& key : m_SpriteKeyNames) m_SprCtrl.AllLoadSprite(m_TexturePath, key);
    m_SprCtrl.AddDictionary(STATE::OFF, "_off", false);
    m_SprCtrl.AddDictionary(STATE::ON, "_on", false);
    m_SprCtrl.AddDictionary(STATE::ENABLE, "_off", false);
}
void UISwitchSprButton::ShowState() {
    if (ref_BtnImage) ref_BtnImage->Sprite = m_SprCtrl.GetSprite(m_State);
}

DESCRIBE(UISwitchSprButtonCtrl) { FIELD(ref_BtnList).Count(3).Only<UISwitchSprButton>(); }

void UISwitchSprButtonCtrl::Init(const List<std::string>& names) {
    if (!names.IsNone()) {
        m_ref_SwitchBtnList.clear();
        for (size_t i = 0; i < ref_BtnList.size(); ++i) {
            auto button = ref_BtnList[i] ? ref_BtnList[i]->Get<UISwitchSprButton>() : engine::Ref<UISwitchSprButton>();
            if (!button) continue;
            if (i < names.size()) button->SetText(names[i]);
            button->SetDisp(i < names.size());
            m_ref_SwitchBtnList.push_back(button);
        }
    }
    UpdateButtonState(0);
    m_IsInit = true;
    m_CrntIndex = -1;
    SetupButton();
}
void UISwitchSprButtonCtrl::LocalUpdate() {
    if (!m_IsInit || !IsClick()) return;
    m_CrntIndex = GetClickBtnIndex();
    UpdateButtonState(m_CrntIndex);
}
void UISwitchSprButtonCtrl::UpdateButtonState(int crnt_index) {
    for (size_t i = 0; i < m_ref_SwitchBtnList.size(); ++i)
        m_ref_SwitchBtnList[i]->SetButtonState(static_cast<int>(i) == crnt_index ? UISwitchButtonBase::STATE::ON
                                                                                 : UISwitchButtonBase::STATE::OFF);
}
void UISwitchSprButtonCtrl::OnLateFrame() {
    Base::OnLateFrame();
    m_CrntIndex = -1;
}

}  // namespace OutGame
