#include "ui/base/UIWindowBase.h"

#include "engine/Widgets.h"
#include "system/SystemScreen.h"

using engine::Animator;
using engine::Vector2;

DESCRIBE(UIBase) {}

// ---- Animation -------------------------------------------------------------------------------

UIAnimatorCtrl::UIAnimatorCtrl(const engine::Ref<Animator>& machine, int layerIndex) : m_Animator(machine), m_LayerIndex(layerIndex) {
    if (!m_Animator) {
        Log::Warning("UIAnimatorCtrl: the animator is null");
        return;
    }
    if (!m_Animator->IsActiveAndEnabled()) return;
    m_CurrentAnimInfo = m_Animator->CurrentState(m_LayerIndex);
    m_DefaultHash = m_CurrentAnimInfo.hash;
    Stop();
}

void UIAnimatorCtrl::UpdateAnimatorStateInfo() {
    if (!m_Animator || !m_Animator->IsActiveAndEnabled()) return;
    m_CurrentAnimInfo = m_Animator->CurrentState(m_LayerIndex);
    bool isOldRun = m_SameAnimFlag && m_CurrentAnimInfo.normalizedTime > 1;
    m_CurrentAnimInfoFlag |= m_CurrentAnimInfo.IsName(m_PlayingAnimName) && !isOldRun;
}

void UIAnimatorCtrl::Play(std::string_view stateName, float animSpeed, float normalizedTime) {
    if (!m_Animator || !m_Animator->IsActiveAndEnabled()) return;
    UpdateAnimatorStateInfo();
    m_Animator->Play(stateName, m_LayerIndex, normalizedTime);
    m_Animator->Speed = animSpeed;
    m_CurrentAnimInfoFlag = false;
    m_SameAnimFlag = stateName == m_PlayingAnimName;
    m_PlayingAnimName = stateName;
    m_IsPlay = true;
}

void UIAnimatorCtrl::Stop() {
    if (m_Animator) m_Animator->Play(m_DefaultHash, m_LayerIndex, 0);
    StopLayer();
}
void UIAnimatorCtrl::StopLayer() {
    if (m_Animator) m_Animator->Speed = 0;
    m_IsPlay = false;
}
void UIAnimatorCtrl::Pause(bool is_pause) {
    if (!m_Animator) return;
    if (is_pause) m_BufNrmlTime = m_CurrentAnimInfo.normalizedTime;
    else m_Animator->Play(m_PlayingAnimName, m_LayerIndex, m_BufNrmlTime);
    m_Animator->Speed = is_pause ? 0 : 1;
    m_IsPlay = false;
}

bool UIAnimatorCtrl::IsEnd() {
    if (!m_Animator || !m_IsPlay) return true;
    UpdateAnimatorStateInfo();
    return m_CurrentAnimInfoFlag && m_CurrentAnimInfo.normalizedTime >= 1;
}
bool UIAnimatorCtrl::IsLoop() { return !m_Animator || !m_IsPlay || (IsEnd() && m_CurrentAnimInfo.loop); }
void UIAnimatorCtrl::SetAnimEnable(bool enable) {
    if (m_Animator) m_Animator->SetEnabled(enable);
}

namespace UICommon {

// ---- Windows ---------------------------------------------------------------------------------

DESCRIBE(UIWindowBase) {
    d.Needs<Animator>();
    FIELD(ref_BtnList).Each<UIWindowBtn>();
    FIELD(ref_TouchOutsideArea).Everywhere();
    FIELD(m_IsStartingPlay);
}
DESCRIBE(UIWindowBtn) {
    FIELD(ref_WindowBase).Above();
    FIELD(ref_BtnText);
    METHOD(OnClick).On("OnClick");
}

void UIWindowBase::OnCreate() {
    if (auto machine = Get<Animator>()) {
        m_AnimCtrl = std::make_unique<UIAnimatorCtrl>(machine, 0);
        m_ScrollRect = Owner().GetAllBelow<engine::ScrollView>();
    }
    m_SelectBtn = -1;
    for (size_t i = 0; i < ref_BtnList.size(); ++i)
        if (ref_BtnList[i])
            for (auto& button : ref_BtnList[i]->GetEach<UIWindowBtn>())
                if (button->ref_WindowBase == this) button->SetIndex(static_cast<int>(i));
    m_State = WINDOW_BASE_STATE::IN;
    if (ref_TouchOutsideArea) ref_TouchOutsideArea->SetActive(false);
}

void UIWindowBase::OnEnable() {
    if (m_IsStartingPlay) InWindow();
}

void UIWindowBase::InWindow(const std::string& anim) {
    m_ScrollLock = !m_ScrollRect.empty();
    for (auto& view : m_ScrollRect) {
        if (!view) continue;
        if (view->Vertical) view->NormalizedPosition({0, 1});
        else if (view->Horizontal) view->NormalizedPosition({0, 0});
        view->SetEnabled(false);
        if (view->VerticalScrollbar) view->VerticalScrollbar->Owner().SetActive(false);
        if (view->HorizontalScrollbar) view->HorizontalScrollbar->Owner().SetActive(false);
    }
    if (m_AnimCtrl) m_AnimCtrl->Play(anim);
    if (ref_TouchOutsideArea) ref_TouchOutsideArea->SetActive(true);
    m_SelectBtn = -1;
    m_State = WINDOW_BASE_STATE::IN;
}

void UIWindowBase::OutWindow() {
    if (m_State == WINDOW_BASE_STATE::OUT) return;
    if (m_AnimCtrl) m_AnimCtrl->Play(ANIMATION_NODE_NAME_OUT);
    m_State = WINDOW_BASE_STATE::OUT;
}

bool UIWindowBase::IsEnd() { return !m_AnimCtrl || m_AnimCtrl->IsEnd(); }
void UIWindowBase::Stop() {
    if (m_AnimCtrl) m_AnimCtrl->Stop();
}

void UIWindowBase::OnFrame() {
    if (m_State == WINDOW_BASE_STATE::IN) {
        m_State = WINDOW_BASE_STATE::LOOP;
    } else if (m_State == WINDOW_BASE_STATE::LOOP && m_ScrollLock && IsEnd()) {
        for (auto& view : m_ScrollRect) {
            if (!view) continue;
            view->SetEnabled(true);
            if (view->VerticalScrollbar) view->VerticalScrollbar->Owner().SetActive(true);
            if (view->HorizontalScrollbar) view->HorizontalScrollbar->Owner().SetActive(true);
        }
        m_ScrollLock = false;
    } else if (m_State == WINDOW_BASE_STATE::OUT && IsEnd()) {
        m_State = WINDOW_BASE_STATE::WAIT;
        if (ref_TouchOutsideArea) ref_TouchOutsideArea->SetActive(false);
    }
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
void UIWindowBtn::SetBtnText(const std::string& text) {
    if (ref_BtnText) ref_BtnText->Text = text;
}
void UIWindowBtn::SetInteractable(bool is_active) {
    if (auto button = Get<engine::Button>()) button->Interactable = is_active;
}

}  // namespace UICommon
