// The buttons beside the field, and the windows that they open: the battle stands still meanwhile.
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Cells.h"
#include "battle/rules/Sides.h"
#include "core/GameUtil.h"
#include "engine/Clock.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "player/localsave/LocalSave.h"
#include "system/SystemScreen.h"
#include "units/QuestParamLoader.h"
#include "units/QuestParamPfb.h"

using Btn = BattleHud::BTN_KIND;
using Mode = BattleCamera::eControlMode;
using Save = LocalSave::Item;

bool BattleGameMain::CheckMenuButton() {
    if (CheckDetailScreen()) return false;
    bool isBackKey = SystemScreen::I()->IsBackKeyWithoutTutorial();
    if (m_Gate.m_IsControl) {
        if (m_Hud.IsBtnClick(Btn::CAMERA) || m_Hud.IsBtnClick(Btn::ROTATE)) {
            if (m_Hud.IsBtnClick(Btn::CAMERA)) OnCameraButtonDown();
            else if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->StartRotateY();
            PlayCommonSE(COMMON_SE::CHANGE_VIEW);
            return true;
        }
        auto curChr = m_Field.CurrentChr();
        bool isSkill = GetState() == State::BOOT_SKILL;
        if (m_Hud.IsBtnClick(Btn::TURN_END) && !isSkill && !SystemSetting::m_IsAutoPlay && curChr &&
            curChr->PlayerSide() == PlayerSide::Player && !m_Gate.m_IsTurnEndWindow) {
            m_Gate.m_IsTurnEndWindow = true;
            m_Gate.m_Window = StartRoutine(Seq_DispTurnEndWindow());
            PlayCommonSE(COMMON_SE::SELECT);
        }
        if (m_Stage.m_CutSceneCtrl.IsActive()) {
            if (m_Hud.IsBtnClick(Btn::SKIP) || isBackKey) {
                m_Stage.m_CutSceneCtrl.Skip();
                PlayCommonSE(COMMON_SE::SELECT);
            }
        } else if (!m_Gate.m_IsMenuWindow && !m_Gate.m_IsTurnEndWindow && (m_Hud.IsBtnClick(Btn::MENU) || isBackKey) &&
                   m_Hud.MayOpenMenu()) {
            m_Gate.m_IsMenuWindow = true;
            m_Gate.m_Window = StartRoutine(Seq_DispMenuWindow());
            PlayCommonSE(COMMON_SE::SELECT);
        }
    }
    if (m_Hud.IsBtnClick(Btn::AUTO_PLAY)) {
        SystemSetting::m_IsAutoPlay = !SystemSetting::m_IsAutoPlay;
        SetAutoPlay(SystemSetting::m_IsAutoPlay);
        PlayCommonSE(COMMON_SE::SELECT);
        if (!IsTutorialBattle(1) && !IsTutorialBattle(2))
            LocalSave::I()->SetValue(Save::Battle_Auto, SystemSetting::m_IsAutoPlay ? 1 : 0, true);
    } else if (m_Hud.IsBtnClick(Btn::SPEED_UP)) {
        int mode = Idx(m_Setup.m_GameSpeedMode);
        m_Setup.m_GameSpeedMode = mode < 0 || mode > 3 ? GameSpeedMode::X2 : static_cast<GameSpeedMode>((mode + 1) % 4);
        RefreshGameSpeed();
        PlayCommonSE(COMMON_SE::SELECT);
        LocalSave::I()->SetValue(Save::Battle_GameSpeed, Idx(m_Setup.m_GameSpeedMode), true);
    }
    return false;
}

void BattleGameMain::OnCameraButtonDown() {
    auto& camera = m_Stage.m_CameraControll;
    if (!camera) return;
    auto curChr = m_Field.CurrentChr();
    auto own = curChr && curChr->GetPlayerSideForUI() == PlayerSide::Player ? curChr : m_Field.GetTeamMember(PlayerSide::Player, 0);
    Mode next = camera->ControlMode() == Mode::QuarterView      ? Mode::TopView
                : camera->ControlMode() == Mode::TopView && own ? Mode::Closeup
                                                                : Mode::QuarterView;
    camera->ChangeControlMode(next, next == Mode::Closeup ? own->GetModel() : SceneRef());
    LocalSave::I()->SetValue(Save::Battle_CameraMode, Idx(next), true);
}

// ---- Pause -----------------------------------------------------------------------------------------

void BattleGameMain::PauseStart() {
    engine::Time::TimeScale(0);
    m_Gate.m_IsPaused = true;
}
void BattleGameMain::PauseEnd() {
    RefreshGameSpeed();
    m_Gate.m_IsPaused = false;
}

