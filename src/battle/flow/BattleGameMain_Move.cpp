// A unit's turn on the field: it is selected, walks, and attacks or waits.
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Aim.h"
#include "battle/rules/Cells.h"
#include "masterdata/DBCharaParam.h"
#include "system/TutorialMgr.h"

using A = GridMap::Attribute;
using engine::Ref;
using MoveState = KaijuModel::MoveState;
using DispMode = BattleHud::DISP_MODE;

// Carries the acting unit through its turn as a set of states, whose handlers run again on later
// updates until they change the state. SELECTED prepares the unit, MOVING takes taps or ends an
// automatic walk, and COMMAND_SELECT waits for the popup's answer. From there the turn goes to
// DECIDE_WAIT, to a manual skill or, through StartAttackPrediction, to the foretold attack. The
// handlers share the current unit of m_Field, the walking goal in m_Move and the one played
// sequence that IsPlayed() asks about. Until the action ends, MoveCancel can put the unit back on
// its FixedGridPoint.
static bool IsHelpless(const KaijuModel& kj) { return kj.Stat().IsFainted() || kj.Stat().IsStone() || kj.Stat().IsParalysed(); }

// ---- Selected ----------------------------------------------------------------------------------

void BattleGameMain::GridMapState_Selected() {
    auto curChr = m_Field.CurrentChr();
    if (m_GridMapState.Is1stUpdate()) {
        m_Hud.ChangeDispMode(DispMode::FIELD);
        BeginGeldaTutorial(curChr);
        // Stopping the earlier sequence before the ailment one starts lets IsPlayed() below speak
        // of the latter alone.
        m_Playing.Stop();
        // A helpless unit gets its ailment damage here because it reaches neither DECIDE_WAIT nor
        // EndAutoMove, where the others get theirs.
        if (!curChr->IsDead() && IsHelpless(*curChr)) Play(Seq_AilmentDamage_BurnAndFrozen(curChr));
        for (auto& kj : m_Field.m_KaijuList)
            m_Hud.EnableSkillButton(
                *kj, !kj->IsDead() && !m_Field.IsActionEnd(*kj) && !m_Skills.GetManualSkillList(*kj, Skill::Timing::ManualOnMove).empty());
    }
    m_Hud.ResetAttackSelectCommand(curChr);
    UpdateMoveThroughSetting(curChr);
    if (!UpdateCurrentMoveRangeAll(curChr, true)) return ChangeGridMapState(State::SELECTED, true);
    // The unit stays in this state, returning on each update, until the ailment sequence is over.
    // Then its action is ended without its having moved.
    if (IsHelpless(*curChr)) {
        if (!IsPlayed()) return;
        curChr->Stat().OnActionEnd();
        return ChangeGridMapState(State::SELECTED, true);
    }
    // Automatic units have their skill button asked here, since GridMapState_Moving returns for
    // them before its own check. A booted skill has already changed the state, so nothing below
    // may run.
    if (curChr->IsAutoMove() && checkManualSkillBoot(curChr)) return;

    // With no valid goal, the first tap on a cell is not taken for the second tap that warps the
    // unit.
    m_Move.m_GridCurrentGoal = Point2::Invalid;
    // MOVING is set before the automatic choice, because AttackFromHere goes on to
    // ATTACK_PREDICTION and that later change must stand.
    ChangeGridMapState(State::MOVING);
    m_Hud.UITeamStatusIN();
    m_Hud.SetSelectEnable(true);
    m_Hud.UpdateUITeamStatusAll();
    if (!curChr->IsAutoMove()) curChr->PlaySE(KaijuModel::UniqueSE::Roar);
    LookAt(curChr);
    for (auto& kj : m_Field.m_KaijuList) m_Hud.ShowPointer(*kj, kj == curChr && curChr->PlayerSide() == PlayerSide::Player);
    if (!curChr->IsAutoMove()) return;
    auto choice = SelectAttackTargetAuto(m_Field, *curChr, CreateAimTargetList(m_Field, *curChr), true);
    // With neither a target nor a route, the unit counts as arrived where it stands.
    // GridMapState_Moving then finds MoveGridEnd and lets EndAutoMove finish its action.
    if (choice.target || choice.route.empty()) curChr->ChangeMove(MoveState::MoveGridEnd);
    if (choice.target) AttackFromHere(curChr, choice.target, choice.isSp);
    else if (!choice.route.empty()) curChr->StartMoveGrid(m_Field.m_GridMap, choice.route);
}

