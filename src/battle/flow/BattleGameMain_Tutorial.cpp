// The first two battles and the first hero special attack are led by a script. It waits for numbered commands; here stands which
// deed of the player answers which of them, and what he may not do meanwhile.
#include "battle/flow/BattleGameMain.h"
#include "masterdata/DBCharaParam.h"
#include "system/TutorialMgr.h"
#include "units/QuestParamPfb.h"

using Tutorial = TutorialMgr;
using Step = Tutorial::BATTLE_STEP;

// With a script that speaks now.
bool BattleGameMain::IsLed(int no) const { return IsTutorialBattle(no) && Tutorial::I()->IsPlaying(); }
// The script of that battle waits for this command: it goes on.
bool BattleGameMain::AnswerTutorial(int no, int command) {
    if (!IsLed(no) || Tutorial::I()->WaitCommandIndex() != command) return false;
    Tutorial::I()->WaitCommandEnd();
    return true;
}

// ---- A unit's move -----------------------------------------------------------------------------------

void BattleGameMain::BeginTutorialMove(const KaijuRef& kj) {
    if (!IsLedBattle()) return;
    auto* tutorial = Tutorial::I();
    if (!tutorial->IsPlaying() && tutorial->PlayBattleStep(IsTutorialBattle(1) ? Step::FirstBattleMain : Step::SecondBattleMain))
        m_Hud.AddTutorialCursorPosCommon();
    if (m_Field.m_GridTurnCount == 2) {
        AnswerTutorial(1, 4);
        AnswerTutorial(2, 4);
    }
    if (IsLed(2) && m_Field.m_GridTurnCount == 1 && kj->PlayerSide() == PlayerSide::Player) {
        ChangeSpPoint(static_cast<float>(kj->MaxSP()), kj, PlayerSide::Player);
        m_Field.m_SpAttackSelected[kj] = true;
    }
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(false);
}
bool BattleGameMain::DoesTutorialLetMove() {
    if (IsLed(2) && m_Field.m_GridTurnCount == 1 && !Tutorial::I()->IsWaitCommand()) return false;
    if (!IsLed(3)) return true;
    if (Tutorial::I()->WaitCommandIndex() == 0) return false;
    if (AnswerTutorial(3, 1)) {
        m_Field.m_GeldaSpPoint = m_Field.GeldaSpCapacity();
        m_Hud.UpdateGeldaSpUIValue();
    }
    return true;
}
// Two cells ahead, when it is to be learnt.
bool BattleGameMain::DoesTutorialLetWalk(const KaijuModel& kj, const Point2& cell) {
    int no = m_Setup.m_TutorialBattleNo;
    return !IsLedBattle() || !IsLed(no) || m_Field.m_GridTurnCount > 2 || (cell.x == kj.FixedGridPoint.x + 2 && AnswerTutorial(no, 1));
}
// A tap on an enemy. True: it has had its effect.
bool BattleGameMain::AttackInTutorial(const KaijuRef& kj, const KaijuRef& unit) {
    if (!Tutorial::I()->IsWaitCommand() || m_Field.m_GridTurnCount < 2) return true;
    if (IsTutorialBattle(1)) {
        AttackTapped(kj, unit, false);
    } else if (unit->GetPlayerSideForUI() == PlayerSide::Enemy && unit->UIStatusIndex() == 2) {
        m_Plan.m_AttackTargetList = {unit};
        StartAttackPrediction(kj, unit, kj->FixedGridPoint, true);
    }
    return true;
}
// The rest of the team waits, and the enemies act.
void BattleGameMain::EndPlayerPhaseInTutorial(const KaijuRef& kj) {
    auto units = m_Field.m_KaijuList;
    for (auto& other : units) {
        if (other == kj || other->PlayerSide() != PlayerSide::Player) continue;
        other->Stat().OnActionEnd();
        ChangeNextCharacter(true);
    }
}
// After the special attack the script shows two of the buttons.
bool BattleGameMain::DoesTutorialLetGoOn() {
    if (!IsLed(2)) return true;
    switch (Tutorial::I()->WaitCommandIndex()) {
        case 7: AnswerTutorial(2, 7); return false;
        case 8: return false;
        case 9:
            m_Hud.ChangeDispMode(BattleHud::DISP_MODE::TUTORIAL2);
            AnswerTutorial(2, 9);
            return false;
        case 10:
            if (!SystemSetting::m_IsAutoPlay) return false;
            m_Hud.DisableAutoPlay();
            AnswerTutorial(2, 10);
            return true;
        default: return true;
    }
}

// ---- The hero special attack --------------------------------------------------------------------------

void BattleGameMain::BeginGeldaTutorial(const KaijuRef& curChr) {
    auto* tutorial = Tutorial::I();
    auto& quest = m_Field.m_QuestParam;
    if (tutorial->IsPlaying() || (quest && !quest->GetElem(0).IsAllowedGeldaSpTutorial()) || !m_Field.m_GeldaSpCharaData ||
        tutorial->IsGeldaSpTutorialFinished(Tutorial::GELDA_SP_STEP::Battle) || m_Field.IsTowerMode() ||
        !tutorial->PlayBattleStep(Step::GeldaSpBattleMain))
        return;
    m_Setup.m_TutorialBattleNo = 3;
    SetAutoPlay(false);
    m_Setup.m_GameSpeedMode = GameSpeedMode::Default;
    m_Hud.ChangeDispMode(BattleHud::DISP_MODE::TUTORIAL);
    RefreshGameSpeed();
    if (auto& camera = m_Stage.m_CameraControll) {
        camera->controlable(false);
        camera->ChangeControlMode(BattleCamera::eControlMode::QuarterView, curChr->GetModel());
    }
    m_Hud.AddTutorialCursorPosGSP();
}
// False while the script goes on.
bool BattleGameMain::EndGeldaTutorial() {
    if (!IsLed(3)) return true;
    if (AnswerTutorial(3, 4)) {
        m_Hud.EnableEstimateCancel();
        SetAutoPlay(SystemSetting::m_IsAutoPlay);
        Tutorial::I()->SetGeldaSpTutorialFinished(Tutorial::GELDA_SP_STEP::Battle);
    }
    return false;
}
