// The attack that is foretold: the panel tells what it would do, the player changes the target, confirms or goes back.
#include "battle/flow/BattleAttack.h"
#include "battle/rules/Aim.h"
#include "battle/rules/Cells.h"
#include "battle/ui/UIAttackEstimateData.h"
#include "engine/Animator.h"
#include "masterdata/DBCharaParam.h"
#include "units/rules/Sides.h"

using engine::Ref;
using MoveState = KaijuModel::MoveState;
using Estimate = UIBattle::UIAttackEstimateData;
using Kind = Estimate::ESTIMATE_KIND;

static constexpr float AutoWait = 2;  // seconds for which the panel shows what a unit has chosen by itself

// ---- Whom ----------------------------------------------------------------------------------------

void BattleAttack::StartAttackPrediction(const KaijuRef& attacker, const Ref<BattleObjectBase>& target, const Point2& cell, bool isSpAttack,
                                         bool is1stOnly) {
    m_AttackTargetList = {target};
    for (auto& kj : m_Field.m_KaijuList)
        if (!is1stOnly && kj != target && IsEnableAttackTo(m_Field, *kj, isSpAttack)) m_AttackTargetList.push_back(kj);
    m_IsAttackPredictionSp = isSpAttack && target->GetKaijuModel();
    m_AttackPredictionPlayerPoint = cell;
    PlayCommonSE(COMMON_SE::SELECT);
    m_Stage.SetControlable(true);
    m_Hud.SetVisibleOptions(true);
    auto between = (attacker->Place().Position() + target->GetTransform()->Place().Position()) * 0.5f + engine::Vector3(0, 1.5f, 0);
    m_Stage.Focus(m_Stage.IsTpsCamera() ? between : GetAttackFocusPos(m_Field, m_AttackTargetList, *target, cell));
    if (m_IsAttackPredictionSp) m_Marks.UpdateCurrentSpAttackRange(target->GetGridPoint(), cell, *attacker);
    m_Marks.ClearGridAttributeEnemyMove();
    m_Flow.ChangeGridMapState(State::ATTACK_PREDICTION);
    m_Tutorial.AnswerLedBattle(5, 5);
    if (!m_Tutorial.MayChoose()) m_Stage.SetControlable(false);
}

// ---- What it would do ------------------------------------------------------------------------------

namespace {

Estimate EstimateOf(const KaijuModel& kj) {
    Estimate e;
    e.m_NickName = kj.Name();
    e.m_Mark = MarkOf(kj);
    e.m_Level = kj.Level();
    e.m_PlayerSide = kj.GetPlayerSideForUI();
    e.m_MemberIndex = kj.UIStatusIndex();
    e.m_Hp = kj.CurHP();
    e.m_Hp_Max = kj.MaxHP();
    if (auto& param = kj.Stat().Param) {
        e.m_ID = param->m_Id;
        e.m_CompatibilityType = param->m_CompatibilityType;
    }
    return e;
}

Estimate EstimateOf(const KaijuModel& atk, const StageObject& obj) {
    Estimate e;
    bool isShownRight = atk.GetPlayerSideForUI() == PlayerSide::Player;
    auto& param = *obj.Param();
    const char* picture = param.IsEnemyBase() ? "BASE_2P_00" : param.IsPlayerBase() ? "BASE_1P_00" : "OBJ0_00";
    std::string sheet = isShownRight ? "img_ui_IconKaijuA_R" : "img_ui_IconKaijuA_L";
    e.m_ExtraPath = Str("UI/Common/Icon/IconKaijuA/Materials/", sheet, "/", sheet, "_", picture);
    e.m_NickName = obj.Name();
    e.m_Mark = MarkOf(obj);
    e.m_PlayerSide = isShownRight ? PlayerSide::Enemy : PlayerSide::Player;
    e.m_MemberIndex = obj.UIStatusIndex();
    e.m_Hp = obj.CurHP();
    e.m_Hp_Max = obj.MaxHP();
    return e;
}

Estimate EstimateAttack(const Attack& a) {
    if (!a.def) return EstimateOf(a.atk, static_cast<const StageObject&>(a.target));
    auto& def = a.def->Stat();
    Estimate e = EstimateOf(*a.def);
    auto rate = CalcHitRate(a);
    e.m_HitRate = rate.rate;
    e.m_HitRateAdjShortRange = rate.adjShortRange;
    e.m_HitRateAdjSpAttack = rate.adjSp;
    e.m_HitRateAdjContinuousAttackedCount = rate.adjAttackCount;
    e.m_ContinuousAttackedCount = def.ContinuousAttackedCount + 1;
    if (auto guard = def.GetGuardSkill(true); guard && IsGuardCheckEnable(*a.def)) {
        e.m_PredictionKind = Kind::GUARD;
        e.m_SkillRate = guard->m_TriggerRate;
    } else if (auto counter = def.GetCounterSkill(true); counter && IsCounterCheckEnable(a)) {
        e.m_PredictionKind = Kind::COUNTER;
        e.m_SkillRate = counter->m_TriggerRate;
        e.m_CounterDamage = ForetellDamage(CounterTo(a));
    }
    return e;
}

}  // namespace

