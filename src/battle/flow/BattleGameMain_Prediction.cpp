// The attack that is foretold: the panel tells what it would do, the player changes the target, confirms or goes back.
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Aim.h"
#include "battle/rules/Cells.h"
#include "battle/ui/UIAttackEstimateData.h"
#include "engine/Animator.h"
#include "masterdata/DBCharaParam.h"
#include "system/TutorialMgr.h"

using engine::Ref;
using MoveState = KaijuModel::MoveState;
using Estimate = UIBattle::UIAttackEstimateData;
using Kind = Estimate::ESTIMATE_KIND;

// Foretells an attack and passes it on once it is decided. CreateAttackTargetList must come before
// StartAttackPrediction, as the front of its list becomes the first focus. The prediction state
// then fills the panel with estimates, lets the player switch between the listed targets, and ends
// in DecideTarget or goes back to MOVING. An automatic unit decides by itself after a short wait.
// The methods share m_Plan: the targets, the focus, the kind of attack and the cell it comes from.
static constexpr float AutoWait = 2;  // seconds for which the panel shows what a unit has chosen by itself

// ---- Whom ----------------------------------------------------------------------------------------

void BattleGameMain::CreateAttackTargetList(bool isSp, const Ref<BattleObjectBase>& first, bool is1stOnly) {
    auto& list = m_Plan.m_AttackTargetList;
    list.clear();
    // The chosen target goes in front and is skipped in the loop below, so it isn't listed twice.
    // With B chosen and A and C also in reach, the list is B, A, C.
    if (first) list.push_back(first);
    if (is1stOnly) return;
    for (auto& kj : m_Field.m_KaijuList)
        if (kj != first && IsEnableAttackTo(m_Field, *kj, isSp)) list.push_back(kj);
}