void BattleGameMain::AttackFromHere(const KaijuRef& kj, const Ref<BattleObjectBase>& target, bool isSp) {
    // The list has to be filled first: StartAttackPrediction uses it for the camera, and the
    // prediction state takes its front as the focus.
    CreateAttackTargetList(isSp, target, true);
    StartAttackPrediction(kj, target, CellOf(m_Field, *kj), isSp);
}

// ---- Moving ------------------------------------------------------------------------------------

void BattleGameMain::GridMapState_Moving() {
    auto kj = m_Field.CurrentChr();
    if (m_GridMapState.Is1stUpdate()) {
        m_Move.m_IsCoroutineExec = false;
        m_Hud.SetSelectEnable(true);
        m_Hud.ChangeDispMode(DispMode::FIELD);
        BeginTutorialMove(kj);
    }
    bool isChoosing = kj->PlayerSide() == PlayerSide::Player && UpdateAttackChoice(kj);
    UpdateCurrentMoveRangeAll(kj, true);
    if (m_Gate.m_IsTurnEndWindow) return MoveCancel(kj);
    if (isChoosing || IsDisable3DControl() || !DoesTutorialLetMove()) return;
    if (kj->GetMoveState() == MoveState::MoveGridEnd) {
        // The flag keeps EndAutoMove going if auto play is switched off while the ailment sequence
        // runs. Otherwise m_IsControl would stay false, as it is set back there.
        if (kj->IsAutoMove() || m_Move.m_IsCoroutineExec) return EndAutoMove(kj);
        if (m_Hud.OpenWaitCmd()) {
            AnswerTutorial(1, 2);
            AnswerTutorial(2, 2);
            return ChangeGridMapState(State::COMMAND_SELECT);
        }
    }
    if (BeginGeldaSp(kj) || (IsLed(3) && m_Field.m_GridTurnCount == 1)) return;
    if (kj->IsAutoMove()) {
        // An idle unit that has become automatic goes back to SELECTED, where its target or route
        // is chosen. The current unit stays the same.
        if (kj->GetMoveState() == MoveState::Idle) ChangeGridMapState(State::SELECTED);
        return;
    }
    if (!m_Gate.m_IsControl || (m_Stage.m_CameraControll && m_Stage.m_CameraControll->IsControlWait())) return;
    // The outer value tells that a member was tapped, while the unit inside it can still be null,
    // which SelectOwnMember checks.
    if (auto member = m_Hud.TappedMember(PlayerSide::Player)) return SelectOwnMember(kj, *member);
    if (kj->PlayerSide() == PlayerSide::Player && checkManualSkillBoot(kj)) return;
    if (auto member = m_Hud.TappedMember(PlayerSide::Enemy)) {
        if (IsLedBattle()) return;
        if (*member && !(*member)->IsDead()) {
            LookAt(*member);
            UpdateEnemyMoveRange(*member);
            (*member)->PlaySE(KaijuModel::UniqueSE::Roar);
        }
        return MoveCancel(kj);
    }
    auto tap = GetTap();
    if (!tap) return;
    // The first tap on a cell starts the walk and stores the cell as the goal. A second tap on it,
    // say on (3,4) twice, skips the rest of the walk: the unit is put there with MoveGridEnd, and
    // the next updates can open the wait popup.
    if (tap->cell == m_Move.m_GridCurrentGoal) {
        if (!IsLedBattle()) WarpKaiju(kj, tap->cell);
    } else if (!TapTarget(kj, *tap)) {
        WalkTo(kj, tap->cell, CellOf(m_Field, *kj));
    }
}

