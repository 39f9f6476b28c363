#include "battle/flow/BattleOpening.h"

#include "battle/flow/BattleArrivals.h"
#include "battle/flow/BattleSettings.h"
#include "battle/rules/Cells.h"
#include "core/SoundMgr.h"
#include "masterdata/DBHpContinuationEvent.h"
#include "masterdata/GameDataMgr.h"
#include "player/localsave/BattleRestore.h"
#include "quest/start/QuestParamLoader.h"
#include "quest/start/QuestParamPfb.h"
#include "system/LoadingScreen.h"
#include "system/TutorialMgr.h"

using A = GridMap::Attribute;

void BattleOpening::GridMapState_VsScreenIn() {
    if (m_Flow.Is1stUpdate()) {
        m_Stage.SetVisible(false);
        if (!LoadingScreen::IsActive())
            LoadingScreen::Begin(m_Field.IsArenaMode() ? LoadingScreen::DISP_MODE::BATTLE_ARENA : LoadingScreen::DISP_MODE::BATTLE_NORMAL);
    }
    m_Flow.ChangeGridMapState(State::VS_SCREEN_LOOP);
}

void BattleOpening::GridMapState_VsScreenLoop() {
    if (m_Flow.Is1stUpdate()) m_Flow.Play(LoadingOnVsScreen());
    bool isSeen = !LoadingScreen::IsActive() || LoadingScreen::IsLoopEnd() || m_Touch.IsTap();  // none: another one was still fading
    if (!m_Flow.IsPlayed() || !isSeen) return;

    m_Ledger.OnQuestEndParam_BattleStart();
    InitGame();
    for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
        if (auto leader = m_Field.GetTeamLeader(side)) leader->Stat().IsLeader = true;
    for (auto& kj : m_Field.m_KaijuList) {
        kj->InitStatus();
        InitAttackRangeParam(*kj);
    }
    TakeOverEnemyHp();
    for (auto& kj : m_Field.m_KaijuList) kj->SetVisible(true);
    m_Hud.InitTeams();
    m_Hud.ShowPopupMarks(true);
    m_Hud.SelectFirstMembers();
    if (m_Stage.m_CutSceneCtrl.IsLoaded()) m_Hud.SetVisibleStatusUI(false);

    m_Stage.SetVisible(true);
    if (!SystemSetting::m_IsBGM) m_Stage.PlayBGM(false);
    LoadingScreen::FadeOut();
    m_Settings.UpdateQualitySetting(true);
    PlayCommonSE(COMMON_SE::DECIDE);
    m_Flow.ChangeGridMapState(State::APPEAR1);
}

// Before each start, also after a restart.
void BattleOpening::InitGame() {
    m_Field.InitGame();
    m_Ledger.m_EventBreakCount = 0;
    m_Hud.InitGame();
    m_Stage.InitGame();
    m_Marks.ClearGridAttributeAll();
    auto& grid = *m_Field.m_GridMap;
    for (auto& obj : m_Field.m_StageObjectList) obj->EnterField(&grid, A::NOT_ENTER);
    if (SystemSetting::m_GameMode != SystemSetting::GameMode::TurnBase) return;
    for (auto& kj : m_Field.m_KaijuList) {
        kj->FixedGridPoint = grid.GetPointFromPos(kj->Place().Position());
        grid.ClampPos(kj->FixedGridPoint);
        kj->Place().SetPosition(grid.GetPosFromPoint(kj->FixedGridPoint));
    }
    for (auto& kj : m_Field.m_KaijuList) m_Arrivals.AdjustPopPos(kj);  // out of a rock
}

// An enemy of an event keeps what earlier battles have taken from it.
void BattleOpening::TakeOverEnemyHp() {
    m_Field.RemainEnemyHpModeKaiju = nullptr;
    int hp = QuestParamLoader::I()->RemainEnemyHP();
    auto event = hp > 0 && m_Field.m_QuestParam ? GameDataMgr::I()->GetDBHpContinuationEvent(m_Field.m_QuestParam->QuestID()) : nullptr;
    if (!event) return;
    for (auto& kj : m_Field.m_KaijuList) {
        if (!kj->CharaData() || kj->CharaData()->QuestPopID() != event->m_EnemyId) continue;
        m_Field.RemainEnemyHpModeKaiju = kj;
        kj->Stat().HP = std::min(hp, kj->MaxHP());
        return;
    }
    Log::Error("not found RemainEnemyHP:", event->m_EnemyId);
}

void BattleOpening::GridMapState_Appear1() {
    if (!LoadingScreen::IsFadeOut()) return;
    if (m_Stage.m_CutSceneCtrl.IsLoaded()) m_Stage.PlayLoaded();
    m_Flow.ChangeGridMapState(State::APPEAR2);
}
void BattleOpening::GridMapState_Appear2() {
    if (m_Stage.m_CutSceneCtrl.IsLoaded()) {
        bool isOver = m_Stage.CutSceneUpdate();
        m_Hud.SetVisibleTurnCount(false);  // it comes with the first turn
        if (!isOver) return;
    }
    if (!LoadingScreen::IsEndFadeOut()) return;
    m_Hud.SetVisibleStatusUI(true);
    m_Hud.SetVisibleOptions(false);
    m_Hud.StopAllSkillAnim();
    m_Skills.CheckSkillBoot_BattleStart();
    for (auto& kj : m_Field.m_KaijuList) m_Hud.UpdateUIValue(kj);
    m_Flow.ChangeGridMapState(State::REPLACE1);
}

// In place of the placement: a script tells of the first battle.
void BattleOpening::GridMapState_TutorialBegin() {
    if (m_Flow.Is1stUpdate()) {
        m_Hud.SelectFirstMembers();
        for (auto& kj : m_Field.m_KaijuList) m_Hud.UpdateUIValue(kj);
    }
    if (TutorialMgr::I()->IsPlaying()) return;
    EndReplaceAndBattleStart();
}

void BattleOpening::GridMapState_BattleStart() {
    m_Hud.SelectFirstMembers();
    if (m_Flow.Is1stUpdate()) {
        m_Hud.SetTurnCount(m_Field.m_GridTurnCount);
        m_Hud.ShowBattleButtons();
        bool isLed = m_Field.IsLedBattle();
        if (isLed) m_Field.SetAutoPlay(SystemSetting::m_IsAutoPlay = false);
        m_Hud.SetAutoPlay(SystemSetting::m_IsAutoPlay);
        m_Clock.SetSpeed(static_cast<GameSpeedMode>(isLed ? 0 : LocalSave::I()->GetInt(LocalSave::Item::Battle_GameSpeed, 0)));
        m_Flow.Play(Seq_DispBattleStart());
        m_Skills.CheckSkillBoot_TurnChange();
    }
    if (!m_Flow.IsPlayed()) return;
    if (auto record = BattleRestore::OfBattle(); record && m_Field.IsArenaMode()) record->StartSuccess(true);
    m_Flow.ChangeGridMapState(State::TURN_START);
}
engine::Routine BattleOpening::Seq_DispBattleStart() {
    m_Hud.SetVisiblePlacing(false);
    m_Stage.PlayBGM(false);
    Sound::SoundMgr::I()->PlayVoice("sv_Navi_BattleStart");
    co_await m_Hud.DispBattleStart();
    m_Stage.PlayBGM(SystemSetting::m_IsBGM);
    m_Hud.DisposePlacing();
}
