// From the versus screen to the first turn.
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Cells.h"
#include "engine/Clock.h"
#include "masterdata/DBHpContinuationEvent.h"
#include "masterdata/GameDataMgr.h"
#include "player/localsave/BattleRestore.h"
#include "system/LoadingScreen.h"
#include "system/SoundMgr.h"
#include "system/TutorialMgr.h"
#include "units/QuestParamLoader.h"
#include "units/QuestParamPfb.h"

// Brings the battle from the versus screen to its first turn, with handlers that return until what
// they wait for is done. The stage stays hidden while the assets load; then units, HP and HUD are
// set up and the screen fades out. A loaded cut scene plays next, followed by the battle start
// skills and the change to REPLACE1. The last handler shows the start display and passes to
// TURN_START. LoadingScreen, m_LoadState and the cut scene controller carry the progress from one
// state to the next.
void BattleGameMain::GridMapState_VsScreenIn() {
    if (m_GridMapState.Is1stUpdate()) {
        if (auto field = GetCurrentStageField()) field->SetActive(false);
        if (!LoadingScreen::IsActive())
            LoadingScreen::Begin(m_Field.IsArenaMode() ? LoadingScreen::DISP_MODE::BATTLE_ARENA : LoadingScreen::DISP_MODE::BATTLE_NORMAL);
    }
    ChangeGridMapState(State::VS_SCREEN_LOOP);
}

void BattleGameMain::GridMapState_VsScreenLoop() {
    if (m_GridMapState.Is1stUpdate()) {
        // The state is set before the routine starts, so an END left from earlier can't pass the
        // test below.
        m_Assets.m_LoadState = LOAD_STATE::LOADING;
        Play(LoadingOnVsScreen());
    }
    // Loading must be finished in either case. A tap merely replaces the wait for the screen's
    // loop: it does nothing while loading runs, and ends the screen once loading is done.
    if (m_Assets.m_LoadState != LOAD_STATE::END || !(LoadingScreen::IsLoopEnd() || m_Touch.IsTap())) return;

    m_Ledger.OnQuestEndParam_BattleStart();
    InitGame();
    for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
        if (auto leader = m_Field.GetTeamLeader(side)) leader->Stat().IsLeader = true;
    for (auto& kj : m_Field.m_KaijuList) {
        kj->InitStatus();
        InitAttackRangeParam(*kj);
    }
    // The remaining HP is written after InitStatus has prepared the units and before InitTeams
    // sets up the HUD.
    TakeOverEnemyHp();
    for (auto& kj : m_Field.m_KaijuList) kj->SetVisible(true);
    m_Hud.InitTeams();
    m_Hud.ShowPopupMarks(true);
    m_Hud.SelectFirstMembers();
    if (m_Stage.m_CutSceneCtrl.IsLoaded()) m_Hud.SetVisibleStatusUI(false);

    if (auto field = GetCurrentStageField()) field->SetActive(true);
    if (!SystemSetting::m_IsBGM) PlayBGM(false);
    LoadingScreen::FadeOut();
    UpdateQualitySetting(true);
    PlayCommonSE(COMMON_SE::DECIDE);
    ChangeGridMapState(State::APPEAR1);
}

// An enemy of an event keeps what earlier battles have taken from it.
void BattleGameMain::TakeOverEnemyHp() {
    // Both values are cleared first, so the early returns leave no event enemy from a former
    // battle.
    m_Setup.IsRemainEnemyHpMode = false;
    m_Setup.RemainEnemyHpModeKaiju = nullptr;
    int hp = QuestParamLoader::I()->RemainEnemyHP();
    // The event is looked up only with HP above 0 and a loaded quest; without one the enemies keep
    // the HP they have.
    auto event = hp > 0 && m_Field.m_QuestParam ? GameDataMgr::I()->GetDBHpContinuationEvent(m_Field.m_QuestParam->QuestID()) : nullptr;
    if (!event) return;
    for (auto& kj : m_Field.m_KaijuList) {
        if (!kj->CharaData() || kj->CharaData()->QuestPopID() != event->m_EnemyId) continue;
        m_Setup.RemainEnemyHpModeKaiju = kj;
        m_Setup.IsRemainEnemyHpMode = true;
        // The HP is capped at the unit's maximum: 5000 left with a maximum of 3000 gives 3000,
        // while 1200 stays 1200. The first matching unit takes it and the search ends.
        kj->Stat().HP = std::min(hp, kj->MaxHP());
        return;
    }
    Log::Error("not found RemainEnemyHP:", event->m_EnemyId);
}