// It attacks from where it has arrived, or its action ends.
void BattleGameMain::EndAutoMove(const KaijuRef& kj) {
    // It works in two phases. The first call attacks if it can, or else plays the ailment
    // sequence, sets the flag and takes control away. Later calls come here with the flag set and
    // wait for the sequence to finish.
    if (!m_Move.m_IsCoroutineExec) {
        auto choice = SelectAttackTargetAuto(m_Field, *kj, CreateAimTargetList(m_Field, *kj), false);
        if (choice.target) return AttackFromHere(kj, choice.target, choice.isSp);
        Play(Seq_AilmentDamage_BurnAndFrozen(kj));
        m_Move.m_IsCoroutineExec = true;
        m_Gate.m_IsControl = false;
    }
    if (!IsPlayed()) return;
    m_Move.m_IsCoroutineExec = false;
    m_Gate.m_IsControl = true;
    m_Skills.CheckSkillBoot_WaitSelect(kj, true);
    ChangeGridMapState(State::SELECTED, true);
}

void BattleGameMain::SelectOwnMember(const KaijuRef& kj, const KaijuRef& member) {
    if (IsLedBattle() || !member) return;
    if (!member->IsDead()) LookAt(member);
    // While a unit of the other side acts, a tap on a member moves the camera but changes neither
    // the walk nor the current unit.
    if (kj->GetPlayerSideForUI() != PlayerSide::Player) return;
    // The walk is undone before ChangeNextCharacter, because WarpKaiju clears the goal just for
    // the unit that is current at that moment.
    if (member != kj) MoveCancel(kj);
    if (!member->IsDead() && !m_Field.IsActionEnd(*member) && ChangeNextCharacter(false, member)) ChangeGridMapState(State::SELECTED);
}

// True when a tap on a unit or stage object has had its effect.
bool BattleGameMain::TapTarget(const KaijuRef& kj, const FieldTap& tap) {
    // Both MOVING and COMMAND_SELECT come here. False means that the tap hit neither object nor
    // unit, and the caller then treats it as a tap on the ground.
    bool isCommand = GetState() == State::COMMAND_SELECT;  // the command popup is open
    if (tap.object) {
        if (isCommand) m_Hud.CloseBattleCmd(false);
        if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeFocusChr(tap.object->GetTransform(), false);
        m_Hud.SelectMember(*tap.object);
        // Stage objects are attacked normally and alone in the target list, hence isSp false and
        // is1stOnly true.
        if (IsEnableAttackTo(m_Field, *tap.object, false)) WalkAndAttack(kj, Ref(tap.object.get()), false, true);
        else if (isCommand) CancelCommand(kj);
        return true;
    }
    auto& unit = tap.unit;
    if (!unit) return false;
    // A tap on the acting unit itself is used up here, so the open popup stays as it is.
    if (unit == kj && isCommand) return true;
    if (!IsLedBattle()) LookAt(unit);
    m_Hud.SelectMember(*unit);
    if (unit == kj) {
        if (!IsLedBattle() && m_Hud.OpenWaitCmd()) ChangeGridMapState(State::COMMAND_SELECT);
        return true;
    }
    if (unit->PlayerSide() == kj->PlayerSide()) {
        MoveCancel(kj);
        // CancelCommand sets MOVING, which remains if the tapped unit can't take over. If it can,
        // SELECTED replaces it below.
        if (isCommand) CancelCommand(kj);
        if (IsTutorialBattle(2) || m_Field.IsActionEnd(*unit) || !ChangeNextCharacter(false, unit)) return true;
        unit->PlaySE(KaijuModel::UniqueSE::Roar);
        ChangeGridMapState(State::SELECTED);
        return true;
    }
    if (IsLedBattle()) return AttackInTutorial(kj, unit);
    if (isCommand) m_Hud.CloseBattleCmd(false);
    AttackTapped(kj, unit, isCommand);
    return true;
}
void BattleGameMain::AttackTapped(const KaijuRef& kj, const KaijuRef& unit, bool isCommand) {
    unit->PlaySE(KaijuModel::UniqueSE::Roar);
    UpdateEnemyMoveRange(unit);
    bool isSp = IsEnableAttackTo(m_Field, *unit, true), isNormal = IsEnableAttackTo(m_Field, *unit, false);
    if (isSp && isNormal) return SelectAttackPrediciton(kj, unit);
    // Both being true was handled above, so just one holds here and isSp alone names the kind of
    // attack. With isSp false, the normal attack is the possible one.
    if (isSp || isNormal) return WalkAndAttack(kj, unit, isSp, false);
    MoveCancel(kj);
    if (isCommand) CancelCommand(kj);
}
// Without the popup there is nothing to command: the unit moves anew.
void BattleGameMain::CancelCommand(const KaijuRef& kj) {
    // The unit must be Idle before MOVING begins again. Left at MoveGridEnd, it would have the
    // popup opened for it once more.
    MoveCancel(kj);
    m_Hud.CloseBattleCmd(true);
    ChangeGridMapState(State::MOVING);
}

