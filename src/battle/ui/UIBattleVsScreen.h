// What a battle is about, shown while its stage loads: a card with the quest's title, its conditions and the enemies. The
// card's animation goes round until the battle lets it leave.
#pragma once
#include "core/TState.h"
#include "engine/Graphics.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/base/UIBase.h"

namespace UIBattle {

class UIBattleVsScreen : public UIBase {
    COMPONENT(UIBattleVsScreen, UIBase)
    MEMBER_ENUM(UIState, None = 0, FadeIn, ScreenIn, ScreenLoopA, ScreenLoopB, ScreenOut, FadeOut, FadeOutWait)
    using SceneRef = engine::Ref<engine::SceneObject>;
    using Texts = List<engine::Ref<engine::Label>>;

    // "[LF]" in the subtitle begins another line; five enemies have a place.
    void InScreen(const std::string& categoryName, const std::string& subTitle, const std::string& winCondition,
                  const std::string& loseCondition, const std::string& enemyTeamName, const std::vector<std::string>& enemyKaijuName);
    void SetLoadEnd();
    void OutScreen();
    bool IsEndFadeIn();
    bool IsLoop();
    bool IsLoopEnd() const { return m_IsLoopEnd; }  // the card has been seen once
    bool IsFadeOut() const { return !m_Fade || m_UIState.Is(UIState::FadeOutWait); }
    bool IsEnd() override { return !m_Fade || (m_UIState.Is(UIState::FadeOutWait) && m_Fade->IsEnd()); }
    void Stop() override;
    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::Animator> m_MainObj, m_FadeObj;
    SceneRef m_BGObj, m_LoadingObj, m_LoadEndObj, m_BackKeyObj;
    Texts m_Title2L, m_Title3L, m_WinCondition, m_LoseCondition, m_EnemyKaijuName;
    engine::Ref<engine::Label> m_EnemyTeamName;

private:
    void ShowCard(bool isShown);
    void UpdateBackKey();
    bool IsInLoop() const { return m_UIState.Is(UIState::ScreenLoopA) || m_UIState.Is(UIState::ScreenLoopB); }
    std::optional<UIAnimatorCtrl> m_Main, m_Fade;
    TState<UIState> m_UIState;
    UIState m_LoopStateAtScreenOut = UIState::None;
    bool m_IsLoopEnd = false;
    float m_BackKeyDispWait = 0;
};

}  // namespace UIBattle
