// The first two battles and the first hero special attack are led by a script. It waits for numbered commands; here stands which
// deed of the player answers which of them, and what he may not do meanwhile.
#pragma once
#include "battle/BattleField.h"

class BattleClock;
class BattleFlow;
class BattleHud;
class BattleStage;
class BattleVitals;

class BattleTutorial {
public:
    using KaijuRef = engine::Ref<KaijuModel>;
    BattleTutorial(BattleField& field, BattleHud& hud, BattleClock& clock, BattleStage& stage, BattleFlow& flow, BattleVitals& vitals)
        : m_Field(field), m_Hud(hud), m_Clock(clock), m_Stage(stage), m_Flow(flow), m_Vitals(vitals) {}

    bool IsLed(int no) const;                     // in that battle, with a script that speaks now
    bool AnswerTutorial(int no, int command);     // true: its script has waited for this, and goes on
    void AnswerLedBattle(int first, int second);  // the same deed has a number in each of the first two

    // ---- What he may do meanwhile
    bool MayChoose() const { return !m_Field.IsLedTurn(); }              // other units, other targets; and take back what he has chosen
    bool MayChangeUnit() const { return !m_Field.IsTutorialBattle(2); }  // that acts
    bool MayOpenPages() const { return MayChoose() && !IsLed(3); }
    bool LearnsSpecialAttack() const { return m_Field.IsTutorialBattle(2); }        // each attack is one
    bool WaitsForHero() const { return IsLed(3) && m_Field.m_GridTurnCount == 1; }  // and for nothing else
    bool WaitsForAutoPlay() const;

    // ---- A unit's move
    void BeginTutorialMove(const KaijuRef& kj);
    bool DoesTutorialLetMove();
    bool DoesTutorialLetWalk(const KaijuModel& kj, const GridMap::Point2& cell);
    bool DoesTutorialLetAttack(const KaijuModel& unit) const;
    bool DoesTutorialLetPlace(const KaijuRef& kj, int pick);  // before the battle: as the first or the second one
    void EndPlayerPhaseInTutorial(const KaijuRef& kj);
    bool DoesTutorialLetGoOn();  // after a special attack

    // ---- The hero special attack
    void BeginGeldaTutorial(const KaijuRef& curChr);
    bool EndGeldaTutorial();  // false while the script goes on

private:
    BattleField& m_Field;
    BattleHud& m_Hud;
    BattleClock& m_Clock;
    BattleStage& m_Stage;
    BattleFlow& m_Flow;
    BattleVitals& m_Vitals;
};
