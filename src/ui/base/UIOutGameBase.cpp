/*
 * Carries button presses to the part that owns the buttons, and tells a click from a hold. A
 * button passes its index to its owner: a click is stored at once, while a hold waits in m_HoldBtn
 * until the owner's OnLateFrame moves it to m_ClickBtn, where it can be read during the next
 * frame. That same step clears a click that was not replaced. ButtonEx supplies the hold by timing
 * the finger and suppresses the click that would follow.
 */
#include "ui/base/UIOutGameBase.h"

#include "engine/Clock.h"
#include "system/SystemScreen.h"

using engine::Button;
using engine::PointerEvent;
using engine::Ref;
using engine::SceneObject;

namespace UICommon {

DESCRIBE(UIOutGameBase) {
    FIELD(ref_BtnList).Each<UIOutGameBtn>();
    FIELD(ref_TouchOutsideArea).None();
}
DESCRIBE(UIOutGameBtnBase) {
    d.Needs<ButtonEx>();
    FIELD(ref_UIOutGameBase).Above();
    FIELD(ref_Text);
    METHOD(OnClick).On("OnClick");
    METHOD(OnHold).On("m_OnLongPress");
}
DESCRIBE(UIOutGameBtn) { FIELD(ref_BadgeAttach); }

// ---- Parts -----------------------------------------------------------------------------------

void UIOutGameBase::OnCreate() {
    Base::OnCreate();
    m_ClickBtn = -1;
}
void UIOutGameBase::InWindow(const std::string& clip_name) {
    Base::InWindow(clip_name);
    m_ClickBtn = -1;
}
void UIOutGameBase::OnDisable() {
    if (m_ClickBtn >= 0) SystemScreen::UseBackKey();
    m_ClickBtn = m_HoldBtn = -1;
}

Ref<SceneObject> UIOutGameBase::GetBtnObj(int btn_idx) {
    return btn_idx >= 0 && static_cast<size_t>(btn_idx) < ref_BtnList.size() ? ref_BtnList[static_cast<size_t>(btn_idx)] : nullptr;
}

void UIOutGameBase::SetupButton() {
    // Missing entries keep their number: in a list of a button, a gap and a button, the second
    // button gets index 2.
    for (size_t i = 0; i < ref_BtnList.size(); ++i)
        if (ref_BtnList[i])
            if (auto button = ref_BtnList[i]->Get<UIOutGameBtnBase>()) button->SetIndex(static_cast<int>(i));
}

void UIOutGameBase::SetButton(int index, const Ref<SceneObject>& obj) {
    auto button = obj ? obj->Get<UIOutGameBtn>() : Ref<UIOutGameBtn>();
    if (!button) return;
    // An index outside the list is replaced by the new last position: with three entries, both 7
    // and -1 become 3. The button reports that number, not the one asked for.
    if (index >= 0 && static_cast<size_t>(index) < ref_BtnList.size()) {
        ref_BtnList[static_cast<size_t>(index)] = obj;
    } else {
        index = static_cast<int>(ref_BtnList.size());
        ref_BtnList.push_back(obj);
    }
    button->SetIndex(index);
    // Without this the button would go on reporting to the owner it had before.
    button->SetRefTarget(this);
}

// ---- Their buttons ---------------------------------------------------------------------------

bool UIOutGameBtnBase::IsButtonIfNeedSetting() {
    if (!m_Button) m_Button = Get<Button>();
    // Only direct children are searched, and the first button found is kept for later calls.
    for (size_t i = 0; !m_Button && i < Owner().ChildCount(); ++i) m_Button = Owner().Child(i)->Get<Button>();
    return bool(m_Button);
}

void UIOutGameBtnBase::OnCreate() {
    IsButtonIfNeedSetting();
    m_IsInitialize = false;
    m_Status = STATUS::NONE;
}
void UIOutGameBtnBase::OnDisable() {
    m_IsInitialize = false;
    m_Status = STATUS::NONE;
}
void UIOutGameBtnBase::OnLateFrame() {
    // A click sets the flag itself, so its status lasts until this point. A hold does not, and
    // survives any number of frames until InitTrigger is called or the button is disabled.
    if (std::exchange(m_IsInitialize, false)) m_Status = STATUS::NONE;
}

void UIOutGameBtnBase::OnClick() {
    // Without an owner the status stays unchanged too.
    if (!ref_UIOutGameBase) return;
    m_Status = STATUS::CLICK;
    ref_UIOutGameBase->SetClickBtn(m_Index);
    m_IsInitialize = true;
}
void UIOutGameBtnBase::OnHold() {
    if (!ref_UIOutGameBase) return;
    m_Status = STATUS::HOLD;
    ref_UIOutGameBase->SetHoldBtn(m_Index);
}

void UIOutGameBtnBase::SetRefTarget(const Ref<UIOutGameBase>& target) {
    if (target) ref_UIOutGameBase = target;
}
void UIOutGameBtnBase::SetEnable(bool flag) {
    if (IsButtonIfNeedSetting()) m_Button->Interactable = flag;
}
void UIOutGameBtnBase::SetEnableInput(bool flag) {
    if (IsButtonIfNeedSetting()) m_Button->SetEnabled(flag);
}
void UIOutGameBtnBase::SetText(const std::string& text) { Write(ref_Text, text); }

void UIOutGameBtn::BadgeAttach(const Ref<SceneObject>& badge) {
    // With no place for it, the badge is not taken over: it stays with the caller, and an earlier
    // one is not destroyed.
    if (!ref_BadgeAttach) return;
    if (m_Badge) m_Badge->DestroyNow();
    m_Badge = badge;
    if (!badge) return;
    badge->SetParent(ref_BadgeAttach);
    // Position and scale are relative to the parent, so they are reset after the move.
    badge->Place().SetLocalPosition({});
    badge->Place().SetLocalScale({1, 1, 1});
}
void UIOutGameBtn::OnDestroy() {
    if (m_Badge) m_Badge->DestroyNow();
}

}  // namespace UICommon