// First to a cell from which it can attack, unless it stands on one.
void BattleGameMain::WalkAndAttack(const KaijuRef& kj, const Ref<BattleObjectBase>& target, bool isSp, bool is1stOnly) {
    // This is the cell the attack will come from. It becomes the end of the route if the unit has
    // to walk, as the prediction opens while it is still on its way.
    Point2 cell = CellOf(m_Field, *kj);
    auto route = SearchAttackRoute(m_Field, *kj, {target}, isSp, true);
    if (!route.empty()) {
        StartWalk(kj, cell, route.back());
        cell = route.back();
    } else if (kj->GetMoveState() == MoveState::MoveGrid) {
        kj->StartMoveGrid(m_Field.m_GridMap, {cell});  // it stops here
    }
    CreateAttackTargetList(isSp, target, is1stOnly);
    StartAttackPrediction(kj, target, cell, isSp);
}
bool BattleGameMain::StartWalk(const KaijuRef& kj, const Point2& from, const Point2& to) {
    if (!kj->StartMoveGrid(m_Field.m_GridMap, from, to)) return false;
    PlayCommonSE(COMMON_SE::MOVE_POINT);
    // The goal changes only after the walk has started, so a refused walk leaves the old one in
    // place.
    m_Move.m_GridCurrentGoal = to;
    return true;
}
// When the cell is in reach of the one it counts from.
bool BattleGameMain::WalkTo(const KaijuRef& kj, const Point2& cell, const Point2& reachFrom) {
    auto& grid = *m_Field.m_GridMap;
    // StartWalk stands last because it sets the unit going and stores the goal, so a cell that
    // fails an earlier test starts no walk. Reach is counted from reachFrom, but the walk itself
    // begins at the unit's present cell.
    if (!grid.IsEnableEnter(cell) || !grid.IsAttributeAll(cell, A::MOVE_RANGE) ||
        !grid.IsEnableToGo(reachFrom, cell, kj->Stat().GetMovability()) || !DoesTutorialLetWalk(*kj, cell) ||
        !StartWalk(kj, CellOf(m_Field, *kj), cell))
        return false;
    LookAt(kj);
    return true;
}

void BattleGameMain::MoveCancel(const KaijuRef& kj) {
    WarpKaiju(kj, kj->FixedGridPoint);
    // WarpKaiju leaves the current unit at MoveGridEnd, so Idle has to be set after it.
    kj->ChangeMove(MoveState::Idle);
}
void BattleGameMain::WarpKaiju(const KaijuRef& kj, const Point2& pt) {
    kj->Place().SetPosition(m_Field.m_GridMap->GetPosFromPoint(pt));
    // For another unit just the position changes, since the goal in m_Move belongs to the current
    // one.
    if (kj != m_Field.CurrentChr()) return;
    kj->ChangeMove(MoveState::MoveGridEnd);
    m_Move.m_GridCurrentGoal = Point2::Invalid;
}
void BattleGameMain::LookAt(const KaijuRef& kj) {
    auto& camera = m_Stage.m_CameraControll;
    if (camera && kj && camera->CurrentFocus() != kj->GetModel()) camera->ChangeFocusChr(kj->GetModel(), false);
}
bool BattleGameMain::IsDisable3DControl() const {
    return m_Gate.m_IsDetailScreen || m_Gate.m_IsTurnEndWindow || m_Gate.m_IsMenuWindow || m_Hud.IsAnyPush();
}
std::optional<FieldTap> BattleGameMain::GetTap() const { return m_Gate.m_IsPaused ? std::nullopt : m_Touch.GetTap(); }

// ---- Commands ----------------------------------------------------------------------------------