// The one that is foretold, and then fought.
Attack BattleAttack::AttackOn(const KaijuModel& atk, const BattleObjectBase& target, bool isGsp) const {
    return {atk, m_AttackPredictionPlayerPoint, target, CellOf(m_Field, target), m_IsAttackPredictionSp, isGsp};
}
void BattleAttack::ShowPrediction(const KaijuModel& atk, bool isGsp) {
    std::vector<Estimate> list{EstimateOf(atk)};
    list[0].m_PredictionKind = Kind::ATTACK;
    // A hero has no place in a half: he fights for the acting one.
    list[0].m_PlayerSide = m_Field.CurrentChr()->GetPlayerSideForUI();
    if (isGsp) list[0].m_Level = m_Field.m_GeldaSpCharaData->SpAttackLevel();
    for (auto& target : m_AttackTargetList) {
        Attack attack = AttackOn(atk, *target, isGsp);
        list.push_back(EstimateAttack(attack));
        list.back().m_HitDamage = ForetellDamage(attack);
    }
    m_Hud.ShowEstimate(list, m_IsAttackPredictionSp);
}

// ---- The panel -----------------------------------------------------------------------------------

static void FaceEachOther(KaijuModel& atk, BattleObjectBase& target) {
    auto model = target.GetTransform();
    if (!model || (atk.GetMoveState() != MoveState::Idle && atk.GetMoveState() != MoveState::MoveGridEnd)) return;
    atk.Place().LookAt(model->Place().Position());
    if (model->Get<engine::Animator>()) model->Place().LookAt(atk.Place().Position());
}

void BattleAttack::GridMapState_AttackPrediction() {
    auto atk = m_Field.CurrentChr();
    if (m_Flow.Is1stUpdate()) {
        m_IsAttackPredictionPrevAuto = atk->IsAutoMove();
        m_AttackTargetFocus = m_AttackTargetList.front();
        m_Hud.UITeamStatusOUT();
        m_Hud.OpenEstimate(!atk->IsAutoMove());
        ShowPrediction(*atk);
        if (auto unit = m_AttackTargetFocus->GetKaijuModel(); unit && atk->IsAutoMove())
            m_Hud.DecideAttackTarget(unit, m_IsAttackPredictionSp);
    }
    bool isAuto = atk->IsAutoMove();
    if (!isAuto && m_IsAttackPredictionPrevAuto && atk->GetPlayerSideForUI() == PlayerSide::Player)
        return m_Flow.ChangeGridMapState(State::ATTACK_PREDICTION);  // auto play was switched off: the player decides
    if (!m_IsAttackPredictionSp) m_Marks.UpdateCurrentMoveRangeAll(atk, true);
    FaceEachOther(*atk, *m_AttackTargetFocus);
    if (isAuto) {
        if (m_Flow.StepTime() >= AutoWait) DecideTarget(atk);
        return;
    }
    if (auto target = NewTarget()) SwitchTarget(atk, target);
    switch (m_Hud.EstimateCmd()) {
        case BattleHud::ESTIMATE_CMD::NONE: return;
        case BattleHud::ESTIMATE_CMD::ATTACK: PlayCommonSE(COMMON_SE::DECIDE); return DecideTarget(atk);
        case BattleHud::ESTIMATE_CMD::CANCEL:
            PlayCommonSE(COMMON_SE::CANCEL);
            m_Hud.CloseEstimate();
            m_AttackTargetList.clear();
            m_Hud.SetVisibleOptions(true);
            m_Hud.UITeamStatusIN();
            m_Walk.MoveCancel(atk);
            m_Stage.Focus(*atk);
            return m_Flow.ChangeGridMapState(State::MOVING);
    }
}

