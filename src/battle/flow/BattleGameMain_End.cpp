// How a battle ends: won, lost, given up, or gone on with.
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Aim.h"
#include "battle/rules/EndCondition.h"
#include "core/CommonUtil.h"
#include "core/GameUtil.h"
#include "debug/TestBattle.h"
#include "engine/Clock.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "net/GameNetworkMgr.h"
#include "outgame/OutGameCtrl.h"
#include "outgame/OutGameDef.h"
#include "player/localsave/BattleRestore.h"
#include "system/SoundMgr.h"
#include "units/QuestParamLoader.h"
#include "units/QuestParamPfb.h"

using engine::NextFrame;
using engine::Seconds;
using OutGame::OutGameCtrl;
using SceneType = BattleCutScene::SceneType;

// ---- Whether it has ended ----------------------------------------------------------------------------

bool BattleGameMain::CheckGameEnd(bool isTurnEnd) {
    auto win = m_Field.m_WinCondition;
    if (!m_Field.m_ReturnList.empty() || !CheckWinCondition(m_Field, win.get(), isTurnEnd) || (!win->IsWin && !win->IsLose)) return false;
    DeleteExtraChar();
    if (win->IsWin) {
        // By their places, whatever their kinds say.
        auto& units = m_Field.m_KaijuList;
        auto& challenges = m_Field.m_ChallengeCondition;
        auto isLost = [](auto& kj) { return kj->PlayerSide() == PlayerSide::Player && kj->IsDead(); };
        for (size_t i = 0; i < challenges.size(); ++i)
            challenges[i]->IsWin = i == 0   ? true
                                   : i == 1 ? std::none_of(units.begin(), units.end(), isLost)
                                            : challenges[i]->m_Turn < 0 || m_Field.m_GridTurnCount <= challenges[i]->m_Turn;
    }
    EnterState(win->IsWin ? State::END_WIN : State::END_LOSE);
    return true;
}

// ---- Won ---------------------------------------------------------------------------------------------

void BattleGameMain::GridMapState_EndWin() {
    if (m_GridMapState.Is1stUpdate()) Play(Seq_EndWin());
    if (IsPlayed()) ChangeGridMapState(State::RESULT);
}
void BattleGameMain::GridMapState_Result() {
    if (m_GridMapState.Is1stUpdate()) Play(Seq_Result());
}
void BattleGameMain::GridMapState_EndIdle() {
    if (m_GridMapState.Is1stUpdate()) ChangeSceneAtEnd(false);
}

// Who is seen at the end: those of the last attack when the player's unit won it, else the first ones of both sides, alive if possible.
void BattleGameMain::ChooseEndActors() {
    auto player = m_Stage.m_CutScenePlayer, enemy = m_Stage.m_CutSceneEnemy;
    auto cur = m_Field.CurrentChr();
    if (!player && cur && cur->PlayerSide() == PlayerSide::Player) player = cur;
    if (!enemy && cur && cur->PlayerSide() == PlayerSide::Enemy) enemy = cur;
    if (player && player->PlayerSide() != PlayerSide::Player) player = enemy = nullptr;
    for (bool isAliveOnly : {true, false})
        for (auto& kj : m_Field.m_KaijuList) {
            if (isAliveOnly && kj->IsDead()) continue;
            if (!player && kj->PlayerSide() == PlayerSide::Player) player = kj;
            if (!enemy && kj->PlayerSide() == PlayerSide::Enemy) enemy = kj;
        }
    if (player && player->IsDead()) player->ChangeMove(KaijuModel::MoveState::Idle);
    CutSceneSetActor(player, enemy);
}
engine::Routine BattleGameMain::Seq_EndWin() {
    constexpr float Length = 4.5f;
    m_Hud.CloseAttackSelectCommand();
    m_Hud.CloseBattleCmd(false);
    ClearGridAttributeAll();
    ChooseEndActors();
    m_Hud.HideForEnd();
    auto& winner = m_Stage.m_CutScenePlayer;
    std::string path = winner && winner->Stat().Param ? winner->Stat().Param->m_WinScenePath : "";
    if (HasScene(path)) {
        co_await LoadScene({path}, SceneType::Other, false);
        m_Stage.m_CutSceneCtrl.PlayLoadedScene("Main");
    }
    co_await m_Hud.ShowEndBanner(BattleHud::END_BANNER::Win);
    Sound::SoundMgr::I()->PlayJingle("Jingle_win");
    Sound::SoundMgr::I()->StopBGM(1);
    m_Gate.m_IsControl = false;
    m_Hud.ShowSkipOnly();
    for (float t = 0; t < Length; t += engine::Time::DeltaTime()) {
        CutSceneUpdate();
        if (m_Hud.IsBtnClick(BattleHud::BTN_KIND::SKIP)) {
            PlayCommonSE(COMMON_SE::SELECT);
            break;
        }
        co_await NextFrame();
    }
    m_Hud.SetVisibleOptions(false);
}