BattleHud::MissionText BattleGameMain::GetMissionText() const {
    if (m_Field.IsArenaMode()) {
        std::string turns = Str(GameDataMgr::I()->GetDBConstVlaue(ConstCategory::ArenaBattleTurnMax), "ターン");
        return {"", "アリーナ", "相手チームの全滅（" + turns + "以内）", "・味方チームの全滅\n・" + turns + "経過"};
    }
    if (auto& quest = m_Field.m_QuestParam)
        return {quest->CategoryName(), quest->TitleTextWithoutLF(), quest->WinConditionText(), quest->LoseConditionText()};
    return {"ミッション No.1", "", "相手チームの全滅", "味方チームの全滅"};
}

engine::Routine BattleGameMain::Seq_DispMenuWindow() {
    PauseStart();
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(false);
    for (;;) {
        auto answer = co_await m_Hud.AskMenu(GetMissionText());
        if (answer == BattleHud::MENU::GiveUp) {
            if (!co_await m_Hud.AskGiveUp(m_Field.IsArenaMode())) continue;
            m_Hud.SetVisibleOptions(false);
            co_await Seq_GiveUp();
            co_return;  // it stands still until the scene changes
        }
        if (answer == BattleHud::MENU::Setting) co_await m_Hud.DispOptions([this] { UpdateQualitySetting(true); });
        break;
    }
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(true);
    PauseEnd();
    m_Gate.m_IsMenuWindow = false;
}

engine::Routine BattleGameMain::Seq_GiveUp() {
    if (!m_Field.IsArenaMode() || QuestParamLoader::I()->IsTraininMode()) {
        ChangeSceneAtEnd(true);
        co_return;
    }
    if (!co_await SendArenaGiveup()) co_return;
    if (QuestParamLoader::I()->IsNewArena()) co_await m_Hud.DispArenaPoint(true);
    ChangeSceneAtEnd(true);
}
void BattleGameMain::GridMapState_GiveUp() {
    if (m_GridMapState.Is1stUpdate()) Play(Seq_GiveUpFromContinue());
}
engine::Routine BattleGameMain::Seq_GiveUpFromContinue() {
    if (co_await m_Hud.AskGiveUp(m_Field.IsArenaMode())) co_await Seq_GiveUp();
    else ChangeGridMapState(State::CONTINUE1);
}

// ---- The phase ends early --------------------------------------------------------------------------

engine::Routine BattleGameMain::Seq_DispTurnEndWindow() {
    m_Gate.m_IsControl = false;
    m_Hud.CloseBattleCmd(true);
    m_Hud.CloseAttackSelectCommand();
    auto curChr = m_Field.CurrentChr();
    MoveCancel(curChr);
    PauseStart();
    bool isDecided = co_await m_Hud.AskTurnEnd();
    m_Gate.m_IsControl = true;
    PauseEnd();
    if (isDecided && curChr && !curChr->IsAutoMove()) co_await Seq_EndPlayerPhase();
    m_Gate.m_IsTurnEndWindow = false;
}
// All that can still be commanded wait. One that an ailment moves acts first.
engine::Routine BattleGameMain::Seq_EndPlayerPhase() {
    KaijuRef moved;
    bool isFirst = true;
    auto units = m_Field.m_KaijuList;
    for (auto& kj : units) {
        if (kj->PlayerSide() != PlayerSide::Player || kj->IsDead() || m_Field.IsActionEnd(*kj)) continue;
        if (kj->Stat().IsAutoMoveByAilment()) {
            if (!moved) moved = kj;
            continue;
        }
        co_await Seq_AilmentDamage_BurnAndFrozen(kj);
        m_Skills.CheckSkillBoot_WaitSelect(kj, std::exchange(isFirst, false));
        kj->FixedGridPoint = CellOf(m_Field, *kj);
        kj->IsActionEnd(true);
        m_Field.m_GridMap->AddAttribute(kj->FixedGridPoint, GridMap::Attribute::EXIST_FINISH);
    }
    // Who else of this half can act does so first: the end of the phase sees to that.
    auto& list = m_Field.m_KaijuList;
    auto next = std::find_if(list.begin(), list.end(), [&](auto& kj) {
        return moved ? kj == moved : kj->GetPlayerSideForUI() != PlayerSide::Player && !kj->IsDead() && !m_Field.IsActionEnd(*kj);
    });
    if (next != list.end()) m_Field.m_GridCurrentChr = static_cast<int>(next - list.begin());
    ChangeGridMapState(moved ? State::SELECTED : State::PHASE_END);
}