// Another one that he has just chosen, on the field or on the panel.
Ref<BattleObjectBase> BattleAttack::NewTarget() const {
    auto tap = m_Tutorial.MayChoose() ? m_Touch.GetTap() : std::nullopt;
    Ref<BattleObjectBase> target = tap && tap->unit ? Ref<BattleObjectBase>(tap->unit) : m_Hud.EstimatedTarget(m_AttackTargetList);
    bool isInReach = std::ranges::find(m_AttackTargetList, target) != m_AttackTargetList.end();
    return isInReach && target != m_AttackTargetFocus ? target : Ref<BattleObjectBase>();
}

// It goes where it can attack the new target from.
void BattleAttack::SwitchTarget(const KaijuRef& atk, const Ref<BattleObjectBase>& target) {
    bool isSp = m_IsAttackPredictionSp;
    auto& grid = *m_Field.m_GridMap;
    Point2 goal = CellOf(m_Field, *atk);
    auto route = SearchAttackRoute(m_Field, *atk, {target}, isSp, true);
    bool isWalking = atk->GetMoveState() == KaijuModel::MoveState::MoveGrid;
    if (route.empty() && isWalking) return m_Hud.SelectEstimate(*m_AttackTargetFocus);  // first it arrives
    bool isInReach = route.IsNone();
    if (!isInReach && route.empty()) {
        // From where it began there may be a way: it goes back first.
        auto here = atk->Place().Position();
        atk->Place().SetPosition(grid.GetPosFromPoint(atk->FixedGridPoint));
        auto onwards = SearchAttackRoute(m_Field, *atk, {target}, isSp, false);
        atk->Place().SetPosition(here);
        auto back = grid.GetRoute(goal, atk->FixedGridPoint, GridMap::Attribute::ATTACK_RANGE);
        if (onwards.empty() && !onwards.IsNone()) Log::Warning("Invalid AttackPrediction2");
        else if (back.empty()) Log::Warning("Invalid AttackPrediction1");
        else {
            route = back;
            route.insert(route.end(), onwards.begin(), onwards.end());
        }
    }
    if (!route.empty()) {
        m_Walk.StartWalk(atk, route);
        goal = route.back();
    }
    m_AttackTargetFocus = target;
    m_AttackPredictionPlayerPoint = goal;
    ShowPrediction(*atk);
    m_Hud.SelectEstimate(*target);
    m_Hud.SelectMember(*target);
    m_Stage.Focus(*target);
    if (isSp) m_Marks.UpdateCurrentSpAttackRange(target->GetGridPoint(), goal, *atk);
}

void BattleAttack::DecideTarget(const KaijuRef& atk) {
    m_Hud.SetEstimateEnable(false);
    m_AttackTargetList.clear();
    auto def = m_AttackTargetFocus->GetKaijuModel();
    Decide(atk, def);
    if (!def) return m_Flow.ChangeGridMapState(State::BREAK_OBJECT);
    m_Hud.DecideAttackTarget(def, m_IsAttackPredictionSp);
    m_Flow.ChangeGridMapState(State::ATTACK_WAIT);
    m_Tutorial.AnswerLedBattle(6, 6);
}