// The story that follows a quest.
engine::Routine BattleGameMain::Seq_EndDemo(std::string path) {
    u64 ending = GameDataMgr::I()->GetDBConstVlaue(ConstCategory::EndingQuestId);
    if (m_Field.m_QuestParam->QuestID() == ending) {
        engine::Time::TimeScale(1);
        ChooseEndActors();
        co_await m_Hud.WipeIn(true);
        co_await LoadScene({"CutScene/BattleEvent/Invaded/pfb_scn_BattleEvent_Invaded_STA22"}, SceneType::Other, false);
        m_Stage.m_CutSceneCtrl.PlayLoadedScene("Main");
        m_Hud.WipeOut(true);
        m_Hud.ShowSkipOnly();
        while (!CutSceneUpdate() && !m_Stage.m_CutSceneCtrl.IsScriptEnd()) {
            if (m_Hud.IsBtnClick(BattleHud::BTN_KIND::SKIP)) {
                PlayCommonSE(COMMON_SE::SELECT);
                break;
            }
            co_await NextFrame();
        }
    }
    BattleCutScene story;
    co_await story.InitStoryDemoMode();
    story.StartStoryDemo(path, "OnBattleEnd", true, true);
    while (story.IsActive()) {
        story.UpdateScene();
        co_await NextFrame();
    }
}

// ---- Lost --------------------------------------------------------------------------------------------

void BattleGameMain::GridMapState_EndLose() {
    if (m_GridMapState.Is1stUpdate()) Play(Seq_EndLose());
}
engine::Routine BattleGameMain::Seq_EndLose() {
    m_Hud.CloseAttackSelectCommand();
    m_Hud.CloseBattleCmd(false);
    ClearGridAttributeAll();
    bool isArena = m_Field.IsArenaMode(), isTraining = QuestParamLoader::I()->IsTraininMode();
    std::string more;  // a line below the banner
    auto& enemy = m_Setup.RemainEnemyHpModeKaiju;
    if (m_Setup.IsRemainEnemyHpMode && enemy) more = enemy->Name() + "のHPは\n次回バトルに引き継がれます。\n引き続き挑戦してください！";
    using Banner = BattleHud::END_BANNER;
    co_await m_Hud.ShowEndBanner(m_Setup.IsRemainEnemyHpMode ? Banner::Retreat : Banner::Lose, more, m_Field.m_WinCondition->IsTurnExpired);
    Sound::SoundMgr::I()->PlayJingle("Jingle_lose");
    Sound::SoundMgr::I()->StopBGM();
    if (m_Setup.IsRemainEnemyHpMode) co_await Seq_SendRemainEnemyHp();
    if (isArena) m_Gate.m_IsControl = false;
    if (isArena && !isTraining && !co_await SendArenaGiveup()) co_return;
    co_await Seconds{3};
    m_Hud.HideEndBanner();
    if (isArena && !isTraining && QuestParamLoader::I()->IsNewArena()) co_await m_Hud.DispArenaPoint(true);
    if (!isArena && !m_Setup.IsRemainEnemyHpMode && SystemSetting::m_IsDebugMode) ChangeGridMapState(State::CONTINUE1);
    else ChangeSceneAtEnd(true);
}
// False when the battle is left another way: the event is over, or the title comes next.
engine::Wait<bool> BattleGameMain::SendArenaGiveup() {
    m_Ledger.OnQuestEndParam_BattleEnd(m_Field);
    co_await GameDataMgr::I()->InitAsync_Arena();
    GameNetworkMgr::I()->RequestArenaGiveup(QuestParamLoader::I()->BattleID(), Shared<QuestEndParam>::Make(m_Ledger.m_QuestEndParam));
    co_return co_await WaitArenaReply();
}
engine::Wait<bool> BattleGameMain::WaitArenaReply() {
    auto* net = GameNetworkMgr::I();
    if (co_await net->WaitReply()) co_return true;
    if (!net->IsApiError() || net->ResultCode() != ResultCode::E1406) co_return false;
    net->ApiErrorProcessed(true);
    engine::Time::TimeScale(1);
    co_await GameUtil::I()->CommonOKWindow(OutGameDef::LIMIT_CLOSE_CAUTION__ARENA_BATTLE, {}, engine::SceneObject::Find("Canvas"));
    ChangeSceneArenaClose();
    co_return false;
}

