// What covers the screen while something loads: a fade to black, then progress and a tip, then another fade.
#pragma once
#include "core/TState.h"
#include "engine/Graphics.h"
#include "masterdata/DBTextList.h"
#include "ui/widgets/UIGauge.h"

namespace UICommon {

class UILoading : public engine::Component {
    COMPONENT(UILoading, engine::Component)
    MEMBER_ENUM(STATE, SCREEN_OUT, FADE_IN, LOOP, FADE_OUT, SCREEN_IN, FINISHED)
    static constexpr float FADE_TIME = 0.3f;

    void StartDisp(bool isVisibleBG, bool isFadeIn);
    void FadeOut() { m_State.Set(STATE::FADE_OUT); }
    bool IsEndFadeIn() const { return m_State.GetState() >= STATE::LOOP; }
    bool IsFadeOut() const { return m_State.GetState() <= STATE::FADE_IN; }
    bool IsEndFadeOut() const { return m_State.GetState() >= STATE::SCREEN_IN; }
    bool IsEnd() const { return m_State.Is(STATE::FINISHED); }
    void SetLoadEnd() {}
    void SetVisibleBG(bool flag);
    void SetPartsVisible(bool flag);
    void SetFadeVisible(bool flag);
    void OnCancelButton() { m_IsCancel = true; }
    bool IsCancel() const { return m_IsCancel; }  // since the last ClearInput
    void ClearInput() { m_IsCancel = false; }

    // Progress as a count of items, or as the rate that a scene change reports every frame.
    void InitProgress(int count);
    void IncProgress();
    void SetProgress(float totalRate, int fnishedNum, int totalNum);

    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::SceneObject> m_PartsRoot, m_BG, m_CancelButton;
    engine::Ref<engine::Image> m_Fade;
    engine::Ref<engine::Label> m_ProgressText, m_TipsText, m_LoadingText;
    engine::Ref<UIGauge> m_Gauge;
    DB::DBTextList m_TipsList;

private:
    bool Fade(float from, float to);  // true once it is over
    void State_ScreenOut();
    void State_FadeIn();
    void State_FadeOut();
    void State_ScreenIn();
    void ChangeTips();
    void ShowCount();
    TState<STATE> m_State;
    bool m_IsCancel = false;
    int m_Count = 0, m_TotalCount = 0;
};

}  // namespace UICommon
