#include "ui/dialogs/UILoading.h"

#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Random.h"
#include "ui/base/Show.h"

namespace UICommon {

DESCRIBE(UILoading) {
    FIELD(m_BG).Everywhere();
    FIELD(m_PartsRoot);
    FIELD(m_LoadingText).Inside("m_PartsRoot").Text("NOW LOADING");
    FIELD(m_ProgressText).Inside("m_PartsRoot");
    FIELD(m_TipsText).Inside("m_PartsRoot");
    FIELD(m_Gauge).Inside("m_PartsRoot");
    FIELD(m_CancelButton).Hidden();
    FIELD(m_Fade);
    FIELD(m_TipsList);
    METHOD(OnCancelButton).Button("m_CancelButton");
}

void UILoading::OnCreate() {
    m_State.Add(STATE::SCREEN_OUT, [this] { State_ScreenOut(); });
    m_State.Add(STATE::FADE_IN, [this] { State_FadeIn(); });
    m_State.Add(STATE::FADE_OUT, [this] { State_FadeOut(); });
    m_State.Add(STATE::SCREEN_IN, [this] { State_ScreenIn(); });
    m_State.Set(STATE::SCREEN_OUT);
    SetPartsVisible(false);
    if (m_Gauge) m_Gauge->Init(0, 100);
    ChangeTips();
}

void UILoading::StartDisp(bool isVisibleBG, bool isFadeIn) {
    SetVisibleBG(isVisibleBG);
    ClearInput();
    m_State.Set(isFadeIn ? STATE::SCREEN_OUT : STATE::LOOP);
    if (isFadeIn) return;
    SetPartsVisible(true);
    SetFadeVisible(false);
}

void UILoading::SetVisibleBG(bool flag) { Show(m_BG, flag); }
void UILoading::SetPartsVisible(bool flag) { Show(m_PartsRoot, flag); }
void UILoading::SetFadeVisible(bool flag) { Show(m_Fade, flag); }

void UILoading::OnFrame() {
    auto touches = engine::Input::Touches();
    if (!touches.empty() && touches[0].Phase == engine::TouchPhase::Ended) ChangeTips();
    m_State.Update(engine::Time::DeltaTime());
}

// ---- Fades

bool UILoading::Fade(float from, float to) {
    float progress = std::min(1.0f, m_State.StepTime() / FADE_TIME);
    if (m_Fade) m_Fade->Color = {0, 0, 0, from + (to - from) * progress};
    return progress >= 1;
}
void UILoading::State_ScreenOut() {
    if (!Fade(0, 1)) return;
    SetPartsVisible(true);
    m_State.Set(STATE::FADE_IN);
}
void UILoading::State_FadeIn() {
    if (!Fade(1, 0)) return;
    SetFadeVisible(false);
    m_State.Set(STATE::LOOP);
}
void UILoading::State_FadeOut() {
    if (m_State.Is1stUpdate()) SetFadeVisible(true);
    if (!Fade(0, 1)) return;
    SetPartsVisible(false);
    m_State.Set(STATE::SCREEN_IN);
}
void UILoading::State_ScreenIn() {
    if (!Fade(1, 0)) return;
    SetFadeVisible(false);
    m_State.Set(STATE::FINISHED);
}

// ---- Tips and progress

void UILoading::ChangeTips() {
    if (!m_TipsText) return;
    int count = static_cast<int>(m_TipsList.DataList().size());
    m_TipsText->Text = count == 0 ? "TIPS" : m_TipsList.GetCurrentLanguageText(engine::Random::Range(0, count)).Value();
}

void UILoading::ShowCount() { Write(m_ProgressText, Str(m_Count, " / ", m_TotalCount)); }
void UILoading::InitProgress(int count) {
    m_TotalCount = std::max(1, count);
    m_Count = 0;
    ClearInput();
    ShowCount();
    if (m_Gauge) m_Gauge->Init(0, static_cast<float>(m_TotalCount));
    Show(m_CancelButton, true);
}
void UILoading::IncProgress() {
    ++m_Count;
    ShowCount();
    if (m_Gauge) m_Gauge->SetValue(static_cast<float>(m_Count), 1);
}
void UILoading::SetProgress(float totalRate, int fnishedNum, int totalNum) {
    if (m_Gauge) m_Gauge->SetValue(totalRate * 100, totalRate * 100 < 100 ? 1 : 0.1f);
    Write(m_ProgressText, Str(fnishedNum, " / ", totalNum));
}

}  // namespace UICommon
