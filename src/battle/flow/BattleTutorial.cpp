#include "battle/flow/BattleTutorial.h"

#include "battle/flow/BattleClock.h"
#include "battle/flow/BattleFlow.h"
#include "battle/flow/BattleStage.h"
#include "battle/flow/BattleVitals.h"
#include "quest/start/QuestParamPfb.h"
#include "system/TutorialMgr.h"

using Tutorial = TutorialMgr;
using Step = Tutorial::BATTLE_STEP;

static constexpr int AUTO_PLAY = 10;  // what the second battle's script waits for at last

bool BattleTutorial::IsLed(int no) const { return m_Field.IsTutorialBattle(no) && Tutorial::I()->IsPlaying(); }
bool BattleTutorial::AnswerTutorial(int no, int command) {
    if (!IsLed(no) || Tutorial::I()->WaitCommandIndex() != command) return false;
    Tutorial::I()->WaitCommandEnd();
    return true;
}

void BattleTutorial::AnswerLedBattle(int first, int second) {
    AnswerTutorial(1, first);
    AnswerTutorial(2, second);
}

bool BattleTutorial::WaitsForAutoPlay() const { return IsLed(2) && Tutorial::I()->WaitCommandIndex() == AUTO_PLAY; }

// ---- A unit's move -----------------------------------------------------------------------------------

void BattleTutorial::BeginTutorialMove(const KaijuRef& kj) {
    if (!m_Field.IsLedBattle()) return;
    auto* tutorial = Tutorial::I();
    if (!tutorial->IsPlaying() && tutorial->PlayBattleStep(m_Field.IsTutorialBattle(1) ? Step::FirstBattleMain : Step::SecondBattleMain))
        m_Hud.AddTutorialCursorPosCommon();
    if (m_Field.m_GridTurnCount == 2) AnswerLedBattle(4, 4);
    if (IsLed(2) && m_Field.m_GridTurnCount == 1 && kj->PlayerSide() == PlayerSide::Player) {
        m_Vitals.ChangeSpPoint(static_cast<float>(kj->MaxSP()), kj, PlayerSide::Player);
        m_Field.m_SpAttackSelected[kj] = true;
    }
    m_Stage.SetControlable(false);
}
bool BattleTutorial::DoesTutorialLetMove() {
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
bool BattleTutorial::DoesTutorialLetWalk(const KaijuModel& kj, const GridMap::Point2& cell) {
    int no = m_Field.m_TutorialBattleNo;
    return !m_Field.IsLedBattle() || !IsLed(no) || m_Field.m_GridTurnCount > 2 ||
           (cell.x == kj.FixedGridPoint.x + 2 && AnswerTutorial(no, 1));
}
// From the second turn on, and in the second battle only the third enemy.
bool BattleTutorial::DoesTutorialLetAttack(const KaijuModel& unit) const {
    if (!m_Field.IsLedBattle()) return true;
    bool isMeant = m_Field.IsTutorialBattle(1) || (unit.GetPlayerSideForUI() == PlayerSide::Enemy && unit.UIStatusIndex() == 2);
    return isMeant && Tutorial::I()->IsWaitCommand() && m_Field.m_GridTurnCount >= 2;
}
bool BattleTutorial::DoesTutorialLetPlace(const KaijuRef& kj, int pick) {
    return !IsLed(2) ||
           (Tutorial::I()->IsWaitCommand() && kj == m_Field.GetTeamMember(PlayerSide::Player, pick) && AnswerTutorial(2, pick + 1));
}
// The rest of the team waits, and the enemies act.
void BattleTutorial::EndPlayerPhaseInTutorial(const KaijuRef& kj) {
    auto units = m_Field.m_KaijuList;
    for (auto& other : units) {
        if (other == kj || other->PlayerSide() != PlayerSide::Player) continue;
        other->Stat().OnActionEnd();
        m_Flow.ChangeNextCharacter(true);
    }
}
// After the special attack the script shows two of the buttons.
bool BattleTutorial::DoesTutorialLetGoOn() {
    if (!IsLed(2)) return true;
    switch (Tutorial::I()->WaitCommandIndex()) {
        case 7: AnswerTutorial(2, 7); return false;
        case 8: return false;
        case 9:
            m_Hud.ChangeDispMode(BattleHud::DISP_MODE::TUTORIAL2);
            AnswerTutorial(2, 9);
            return false;
        case AUTO_PLAY:
            if (!SystemSetting::m_IsAutoPlay) return false;
            m_Hud.DisableAutoPlay();
            AnswerTutorial(2, AUTO_PLAY);
            return true;
        default: return true;
    }
}

// ---- The hero special attack --------------------------------------------------------------------------

void BattleTutorial::BeginGeldaTutorial(const KaijuRef& curChr) {
    auto* tutorial = Tutorial::I();
    auto& quest = m_Field.m_QuestParam;
    if (tutorial->IsPlaying() || (quest && !quest->GetElem(0).IsAllowedGeldaSpTutorial()) || !m_Field.m_GeldaSpCharaData ||
        tutorial->IsGeldaSpTutorialFinished(Tutorial::GELDA_SP_STEP::Battle) || m_Field.IsTowerMode() ||
        !tutorial->PlayBattleStep(Step::GeldaSpBattleMain))
        return;
    m_Field.m_TutorialBattleNo = 3;
    m_Field.SetAutoPlay(false);
    m_Hud.ChangeDispMode(BattleHud::DISP_MODE::TUTORIAL);
    m_Clock.SetSpeed(GameSpeedMode::Default);
    m_Stage.SetControlable(false);
    if (auto& camera = m_Stage.m_CameraControll) camera->ChangeControlMode(BattleCamera::eControlMode::QuarterView, curChr->GetModel());
    m_Hud.AddTutorialCursorPosGSP();
}
bool BattleTutorial::EndGeldaTutorial() {
    if (!IsLed(3)) return true;
    if (AnswerTutorial(3, 4)) {
        m_Hud.EnableEstimateCancel();
        m_Field.SetAutoPlay(SystemSetting::m_IsAutoPlay);
        Tutorial::I()->SetGeldaSpTutorialFinished(Tutorial::GELDA_SP_STEP::Battle);
    }
    return false;
}
