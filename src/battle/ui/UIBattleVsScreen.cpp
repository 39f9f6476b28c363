#include "battle/ui/UIBattleVsScreen.h"

#include "engine/Clock.h"
#include "engine/TextUtil.h"
#include "system/SystemScreen.h"
#include "ui/base/Show.h"

namespace UIBattle {

static constexpr size_t EnemyMax = 5;
static constexpr float BackKeyDispTime = 3;

DESCRIBE(UIBattleVsScreen) {
    FIELD(m_BGObj).Everywhere();
    FIELD(m_MainObj);
    FIELD(m_Title2L).Count(2).Inside("m_MainObj");
    FIELD(m_Title3L).Count(3).Inside("m_MainObj");
    FIELD(m_WinCondition).Count(3).Inside("m_MainObj");
    FIELD(m_LoseCondition).Count(3).Inside("m_MainObj");
    FIELD(m_EnemyTeamName).Inside("m_MainObj");
    FIELD(m_EnemyKaijuName).Count(EnemyMax).Inside("m_MainObj");
    FIELD(m_LoadingObj).Each<engine::Label>().Text("NOW LOADING");
    FIELD(m_LoadEndObj).Each<engine::Label>().Text("LOADED");
    FIELD(m_BackKeyObj).Each<engine::Label>().Text("読み込み中は戻れません。").Hidden();
    FIELD(m_FadeObj);
}

// ---- What it says --------------------------------------------------------------------------------------

// A line for each text; those without one are emptied.
static void SetLines(UIBattleVsScreen::Texts& texts, const std::string& lines) {
    auto parts = engine::Split(lines, '\n');
    for (size_t i = 0; i < texts.size(); ++i) Write(texts[i], i < parts.size() ? parts[i] : "");
}
static void ShowTexts(const UIBattleVsScreen::Texts& texts, bool isShown) {
    for (auto& text : texts)
        if (text) text->Owner().SetActive(isShown);
}

void UIBattleVsScreen::InScreen(const std::string& categoryName, const std::string& subTitle, const std::string& winCondition,
                                const std::string& loseCondition, const std::string& enemyTeamName,
                                const std::vector<std::string>& enemyKaijuName) {
    if (enemyKaijuName.size() > EnemyMax) Log::Error("kaiju name > ", EnemyMax);
    bool hasLines = subTitle.find("[LF]") != std::string::npos;
    SetLines(hasLines ? m_Title3L : m_Title2L, categoryName + "\n" + engine::ReplaceAll(subTitle, "[LF]", "\n"));
    ShowTexts(m_Title2L, !hasLines);
    ShowTexts(m_Title3L, hasLines);
    SetLines(m_WinCondition, winCondition);
    SetLines(m_LoseCondition, loseCondition);
    Write(m_EnemyTeamName, enemyTeamName);
    for (size_t i = 0; i < m_EnemyKaijuName.size(); ++i) Write(m_EnemyKaijuName[i], i < enemyKaijuName.size() ? enemyKaijuName[i] : "");
    Show(m_LoadingObj, true);
    Show(m_LoadEndObj, false);
    m_UIState.Set(UIState::FadeIn);
}
void UIBattleVsScreen::SetLoadEnd() {
    Show(m_LoadingObj, false);
    Show(m_LoadEndObj, true);
}
void UIBattleVsScreen::ShowCard(bool isShown) {
    if (m_MainObj) m_MainObj->Owner().SetActive(isShown);
    Show(m_BGObj, isShown);
    if (isShown) return;
    Show(m_LoadingObj, false);
    Show(m_LoadEndObj, false);
}

// ---- Its way -------------------------------------------------------------------------------------------

void UIBattleVsScreen::OnCreate() {
    auto wrap = [](std::optional<UIAnimatorCtrl>& ctrl, const engine::Ref<engine::Animator>& animator, const char* name) {
        if (animator) ctrl.emplace(animator, 0);
        else Log::Error("Not Found Animator:", name);
    };
    wrap(m_Main, m_MainObj, "m_MainObj");
    wrap(m_Fade, m_FadeObj, "m_FadeObj");
    if (m_EnemyKaijuName.size() != EnemyMax) Log::Error("kaiju name text != ", EnemyMax);
    ShowCard(false);
    if (m_FadeObj) m_FadeObj->Owner().SetActive(false);

    auto playMain = [this](const char* clip, UIState next) {
        if (m_Main) m_Main->Play(clip);
        m_UIState.Set(next);
    };
    auto isMainEnd = [this] { return !m_Main || m_Main->IsEnd(); };
    m_UIState.Add(UIState::FadeIn, [this] {
        if (m_FadeObj) m_FadeObj->Owner().SetActive(true);
        if (m_Fade) m_Fade->Play("in");
        m_UIState.Set(UIState::ScreenIn);
    });
    m_UIState.Add(UIState::ScreenIn, [this, playMain] {
        if (m_Fade && !m_Fade->IsEnd()) return;
        ShowCard(true);
        playMain("cut01_in", UIState::ScreenLoopA);
    });
    m_UIState.Add(UIState::ScreenLoopA, [this, playMain, isMainEnd] {
        if (!isMainEnd()) return;
        m_IsLoopEnd = true;
        playMain("cut04_in", UIState::ScreenLoopB);
    });
    m_UIState.Add(UIState::ScreenLoopB, [playMain, isMainEnd] {
        if (isMainEnd()) playMain("cut03_in", UIState::ScreenLoopA);
    });
    m_UIState.Add(UIState::ScreenOut, [this, playMain] {
        playMain(m_LoopStateAtScreenOut == UIState::ScreenLoopA ? "cut03_out" : "cut04_out", UIState::FadeOut);
    });
    m_UIState.Add(UIState::FadeOut, [this, isMainEnd] {
        if (!isMainEnd()) return;
        if (m_Fade) m_Fade->Play("out");
        ShowCard(false);
        m_UIState.Set(UIState::FadeOutWait);
    });
}
void UIBattleVsScreen::OutScreen() {
    m_LoopStateAtScreenOut = m_UIState.GetState();
    m_UIState.Set(UIState::ScreenOut);
}
void UIBattleVsScreen::Stop() {
    for (auto* ctrl : {&m_Main, &m_Fade})
        if (*ctrl) (*ctrl)->Stop();
    ShowCard(false);
    if (m_FadeObj) m_FadeObj->Owner().SetActive(false);
}
bool UIBattleVsScreen::IsEndFadeIn() { return !m_Fade || (IsInLoop() && m_Fade->IsEnd()); }
bool UIBattleVsScreen::IsLoop() { return !m_Main || (IsInLoop() && m_Main->IsEnd()); }

void UIBattleVsScreen::OnFrame() {
    m_UIState.Update(engine::Time::DeltaTime());
    UpdateBackKey();
}
// There is no way back from here; the key only tells so.
void UIBattleVsScreen::UpdateBackKey() {
    if (!m_BackKeyObj) return;
    if (m_BackKeyDispWait > 0) {
        m_BackKeyDispWait -= engine::Time::DeltaTime();
        if (m_BackKeyDispWait > 0) return;
        m_BackKeyDispWait = 0;
        m_BackKeyObj->SetActive(false);
    } else if (SystemScreen::I()->IsBackKeyWithoutTutorial()) {
        m_BackKeyObj->SetActive(true);
        m_BackKeyDispWait = BackKeyDispTime;
    }
}

}  // namespace UIBattle