void BattleGameMain::StartAttackPrediction(const KaijuRef& attacker, const Ref<BattleObjectBase>& target, const Point2& cell,
                                           bool isSpAttack) {
    m_Hud.CloseAttackSelectCommand();
    // A special attack needs a unit as its target; against a stage object the attack counts as
    // normal, even if isSpAttack is true.
    m_Plan.m_IsAttackPredictionSp = isSpAttack && target->GetKaijuModel();
    PlayCommonSE(COMMON_SE::SELECT);
    m_Plan.m_IsForceSkipAttackScene = false;
    CloseBattleAttackSelect(false);
    m_Hud.SetVisibleOptions(true);
    m_Hud.ChangeDispMode(BattleHud::DISP_MODE::ATTACK_PREDICTION);
    if (auto& camera = m_Stage.m_CameraControll) {
        // The camera looks at the middle between the two, raised by 1.5: positions (0,0,0) and
        // (4,0,2) give (2,1.5,1).
        auto between = (attacker->Place().Position() + target->GetTransform()->Place().Position()) * 0.5f + engine::Vector3(0, 1.5f, 0);
        camera->ChangeFocusPos(IsTpsCamera() ? between : GetAttackFocusPos(m_Field, m_Plan.m_AttackTargetList, *target, cell), false);
    }
    // The range is worked out from the cell the attack will come from, because the attacker may
    // still be walking there.
    if (m_Plan.m_IsAttackPredictionSp) UpdateCurrentSpAttackRange(target->GetGridPoint(), cell, *attacker);
    ClearGridAttributeEnemyMove();
    m_Plan.m_AttackPredictionPlayerPoint = cell;
    ChangeGridMapState(State::ATTACK_PREDICTION);
    AnswerTutorial(1, 5);
    AnswerTutorial(2, 5);
    // This has to follow CloseBattleAttackSelect, which gives the camera control back.
    if (IsLedBattle() && m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(false);
}
// Both attacks would reach it: the chosen one counts.
void BattleGameMain::SelectAttackPrediciton(const KaijuRef& kj, const Ref<BattleObjectBase>& focus) {
    bool isSp = IsPlayerAttackRangeSp(m_Field, *kj);
    m_Hud.CloseAttackSelectCommand();
    for (auto& unit : m_Field.m_KaijuList) m_Hud.ShowAttackLabel(*unit, !isSp, isSp);
    WalkAndAttack(kj, focus, isSp, false);
}

// ---- What it would do ------------------------------------------------------------------------------

namespace {

Estimate EstimateOf(const KaijuModel& kj) {
    Estimate e;
    e.m_NickName = kj.Name();
    e.m_Level = kj.Level();
    e.m_PlayerSide = kj.GetPlayerSideForUI();
    e.m_MemberIndex = kj.UIStatusIndex();
    e.m_Hp = kj.CurHP();
    e.m_Hp_Max = kj.MaxHP();
    // Without a Param, the id and the compatibility type keep their defaults and the rest is still
    // filled in.
    if (auto& param = kj.Stat().Param) {
        e.m_ID = param->m_Id;
        e.m_CompatibilityType = param->m_CompatibilityType;
    }
    return e;
}

Estimate EstimateOf(const KaijuModel& atk, const StageObject& obj) {
    Estimate e;
    // The object is shown on the side opposite the attacker, whoever owns it, and the icon sheet
    // follows from the same test.
    bool isShownRight = atk.GetPlayerSideForUI() == PlayerSide::Player;
    auto& param = *obj.Param();
    const char* picture = param.IsEnemyBase() ? "BASE_2P_00" : param.IsPlayerBase() ? "BASE_1P_00" : "OBJ0_00";
    std::string sheet = isShownRight ? "img_ui_IconKaijuA_R" : "img_ui_IconKaijuA_L";
    // For a player's attack on the enemy base the path ends in
    // img_ui_IconKaijuA_R/img_ui_IconKaijuA_R_BASE_2P_00.
    e.m_ExtraPath = Str("UI/Common/Icon/IconKaijuA/Materials/", sheet, "/", sheet, "_", picture);
    e.m_NickName = obj.Name();
    e.m_PlayerSide = isShownRight ? PlayerSide::Enemy : PlayerSide::Player;
    e.m_MemberIndex = obj.UIStatusIndex();
    e.m_HitDamage = CalcNormalAttackDamageToStageObject(atk, obj, false, true);
    e.m_Hp = obj.CurHP();
    e.m_Hp_Max = obj.MaxHP();
    return e;
}

}  // namespace

UIBattle::UIAttackEstimateData EstimateAttack(const BattleField& f, const Attack& a) {
    Estimate e = EstimateOf(a.def);
    auto rate = CalcHitRate(a.atk, a.def, a.isSp);
    e.m_HitRate = rate.rate;
    e.m_HitRateAdjShortRange = rate.adjShortRange;
    e.m_HitRateAdjSpAttack = rate.adjSp;
    e.m_HitRateAdjContinuousAttackedCount = rate.adjAttackCount;
    // The attack being foretold is counted too, so a unit not attacked so far shows 1.
    e.m_ContinuousAttackedCount = a.def.Stat().ContinuousAttackedCount + 1;
    e.m_HitDamage = a.isSp ? CalcSpAttackDamage(a.atk, a.def, false, true, a.isGsp) : CalcNormalAttackDamage(a.atk, a.def, false, true);
    // Guard comes before counter, so a unit that could do both is shown with guard alone. If the
    // guard check fails, the counter still gets its turn.
    if (auto guard = a.def.Stat().GetGuardSkill(true); guard && IsGuardCheckEnable(a.def)) {
        e.m_PredictionKind = Kind::GUARD;
        e.m_SkillRate = guard->m_TriggerRate;
    } else if (auto counter = a.def.Stat().GetCounterSkill(true); counter && !a.ignoreCounter && IsCounterCheckEnable(f, a)) {
        e.m_PredictionKind = Kind::COUNTER;
        e.m_SkillRate = counter->m_TriggerRate;
        // The roles are swapped here: the defender strikes back with a normal attack, even against
        // a special one.
        e.m_CounterDamage = CalcNormalAttackDamage(a.def, a.atk, false, true);
    }
    return e;
}

void BattleGameMain::ShowPrediction(const KaijuModel& atk, bool isGsp) {
    // The attacker is entry 0, and the targets follow in the order of the target list.
    std::vector<Estimate> list{EstimateOf(atk)};
    list[0].m_PredictionKind = Kind::ATTACK;
    // A hero has no place in a half: he fights for the acting one.
    list[0].m_PlayerSide = m_Field.CurrentChr()->GetPlayerSideForUI();
    if (isGsp) list[0].m_Level = m_Field.m_GeldaSpCharaData->SpAttackLevel();
    for (auto& target : m_Plan.m_AttackTargetList) {
        if (auto def = target->GetKaijuModel())
            list.push_back(EstimateAttack(m_Field, {.atk = atk,
                                                    .def = *def,
                                                    .isSp = m_Plan.m_IsAttackPredictionSp,
                                                    .isGsp = isGsp,
                                                    .ignoreCounter = isGsp,
                                                    .atkPoint = m_Plan.m_AttackPredictionPlayerPoint}));
        else if (auto obj = target.As<StageObject>()) list.push_back(EstimateOf(atk, *obj));
    }
    m_Hud.ShowEstimate(list, m_Plan.m_IsAttackPredictionSp);
}

// ---- The panel -----------------------------------------------------------------------------------

void BattleGameMain::GridMapState_AttackPrediction() {
    auto atk = m_Field.CurrentChr();
    if (m_GridMapState.Is1stUpdate()) {
        // The mode is remembered at the start so that a later update can tell that auto play was
        // switched off in between.
        m_Plan.m_IsAttackPredictionPrevAuto = atk->IsAutoMove();
        m_Plan.m_AttackTargetFocus = m_Plan.m_AttackTargetList.front();
        m_Hud.UITeamStatusOUT();
        m_Hud.OpenEstimate(!atk->IsAutoMove());
        ShowPrediction(*atk);
        if (auto unit = m_Plan.m_AttackTargetFocus->GetKaijuModel(); unit && atk->IsAutoMove())
            m_Hud.DecideAttackTarget(unit, m_Plan.m_IsAttackPredictionSp);
    }
    bool isAuto = atk->IsAutoMove();
    // Entering the state again makes its first update run once more, which opens the panel with
    // the player's choice enabled.
    if (!isAuto && m_Plan.m_IsAttackPredictionPrevAuto && atk->GetPlayerSideForUI() == PlayerSide::Player)
        return ChangeGridMapState(State::ATTACK_PREDICTION);  // auto play was switched off: the player decides
    // For a special attack the range set by UpdateCurrentSpAttackRange is left as it is.
    if (!m_Plan.m_IsAttackPredictionSp) UpdateCurrentMoveRangeAll(atk, true);
    FaceEachOther(*atk, *m_Plan.m_AttackTargetFocus);
    if (isAuto) {
        if (m_GridMapState.StepTime() >= AutoWait) DecideTarget(atk, m_Plan.m_AttackTargetFocus);
        return;
    }
    // A press on the panel is not also read as a tap on the field behind it.
    auto tap = m_Hud.IsEstimatePushed() || IsLedBattle() ? std::nullopt : GetTap();
    Ref<BattleObjectBase> target = tap && tap->unit ? Ref<BattleObjectBase>(tap->unit) : m_Hud.EstimatedTarget(m_Plan.m_AttackTargetList);
    auto& list = m_Plan.m_AttackTargetList;
    // A tapped unit counts only if it is in the target list, and choosing the present focus again
    // changes nothing.
    if (target && target != m_Plan.m_AttackTargetFocus && std::find(list.begin(), list.end(), target) != list.end())
        SwitchTarget(atk, target);

    // The command is read after the switch, so an attack ordered in the same update goes to the
    // new focus.
    switch (m_Hud.EstimateCmd()) {
        case BattleHud::ESTIMATE_CMD::NONE: return;
        case BattleHud::ESTIMATE_CMD::ATTACK: PlayCommonSE(COMMON_SE::DECIDE); return DecideTarget(atk, m_Plan.m_AttackTargetFocus);
        case BattleHud::ESTIMATE_CMD::CANCEL:
            if (IsLedBattle()) return;
            PlayCommonSE(COMMON_SE::CANCEL);
            m_Hud.CloseEstimate();
            m_Plan.m_AttackTargetList.clear();
            m_Hud.SetVisibleOptions(true);
            m_Hud.ChangeDispMode(BattleHud::DISP_MODE::FIELD);
            m_Hud.UITeamStatusIN();
            // The unit returns to its FixedGridPoint and becomes Idle, so MOVING starts without
            // opening the wait popup.
            MoveCancel(atk);
            LookAt(atk);
            return ChangeGridMapState(State::MOVING);
    }
}

void BattleGameMain::FaceEachOther(KaijuModel& atk, BattleObjectBase& target) {
    auto model = target.GetTransform();
    // While the unit walks, neither of them is turned.
    if (!model || (atk.GetMoveState() != MoveState::Idle && atk.GetMoveState() != MoveState::MoveGridEnd)) return;
    atk.Place().LookAt(model->Place().Position());
    // A target whose model has no Animator keeps its direction, and only the attacker turns.
    if (model->Get<engine::Animator>()) model->Place().LookAt(atk.Place().Position());
}

// It goes where it can attack the new target from.
void BattleGameMain::SwitchTarget(const KaijuRef& atk, const Ref<BattleObjectBase>& target) {
    bool isSp = m_Plan.m_IsAttackPredictionSp;
    auto& grid = *m_Field.m_GridMap;
    Point2 goal = CellOf(m_Field, *atk);
    auto route = SearchAttackRoute(m_Field, *atk, {target}, isSp, true);
    bool isWalking = atk->MoveEndGridPoint.IsValid();
    // A walking unit that finds no route keeps its old target, and the panel's selection is set
    // back to match.
    if (route.empty() && isWalking) return m_Hud.SelectEstimate(*m_Plan.m_AttackTargetFocus);  // first it arrives
    // An empty route has two meanings here: IsNone() tells that the target can be attacked from
    // this cell, otherwise no way was found from it.
    bool isInReach = route.IsNone();
    if (!isInReach && route.empty()) {
        // From where it began there may be a way: it goes back first.
        auto here = atk->Place().Position();
        // The unit is moved for the length of the search only, so that the route is sought from
        // its starting cell. Its position is restored right after.
        atk->Place().SetPosition(grid.GetPosFromPoint(atk->FixedGridPoint));
        auto onwards = SearchAttackRoute(m_Field, *atk, {target}, isSp, false);
        atk->Place().SetPosition(here);
        auto back = grid.GetRoute(goal, atk->FixedGridPoint, GridMap::Attribute::ATTACK_RANGE);
        if (onwards.empty()) Log::Warning("Invalid AttackPrediction2");
        else if (back.empty()) Log::Warning("Invalid AttackPrediction1");
        else {
            // The way back and the way onwards become one walk: back through B to A, then on
            // through C to D, makes B, A, C, D with D as the goal.
            route = back;
            route.insert(route.end(), onwards.begin(), onwards.end());
        }
    }
    if (!route.empty()) {
        atk->StartMoveGrid(m_Field.m_GridMap, route);
        PlayCommonSE(COMMON_SE::MOVE_POINT);
        goal = route.back();
    }
    m_Plan.m_AttackTargetFocus = target;
    // ShowPrediction reads this cell as the point of attack, so it must be set before the
    // estimates are made anew.
    m_Move.m_GridCurrentGoal = m_Plan.m_AttackPredictionPlayerPoint = goal;
    ShowPrediction(*atk);
    m_Hud.SelectEstimate(*target);
    m_Hud.SelectMember(*target);
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeFocusChr(target->GetTransform(), false);
    if (isSp) UpdateCurrentSpAttackRange(target->GetGridPoint(), goal, *atk);
}

void BattleGameMain::DecideTarget(const KaijuRef& atk, const Ref<BattleObjectBase>& target) {
    auto def = target->GetKaijuModel();
    m_Skills.m_SkillAttackChar = atk;
    m_Skills.m_SkillAttackTargetChar = def;
    // The panel is locked as soon as the target is decided.
    m_Hud.SetEstimateEnable(false);
    if (!def) {
        // A stage object takes no other units into the damage, so a list left from an earlier
        // attack is emptied before BREAK_OBJECT.
        m_Skills.m_SkillAttackRangeDamageCharList.clear();
        return ChangeGridMapState(State::BREAK_OBJECT);
    }
    // The units that are hit along with the target are worked out now, and the attack finds them
    // in m_Skills together with attacker and target.
    m_Skills.m_SkillAttackRangeDamageCharList = CreateRangeDamageCharList(m_Field, *atk, *def, m_Plan.m_IsAttackPredictionSp);
    CutSceneSetActor(atk, def);
    m_Hud.DecideAttackTarget(def, m_Plan.m_IsAttackPredictionSp);
    m_Plan.m_AttackTargetList.clear();
    ChangeGridMapState(State::ATTACK_WAIT);
    AnswerTutorial(1, 6);
    AnswerTutorial(2, 6);
}
void BattleGameMain::CloseBattleAttackSelect(bool enableTeamStatus) {
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(true);
    // The switch applies to the player's side alone; StartAttackPrediction passes false, so
    // members can't be selected there while the panel is open.
    m_Hud.SetSelectEnable(enableTeamStatus, PlayerSide::Player);
}