// ---- Going on (only while testing) ---------------------------------------------------------------------

void BattleGameMain::GridMapState_Continue1() {
    if (m_GridMapState.Is1stUpdate()) Play(Seq_Continue1());
}
engine::Routine BattleGameMain::Seq_Continue1() {
    bool goesOn = co_await m_Hud.AskContinue();
    PlayCommonSE(COMMON_SE::DECIDE);
    ChangeGridMapState(goesOn ? State::CONTINUE2 : State::GIVEUP);
}
void BattleGameMain::GridMapState_Continue2() {
    if (m_GridMapState.Is1stUpdate()) Play(Seq_Continue2());
}
engine::Routine BattleGameMain::Seq_Continue2() {
    if (!co_await m_Hud.AskContinueItem(10, 9)) {
        PlayCommonSE(COMMON_SE::CANCEL);
        ChangeGridMapState(State::CONTINUE1);
        co_return;
    }
    KaijuList revived;
    for (auto& kj : m_Field.m_KaijuList) {
        if (kj->PlayerSide() != PlayerSide::Player) continue;
        AdjustPopPos(kj);
        kj->SetVisible(true);
        kj->ChangeMoveToResurrection();
        kj->IsActionEndBeforeDeath(false);
        kj->Stat().HP = kj->MaxHP();
        kj->Stat().RemoveSkillAtContinue();
        m_Hud.UpdateUIValue(kj);
        revived.push_back(kj);
    }
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeFocusPos(GetCenterPos(revived), false);
    PlayCommonSE(COMMON_SE::DECIDE);
    ChangeGridMapState(State::CONTINUE3);
}
void BattleGameMain::GridMapState_Continue3() {
    if (m_GridMapState.StepTime() < 3) return;
    m_Field.m_WinCondition->Reset();
    for (auto& challenge : m_Field.m_ChallengeCondition) challenge->Reset();
    m_Field.m_GridCurrentChr = 0;
    for (auto& kj : m_Field.m_KaijuList)
        if (kj->PlayerSide() == PlayerSide::Player) kj->ChangeMove(KaijuModel::MoveState::Idle);
    m_Hud.ShowAfterContinue();
    PlayBGM(SystemSetting::m_IsBGM);
    ChangeGridMapState(State::SELECTED);
}

// ---- Leaving ---------------------------------------------------------------------------------------------

void BattleGameMain::ChangeSceneAtEnd(bool isGiveUp) {
    engine::Time::TimeScale(1);
    m_Gate.m_IsPaused = false;
    if (Test::IsTestBattle()) return OnReturnButton();
    if (isGiveUp) BattleRestore().Delete();
    bool isLed = IsTutorialBattle(1) || IsTutorialBattle(2), isArena = !isLed && m_Field.IsArenaMode();
    if (!isLed && !isArena && m_Field.m_QuestParam) OutGameCtrl::I()->SetReturnQuestScreen(m_Field.m_QuestParam->QuestID());
    CommonUtil::ChangeScene(isArena ? "Assets/Scene/Arena" : "Assets/Scene/OutGame", LoadingScreen::DISP_MODE::TIPS_NORMAL);
}
void BattleGameMain::ChangeSceneArenaClose() {
    engine::Time::TimeScale(1);
    m_Gate.m_IsPaused = false;
    BattleRestore().Delete();
    CommonUtil::ChangeScene("Assets/Scene/Arena", LoadingScreen::DISP_MODE::TIPS_NORMAL);
}
