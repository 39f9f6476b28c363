// From the versus screen to the first turn: what a battle needs is loaded, and the player lets his units change places.
#pragma once
#include "battle/flow/BattleParts.h"

class BattleArrivals;
class BattleSettings;
class CommonSound;

class BattleOpening : BattleParts {
public:
    BattleOpening(const BattleParts& parts, BattleArrivals& arrivals, BattleSettings& settings)
        : BattleParts(parts), m_Arrivals(arrivals), m_Settings(settings) {}
    void Unload();
    void GridMapState_VsScreenIn();
    void GridMapState_VsScreenLoop();
    void GridMapState_Appear1();
    void GridMapState_Appear2();
    void GridMapState_Replace1();  // _Placement
    void GridMapState_Replace2();
    void GridMapState_TutorialBegin();
    void GridMapState_BattleStart();
    const KaijuRef& Lifted() const { return m_ReplaceChr; }  // waits for its new place

private:
    void InitGame();
    void TakeOverEnemyHp();
    Routine Seq_DispBattleStart();

    // ---- _Loading
    Routine LoadingOnVsScreen();
    Routine LoadModel();
    Routine LoadTeam(int firstSlot, PlayerSide side);
    Routine LoadPop(QuestPop pop);
    Routine LoadSound();
    Routine LoadStartScene(std::string path);
    std::shared_ptr<SimpleComponent<CommonSound>> m_CommonSound;
    int m_SoundID = -1;

    // ---- _Placement
    bool BeginReplace();
    bool PickInField();
    void ShowEnemyReach(const KaijuRef& enemy);
    bool ReplaceExec(const KaijuRef& tk, bool selectByUI);
    void EndReplaceAndBattleStart();
    KaijuRef m_ReplaceChr;

    BattleArrivals& m_Arrivals;
    BattleSettings& m_Settings;
};