// True while the player chooses between the normal and the special attack.
bool BattleGameMain::UpdateAttackChoice(const KaijuRef& kj) {
    // An automatic unit, the other side and a led battle get no choice, and a selection still open
    // is closed for them.
    if (kj->PlayerSide() == PlayerSide::Player && !kj->IsAutoMove() && !IsLedBattle()) return m_Hud.UpdateAttackSelectCommand(kj);
    m_Hud.CloseAttackSelectCommand();
    return false;
}

void BattleGameMain::GridMapState_CommandSelect() {
    auto kj = m_Field.CurrentChr();
    if (IsLedBattle() && m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(false);
    bool isChoosing = UpdateAttackChoice(kj);
    UpdateCurrentMoveRangeAll(kj, true);
    if (isChoosing || IsDisable3DControl()) return;
    switch (m_Hud.WaitCmd()) {
        case BattleHud::WAIT_CMD::WAIT: return ChangeGridMapState(State::DECIDE_WAIT);
        case BattleHud::WAIT_CMD::CANCEL:
            if (IsLedBattle()) return;
            PlayCommonSE(COMMON_SE::CANCEL);
            CancelCommand(kj);
            return LookAt(kj);
        case BattleHud::WAIT_CMD::NONE: break;
    }
    auto tap = IsLedBattle() ? std::nullopt : GetTap();
    // Reach counts from FixedGridPoint, so cells already walked don't add to it: with a movability
    // of 3 and 2 cells walked, the new cell must still lie within 3 of the start. If TapTarget has
    // used the tap, it has set its own state, and the lines below must not run.
    if (!tap || TapTarget(kj, *tap) || !WalkTo(kj, tap->cell, kj->FixedGridPoint)) return;
    m_Hud.CloseBattleCmd(true);
    ChangeGridMapState(State::MOVING);
}

void BattleGameMain::GridMapState_DecideWait() {
    auto kj = m_Field.CurrentChr();
    if (m_GridMapState.Is1stUpdate()) {
        Play(Seq_AilmentDamage_BurnAndFrozen(kj));
        m_Hud.CloseBattleCmd(true);
        PlayCommonSE(COMMON_SE::WAIT_BUTTON);
    }
    // The action ends after the ailment sequence, and the skills for waiting are checked before
    // the turn moves on.
    if (!IsPlayed()) return;
    m_Skills.CheckSkillBoot_WaitSelect(kj, true);
    ChangeGridMapState(State::SELECTED, true);
    AnswerTutorial(1, 3);
    if (AnswerTutorial(2, 3)) EndPlayerPhaseInTutorial(kj);
}

// ---- Manual skills: they don't use up the unit's action ------------------------------------------

void BattleGameMain::GridMapState_ManualSkill() {
    // The current unit is by now the one that used the skill, so SELECTED goes on with it and it
    // can still act.
    if (IsPlayed()) ChangeGridMapState(State::SELECTED);
}
bool BattleGameMain::checkManualSkillBoot(const KaijuRef& curChr) {
    // No button is asked for while the menu window is open, or for a unit that belongs to neither
    // of the two sides.
    bool isOwn = curChr->PlayerSide() == PlayerSide::Player || curChr->PlayerSide() == PlayerSide::Enemy;
    auto booter = isOwn && !m_Gate.m_IsMenuWindow ? m_Hud.PressedSkillButton(curChr->PlayerSide(), curChr->IsAutoMove()) : nullptr;
    if (!booter) return false;
    m_Hud.SelectMember(*booter);
    if (!curChr->IsAutoMove()) {
        m_Hud.CloseBattleCmd(false);
        PlayCommonSE(COMMON_SE::SELECT);
    }
    // The acting unit goes back before the index below changes, as its goal is cleared only while
    // it is the current one.
    MoveCancel(curChr);
    auto& list = m_Field.m_KaijuList;
    // The current unit is kept as an index into the list, so a booter in third place gives 2.
    m_Field.m_GridCurrentChr = static_cast<int>(std::find(list.begin(), list.end(), booter) - list.begin());
    ChangeGridMapState(State::MANUAL_SKILL);
    Play(Seq_ManualSkillBoot(booter));
    return true;
}