// ---- A button that can be held ---------------------------------------------------------------

DESCRIBE(ButtonEx) {
    FIELD(m_OnRepeat);
    FIELD(m_OnLongPress);
    FIELD(m_RepeatPressSeconds);
    FIELD(m_LongPressIntervalSeconds);
}

// Leaves m_IsEnabledOnClick alone, because the click is delivered after the release that calls
// this. Only the next press allows clicks again.
void ButtonEx::Rearm() {
    m_PressingSeconds = 0;
    m_IsEnabledRepeatPress = m_IsEnabledLongPress = true;
    m_IsPressing = false;
}
// A finger that has held it gives no click, even when it was hidden and shown meanwhile: it may mean something else by now.
void ButtonEx::OnEnable() { Rearm(); }
void ButtonEx::OnPointerDown(const PointerEvent& e) {
    Base::OnPointerDown(e);
    m_IsPressing = m_IsEnabledOnClick = true;
}
void ButtonEx::OnPointerUp(const PointerEvent& e) {
    Base::OnPointerUp(e);
    Rearm();
}
void ButtonEx::OnPointerClick(const PointerEvent& e) {
    if (m_IsEnabledOnClick) Base::OnPointerClick(e);
}

// The two share one counter, so that both come after half the set time.
void ButtonEx::OnFrame() {
    if (!m_IsPressing) return;
    if (m_IsEnabledRepeatPress) {
        // HoldSeconds(0.5) sets both limits to 1. Frames of 0.1 s add 0.2 each while both timers
        // run, which reaches 1 after about 0.5 s.
        m_PressingSeconds += engine::Time::DeltaTime();
        if (m_PressingSeconds >= m_RepeatPressSeconds) {
            m_OnRepeat.Invoke();
            m_IsEnabledOnClick = false;
        }
    }
    // Asked again because a handler of m_OnRepeat may have hidden and shown the button, which
    // rearms it.
    if (!m_IsPressing || !m_IsEnabledLongPress) return;
    m_PressingSeconds += engine::Time::DeltaTime();
    if (m_PressingSeconds < m_LongPressIntervalSeconds) return;
    m_OnLongPress.Invoke();
    // The long press stays off until Rearm, so holding on does not fire it twice.
    m_IsEnabledLongPress = m_IsEnabledOnClick = false;
}
