// The buttons beside the field, and the windows that they open: the menu, the early end of a phase, the status pages.
#pragma once
#include "battle/flow/BattleParts.h"

class BattleAilments;
class BattleAttack;
class BattleEnd;
class BattleSettings;
namespace UIDetail {
struct DetailStatusData;
}

class BattleMenu : BattleParts {
public:
    BattleMenu(const BattleParts& parts, BattleSettings& settings, BattleAilments& ailments, BattleAttack& attack, BattleEnd& end)
        : BattleParts(parts), m_Settings(settings), m_Ailments(ailments), m_Attack(attack), m_End(end) {}
    bool CheckMenuButton();  // once a frame; true: a camera button has used it
    void SwitchButtons();    // after the states: each takes a press while that would do something
    BattleHud::MissionText GetMissionText() const;

private:
    void OnCameraButtonDown();
    Routine Seq_DispMenuWindow();
    Routine Seq_DispTurnEndWindow();
    Routine Seq_EndPlayerPhase();

    // ---- _Detail
    bool MayOpenDetail() const;
    bool CheckDetailScreen();
    Routine Seq_DispDetailScreen(KaijuRef target, bool isGeldaSp);
    UIDetail::DetailStatusData CreateDetailSpecGSP();

    BattleSettings& m_Settings;
    BattleAilments& m_Ailments;
    BattleAttack& m_Attack;
    BattleEnd& m_End;
};