void BattleGameMain::GridMapState_Appear1() {
    if (!LoadingScreen::IsFadeOut()) return;
    // The scene starts once the fade-out has begun, while the next state also waits for the
    // fade-out to end.
    if (m_Stage.m_CutSceneCtrl.IsLoaded()) m_Stage.m_CutSceneCtrl.PlayLoadedScene("Main");
    ChangeGridMapState(State::APPEAR2);
}
void BattleGameMain::GridMapState_Appear2() {
    if (m_Stage.m_CutSceneCtrl.IsLoaded()) {
        m_Hud.SetVisibleTurnCount(false);
        if (!CutSceneUpdate()) return;
    }
    if (!LoadingScreen::IsEndFadeOut()) return;
    m_Hud.SetVisibleStatusUI(true);
    m_Hud.SetVisibleOptions(false);
    m_Hud.StopAllSkillAnim();
    m_Skills.CheckSkillBoot_BattleStart();
    // The values are refreshed after the skills have booted, so the HUD shows what those have
    // changed.
    for (auto& kj : m_Field.m_KaijuList) m_Hud.UpdateUIValue(kj);
    ChangeGridMapState(State::REPLACE1);
}

// In place of the placement: a script tells of the first battle.
void BattleGameMain::GridMapState_TutorialBegin() {
    if (m_GridMapState.Is1stUpdate()) {
        m_Hud.SelectFirstMembers();
        for (auto& kj : m_Field.m_KaijuList) m_Hud.UpdateUIValue(kj);
    }
    if (TutorialMgr::I()->IsPlaying()) return;
    EndReplaceAndBattleStart();
}

void BattleGameMain::GridMapState_BattleStart() {
    m_Hud.SelectFirstMembers();
    if (m_GridMapState.Is1stUpdate()) {
        m_Hud.SetTurnCount(m_Field.m_GridTurnCount);
        m_Hud.ShowBattleButtons();
        // These two battles run at default speed without auto play, whatever was saved. The HUD
        // and RefreshGameSpeed read the values below, so both branches must come before them.
        if (IsTutorialBattle(1) || IsTutorialBattle(2)) {
            SystemSetting::m_IsAutoPlay = false;
            SetAutoPlay(false);
            m_Setup.m_GameSpeedMode = GameSpeedMode::Default;
        } else {
            m_Setup.m_GameSpeedMode = static_cast<GameSpeedMode>(LocalSave::I()->GetInt(LocalSave::Item::Battle_GameSpeed, 0));
        }
        m_Hud.SetAutoPlay(SystemSetting::m_IsAutoPlay);
        RefreshGameSpeed();
        Play(Seq_DispBattleStart());
        m_Skills.CheckSkillBoot_TurnChange();
    }
    if (!IsPlayed()) return;
    if (m_Field.IsArenaMode()) BattleRestore().StartSuccess(true);
    ChangeGridMapState(State::TURN_START);
}
engine::Routine BattleGameMain::Seq_DispBattleStart() {
    m_Hud.SetVisiblePlacing(false);
    PlayBGM(false);
    Sound::SoundMgr::I()->PlayVoice("sv_Navi_BattleStart");
    // The routine pauses here until the display is over, then sets the music by the player's
    // setting. GridMapState_BattleStart waits for the whole routine through IsPlayed().
    co_await m_Hud.DispBattleStart();
    PlayBGM(SystemSetting::m_IsBGM);
    m_Hud.DisposePlacing();
}

void BattleGameMain::RefreshGameSpeed() {
    int mode = Idx(m_Setup.m_GameSpeedMode);
    // Modes 1 to 3 give speeds 2 to 4, so mode 2 runs at 3 times the normal speed. Mode 0 and
    // values out of range give 1.
    int speed = mode >= 1 && mode <= 3 ? mode + 1 : 1;
    engine::Time::TimeScale(static_cast<float>(speed));
    m_Hud.SetGameSpeed(speed);
}
