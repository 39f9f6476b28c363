// The attack that is fought: its result, its scene, the blow, a counter, who is hit besides, and what follows.
#include "assets/PrefabLoader.h"
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Aim.h"
#include "battle/rules/Attack.h"
#include "battle/rules/Cells.h"
#include "battle/rules/Reinforcements.h"
#include "battle/rules/Sides.h"
#include "core/CommonUtil.h"
#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "system/TutorialMgr.h"
#include "units/QuestParamPfb.h"

using A = GridMap::Attribute;
using engine::NextFrame;
using engine::Seconds;
using engine::Vector3;
using MoveState = KaijuModel::MoveState;
using Result = AttackResult;
using SceneType = BattleCutScene::SceneType;
using DispMode = BattleHud::DISP_MODE;

// This is a minimum, counted from entry into the end states. They also wait for their routine, so
// a long ailment sequence takes longer than this.
static constexpr float ATTACK_END_WAITSEC = 1.3f;
// Each base is a flat gain and each ADJ is added per level of difference, as worked out in
// ChangeSpPoint_AfterAttack. SP_POINT_FRIEND_DEATH is a total that OnDeath divides among the
// survivors. The unit's own SP rate is applied later, in ChangeSpPoint.
static constexpr float SP_POINT_ATTACK_BASE = 30, SP_POINT_ATTACK_ADJ = 0.25f, SP_POINT_DEFENSE_BASE = 33, SP_POINT_DEFENSE_ADJ = 0.25f,
                       SP_POINT_FRIEND_DEATH = 120, SP_POINT_ATTACK_OBJ = 10;

// ---- What happens --------------------------------------------------------------------------------

void BattleGameMain::GridMapState_AttackWait() {
    auto atk = m_Field.CurrentChr();
    // The state runs again on each update, so returning here simply waits until the attacker has
    // come to rest. Nothing below may run earlier, because it is meant to happen once.
    if (atk->GetMoveState() != MoveState::Idle && atk->GetMoveState() != MoveState::MoveGridEnd) return;
    atk->FixedGridPoint = CellOf(m_Field, *atk);
    // Taken before the skills below get a chance to change SP, so the stored value is the one from
    // before the attack.
    for (auto& kj : m_Field.m_KaijuList) kj->Stat().BeforeAttackSpPoint = kj->Stat().SpPoint;
    bool isSp = m_Plan.m_IsAttackPredictionSp;
    auto def = m_Stage.m_CutSceneEnemy;
    // The order matters: these skills run before the result is calculated and can influence it,
    // while those of BeforeAttack2 are handed the finished result.
    m_Skills.CheckSkillBoot_BeforeAttack1(atk, def, isSp, false);
    auto& result = m_Fight.m_AttackResult;
    result = CalcAttackResult(m_Field, {.atk = *atk, .def = *def, .isSp = isSp, .atkPoint = m_Plan.m_AttackPredictionPlayerPoint});
    m_Skills.checkSkillBoot_BeforeAttack2_Common(result, atk, def);
    // A surrogate takes the blow in place of the chosen target. The result is calculated anew
    // against it, without counter, guard or avoidance, and replaces the earlier one. The chosen
    // target stays reachable as m_SkillAttackTargetChar, which the later states use to find it
    // again.
    if (auto surrogate = m_Field.GetSurrogateSkillKaiju(); surrogate && surrogate != atk) {
        def = surrogate;
        result = CalcAttackResult(m_Field, {.atk = *atk, .def = *def, .isSp = isSp, .ignoreCounter = true, .ignoreGuardAvoid = true});
        CutSceneSetActor(atk, def);
    }
    // Done last, when it is settled who is hit, because the extra damage depends on both units and
    // starts from the base damage of the final result.
    result.m_Damage = CalcAttackDamageWithAdditionalDamageSkill(result.m_BaseDamage, atk.Get(), def.Get(), true);
    m_Ledger.OnQuestEndParam_AttackResult(m_Field, result, *def, isSp, false, false);
    ChangeGridMapState(State::ATTACK_LOAD);
}

// As a scene, as a lunge across the field, or not at all.
void BattleGameMain::GridMapState_AttackLoad() {
    bool isSp = m_Plan.m_IsAttackPredictionSp;
    auto &atk = m_Stage.m_CutScenePlayer, &def = m_Stage.m_CutSceneEnemy;
    // The set-up belongs to the first update; later ones just poll IsPlayed. A counter enters this
    // state a second time, with the actors exchanged, so atk is then the one striking back.
    if (m_GridMapState.Is1stUpdate()) {
        m_Playing.Stop();
        CloseBattleAttackSelect(false);
        // Without a target it stores the HP of all units, which has to happen before DealBlow
        // takes any away.
        OnBeforeHPChange();
        auto& param = atk->Stat().Param;
        std::string path = param ? (isSp ? param->m_SpAttackPath : param->m_NormalAttackPath) : "";
        // A path alone is not enough: the unit that is hit needs a model with an animator too, or
        // the attack falls back to the lunge.
        bool hasScene = HasScene(path) && def->GetModel() && def->GetModel()->Get<engine::Animator>();
        // Three cases follow. With the player's skip setting neither routine is started. Without
        // it, a missing scene gives the lunge and a usable one is loaded. DealBlow reads this flag
        // later to know that there is no scene to wait for.
        m_Plan.m_IsForceSkipAttackScene = !SystemSetting::m_IsCutSceneSkip && !hasScene;
        if (SystemSetting::m_IsCutSceneSkip || !hasScene) {
            m_Hud.CloseEstimate();
            m_Hud.SelectMember(*atk);
            m_Hud.SelectMember(*def);
        }
        if (m_Plan.m_IsForceSkipAttackScene) Play(Seq_SimpleAttackScene(atk, def));
        else if (hasScene && !SystemSetting::m_IsCutSceneSkip) Play(Seq_LoadAttackScene(path));
    }
    if (!IsPlayed()) return;
    bool isCounter = m_Fight.m_AttackResult.m_Counter == Result::Counter::APPLY;
    // The special attack is tested first, so it goes to its own state whatever the counter field
    // says. APPLY is set by Counter, so a first normal blow takes the last branch.
    ChangeGridMapState(isSp ? State::SP_ATK_PLAY : isCounter ? State::NORMAL_ATK_COUNTER : State::NORMAL_ATK_PLAY);
}
engine::Routine BattleGameMain::Seq_LoadAttackScene(std::string path) {
    auto atk = m_Stage.m_CutScenePlayer;
    auto& result = m_Fight.m_AttackResult;
    bool isCounter = result.m_Counter == Result::Counter::APPLY && result.m_CounterDamage >= 0;
    // Compared with HP that has not been reduced yet, since DealBlow runs after the scene. With
    // 100 HP left, a damage of 100 or 120 is deadly and 99 is not. In a counter the counter damage
    // is used, and the scene's enemy is the first attacker.
    bool isDeadly = (isCounter ? result.m_CounterDamage : result.m_Damage) >= m_Stage.m_CutSceneEnemy->CurHP();
    std::vector<std::string> scenes{path};
    // The win scene goes behind the attack scene in the same list, so both are loaded together and
    // follow one another.
    if (isDeadly && HasScene(atk->Stat().Param->m_WinScenePath)) scenes.push_back(atk->Stat().Param->m_WinScenePath);
    m_Hud.UITeamStatusOUT();
    co_await LoadSceneWithWipe(scenes, m_Plan.m_IsAttackPredictionSp ? SceneType::SpAttack : SceneType::NormalAttack,
                               atk->GetPlayerSideForUI() == PlayerSide::Player);
}

// ---- The blow --------------------------------------------------------------------------------------

// False while its scene still plays.
bool BattleGameMain::DealBlow(const Result& result, bool isSp, bool isCounter) {
    // The play states call this on each update until it returns true, then leave for another
    // state. That is why the counting and the HP change below happen once per blow. If a caller
    // stayed in its state after true, the damage would be dealt again.
    auto &atk = m_Stage.m_CutScenePlayer, &def = m_Stage.m_CutSceneEnemy;
    if (SystemSetting::m_IsCutSceneSkip || m_Plan.m_IsForceSkipAttackScene) {
        // With no scene the number is shown here and the blow is dealt in the same call. After an
        // attack scene, CutSceneOnEnd shows the number instead.
        if (m_GridMapState.Is1stUpdate()) m_Hud.ShowDamage(*def, result.m_Damage, result.m_Type, result.m_IsCritical);
    } else if (!CutSceneUpdate()) {
        return false;
    }
    atk->Stat().OnAttackCount(isSp, isCounter);
    def->Stat().OnAttackedCount(atk->GetPlayerSideForUI() == def->GetPlayerSideForUI(), isSp, isCounter, false);
    // May kill the unit at once, through OnDeath, so callers have to test IsDead before they give
    // it another move.
    ChangeHP(def, -result.m_Damage);
    // Assigned, not added: this starts the sum anew for each blow, and HitArea adds its damage to
    // it afterwards.
    atk->Stat().LatestDamageToOther = result.m_Damage;
    return true;
}
// A dead unit is left alone because OnDeath has already started its death move, which another move
// would replace. One that avoided the blow stays idle.
void BattleGameMain::ShowHit(const KaijuRef& kj, const Result& result) {
    if (!kj->IsDead()) kj->ChangeMove(result.m_Type == Result::Type::AVOID ? MoveState::Idle : MoveState::NormalDamage);
}
// Shared end of a blow that is not followed by a counter. It works on the current scene actors, so
// after a counter it is the one who struck back that returns to idle.
void BattleGameMain::EndBlow(State next) {
    m_Stage.m_CutScenePlayer->ChangeMove(MoveState::Idle);
    m_Hud.HideWipe();
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeFocusChr(m_Stage.m_CutSceneEnemy->GetModel(), false);
    ChangeGridMapState(next);
}

void BattleGameMain::GridMapState_NormalAtkPlay() {
    auto& result = m_Fight.m_AttackResult;
    if (!DealBlow(result, false, false)) return;
    auto atk = m_Stage.m_CutScenePlayer, def = m_Stage.m_CutSceneEnemy;
    // RESERVED means that a counter is due but not yet fought; Counter turns it into APPLY.
    bool isCountered = result.m_Counter == Result::Counter::RESERVED;
    // With a surrogate the result was calculated without counters, so it can't say whether the
    // chosen target would strike back. A fresh calculation against that target answers this, and
    // nothing but its m_Counter is used. The test comes before the death check below, so the
    // surrogate's death does not prevent this counter.
    auto target = m_Skills.m_SkillAttackTargetChar;
    if (def->Stat().IsSkillEffectActive(Skill::Effect::Surrogate) && target && !target->IsDead()) {
        // The one behind it may strike back.
        auto reaction = CalcAttackResult(m_Field, {.atk = *atk, .def = *target, .atkPoint = m_Plan.m_AttackPredictionPlayerPoint});
        if (reaction.m_Counter == Result::Counter::RESERVED) return Counter(atk, target);
    }
    if (def->IsDead()) {
        // The dead do not strike back, and the reservation must go, or the end state would take
        // the attack for a countered one and exchange the actors.
        result.m_Counter = Result::Counter::NONE;
    } else if (isCountered) {
        // Leaves without EndBlow, since the exchange is not over: the counter has its own load and
        // play states, and those end the blow.
        return Counter(atk, def);
    } else {
        ShowHit(def, result);
        ClearGridAttributeDirect(A::ENEMY_MOVE_RANGE | A::ENEMY_ATTACK_RANGE);
    }
    EndBlow(State::NORMAL_ATK_END);
}
// It always hits. The blow's own result comes back once the counter has been dealt.
void BattleGameMain::Counter(const KaijuRef& atk, const KaijuRef& counterer) {
    // The roles are exchanged: the counterer attacks and the first attacker defends. Ignoring
    // counters keeps a counter from being answered by another.
    auto& counter = m_Fight.m_AttackCounterResult;
    counter = CalcAttackResult(m_Field, {.atk = *counterer, .def = *atk, .ignoreCounter = true, .ignoreGuardAvoid = true});
    m_Ledger.OnQuestEndParam_AttackResult(m_Field, counter, *atk, false, false, false);
    auto& result = m_Fight.m_AttackResult;
    // Has to be saved before the next lines overwrite parts of it. NormalAtkEnd puts it back for
    // the skills that look at the first blow.
    m_Fight.m_AttackTempResult = result;
    // The scene is started with m_AttackResult, so the counter's type, critical flag and damage
    // are copied into it. APPLY also leads AttackLoad to the counter state instead of the normal
    // one.
    result.m_Counter = Result::Counter::APPLY;
    result.m_CounterDamage = counter.m_Damage;
    result.m_Type = counter.m_Type;
    result.m_IsCritical = counter.m_IsCritical;
    ChangeSpPoint_AfterAttack(atk, counterer, false);
    // Comes after the SP change, and from here on m_CutScenePlayer is the counterer. Going through
    // ATTACK_LOAD again then gives the counter its own scene or lunge.
    CutSceneSetActor(counterer, atk);
    ChangeGridMapState(State::ATTACK_LOAD);
}
void BattleGameMain::GridMapState_NormalAtkCounter() {
    if (!DealBlow(m_Fight.m_AttackCounterResult, false, true)) return;
    // The enemy of the scene is now the first attacker. If the counter killed it, neither the hit
    // move nor the clearing of the ranges takes place.
    if (!m_Stage.m_CutSceneEnemy->IsDead()) {
        ShowHit(m_Stage.m_CutSceneEnemy, m_Fight.m_AttackCounterResult);
        ClearGridAttributeDirect(A::ENEMY_MOVE_RANGE | A::ENEMY_ATTACK_RANGE);
    }
    EndBlow(State::NORMAL_ATK_END);
}

void BattleGameMain::GridMapState_NormalAtkEnd() {
    // Restores the roles of the first blow before anything is worked out from them. These steps
    // must run once: a second pass would exchange the actors again and add SP again.
    if (m_GridMapState.Is1stUpdate()) {
        auto& result = m_Fight.m_AttackResult;
        bool isCountered = result.IsCounter();
        auto atk = m_Stage.m_CutScenePlayer, def = m_Stage.m_CutSceneEnemy;
        // Brings back who attacked whom. If A hits B and B counters, the scene holds B and A, and
        // the swap gives A and B. With a surrogate S, the scene holds A and S, or B and A after
        // B's counter, so a swap is not enough and both units come from the skill data.
        if (m_Field.GetSurrogateSkillKaiju()) {
            if (isCountered) atk = m_Skills.m_SkillAttackChar;
            def = m_Skills.m_SkillAttackTargetChar;
        } else if (isCountered) {
            std::swap(atk, def);
        }
        m_Stage.m_CutScenePlayer = atk;
        m_Stage.m_CutSceneEnemy = def;
        if (isCountered) {
            if (m_Fight.m_AttackTempResult) result = *m_Fight.m_AttackTempResult;
            else Log::Error("Invalid counter result!");
            // In the surrogate case the saved result was made without counters, although one was
            // fought. Marking it here lets the skills that follow see that there was a counter.
            if (!result.IsCounter()) result.m_Counter = Result::Counter::RESERVED;
            m_Fight.m_AttackTempResult.reset();
        }
        ChangeSpPoint_AfterAttack(atk, def, false);
        Play(Seq_AilmentDamage_BurnAndFrozen(m_Field.CurrentChr()));
    }
    // Both conditions must hold: the ailment routine is over and the minimum time has passed. With
    // a routine of 0.4 seconds the state still lasts 1.3 seconds.
    if (!IsPlayed() || m_GridMapState.StepTime() < ATTACK_END_WAITSEC) return;
    m_Hud.DecideAttackTarget({}, false);
    m_Hud.ChangeDispMode(DispMode::ATTACK_AFTER);
    // Uses the restored result and actors, so it has to come after the first-update block. The
    // next state waits for this routine.
    CheckSkills(m_Skills.Seq_CheckSkillBoot_AfterNormalAttack(m_Fight.m_AttackResult, m_Fight.m_AttackCounterResult,
                                                              m_Stage.m_CutScenePlayer, m_Stage.m_CutSceneEnemy));
    ChangeGridMapState(State::NORMAL_ATK_END_SKILL);
}
// Kept apart from m_Playing, so effects played with Play do not end these checks. An earlier run
// is stopped first, because there is one slot for it.
void BattleGameMain::CheckSkills(Routine checks) {
    m_Flow.m_SeqSkillBootWait.Stop();
    m_Flow.m_SeqSkillBootWait = StartRoutine(std::move(checks));
}
void BattleGameMain::GridMapState_NormalAtkEndSkill() { EndAttack(); }
void BattleGameMain::GridMapState_SpAtkEndSkill() { EndAttack(); }
// Common end of normal and special attacks, polled until the skill routine has finished. Units
// that died were held by IsWaitOnDead since OnDeath; they are released here, after the skills have
// had their turn.
void BattleGameMain::EndAttack() {
    if (m_Flow.m_SeqSkillBootWait.IsRunning()) return;
    UpdateContinuousAttackedCount(m_Fight.m_AttackResult.m_Type != Result::Type::AVOID);
    for (auto& kj : m_Field.m_KaijuList) kj->Stat().IsWaitOnDead = false;
    m_Fight.m_IsCharacterChangeOnAttackEnd = true;
    ChangeGridMapState(State::ATTACK_END);
}
void BattleGameMain::GridMapState_AttackEnd() {
    // Units whose condition has been met by the attack appear now, before the next selection. The
    // flag set by EndAttack is then handed to SELECTED.
    if (m_GridMapState.Is1stUpdate()) PlayPopNPC(GetPopNPCListByStatus(m_Field, true));
    if (IsPlayed()) ChangeGridMapState(State::SELECTED, m_Fight.m_IsCharacterChangeOnAttackEnd);
}

// ---- The special attack ----------------------------------------------------------------------------

void BattleGameMain::GridMapState_SpAtkPlay() {
    if (m_GridMapState.Is1stUpdate()) {
        // The points are spent when the attack begins, not when it lands, so an avoided special
        // attack costs them as well.
        m_Stage.m_CutScenePlayer->Stat().SpPoint = 0;
        m_Hud.UpdateUIValue(m_Stage.m_CutScenePlayer);
    }
    if (!DealBlow(m_Fight.m_AttackResult, true, false)) return;
    // Area victims are not handled here: this concerns the main target, and HitArea follows in the
    // end state.
    ShowHit(m_Stage.m_CutSceneEnemy, m_Fight.m_AttackResult);
    m_Hud.ChangeDispMode(DispMode::ATTACK_AFTER);
    ClearGridAttributeDirect(A::ENEMY_MOVE_RANGE | A::ENEMY_ATTACK_RANGE);
    EndBlow(State::SP_ATK_END);
}
// Those in the area are each hit on their own.
void BattleGameMain::HitArea(const KaijuRef& atk, bool isGsp) {
    // Runs before the list is read. The loop then walks a copy, so skills started inside it can
    // change the member list without disturbing the iteration.
    m_Skills.CheckSkillBoot_AfterSpAttackBegin();
    auto victims = m_Skills.m_SkillAttackRangeDamageCharList;
    for (auto& def : victims) {
        // Each victim gets its own roll and damage, so one may avoid what another takes. Counters
        // are ignored, as there is no state in which several could be fought.
        auto result = CalcAttackResult(m_Field, {.atk = *atk, .def = *def, .isSp = true, .isGsp = isGsp, .ignoreCounter = true});
        result.m_Damage = CalcAttackDamageWithAdditionalDamageSkill(result.m_BaseDamage, atk.Get(), def.Get(), true);
        m_Ledger.OnQuestEndParam_AttackResult(m_Field, result, *def, !isGsp, isGsp, true);
        def->Stat().OnAttackedCount(atk->GetPlayerSideForUI() == def->GetPlayerSideForUI(), !isGsp, false, isGsp);
        ChangeHP(def, -result.m_Damage);
        // Adds to what DealBlow stored. A main hit of 300 with area hits of 100 and 80 leaves 480.
        // With isGsp set, the damage is not credited to atk.
        if (!isGsp) atk->Stat().LatestDamageToOther += result.m_Damage;
        m_Hud.ShowDamage(*def, result.m_Damage, result.m_Type, result.m_IsCritical);
        m_Skills.checkSkillBoot_RangeDamagedCommon(result, def);
        if (!isGsp) m_Skills.checkSkillBoot_AfterSpAttackCommon(result, atk, def);
    }
}
void BattleGameMain::GridMapState_SpAtkEnd() {
    if (m_GridMapState.Is1stUpdate()) {
        auto atk = m_Stage.m_CutScenePlayer;
        // After a surrogate took the blow, the chosen target becomes the scene's enemy again, so
        // it is the one that receives the defender's SP and is passed to the skills.
        if (m_Field.GetSurrogateSkillKaiju()) m_Stage.m_CutSceneEnemy = m_Skills.m_SkillAttackTargetChar;
        HitArea(atk, false);
        // With isSp set the attacker gains nothing for the blow.
        ChangeSpPoint_AfterAttack(atk, m_Stage.m_CutSceneEnemy, true);
        Play(Seq_AilmentDamage_BurnAndFrozen(m_Field.CurrentChr()));
    }
    // Besides the routine and the minimum time, the tutorial can hold the battle here.
    if (!IsPlayed() || m_GridMapState.StepTime() < ATTACK_END_WAITSEC || !DoesTutorialLetGoOn()) return;
    m_Hud.DecideAttackTarget({}, false);
    ChangeGridMapState(State::SP_ATK_END_WAIT);
}
// Lasts a single update: it starts the skill checks and leaves, so they are started once and
// SP_ATK_END_SKILL can poll them.
void BattleGameMain::GridMapState_SpAtkEndWait() {
    CheckSkills(m_Skills.Seq_CheckSkillBoot_AfterSpAttack(m_Fight.m_AttackResult, m_Stage.m_CutScenePlayer, m_Stage.m_CutSceneEnemy));
    ChangeGridMapState(State::SP_ATK_END_SKILL);
}

// ---- Without a scene -------------------------------------------------------------------------------

namespace {

constexpr const char* HitEffect = "Effect/_Prefabs/CMN/pfb_eff_CMN_HIT01_normal_big";
// The time is for one way, so the move out and back takes about 0.4 seconds; the length is in
// world units.
constexpr float LungeTime = 0.2f, LungeLength = 1.5f;

// Effects that a step has put onto the field; gone with it.
struct StepEffects {
    std::vector<engine::Ref<engine::SceneObject>> made;
    // As a local of a coroutine it is destroyed when the routine finishes or is stopped midway, so
    // effects don't outlive their step. The test skips those that are already gone.
    ~StepEffects() {
        for (auto& effect : made)
            if (effect) effect->DestroyNow();
    }
    // Does nothing when there is no prefab, so a failed load costs the effect but not the attack.
    void Add(PrefabLoader& loader, const Vector3& pos) {
        auto prefab = loader.GetPrefabObject();
        auto effect = prefab ? engine::Instantiate(prefab->Root) : nullptr;
        if (!effect) return;
        effect->Place().SetPosition(pos);
        made.push_back(effect);
    }
};

}  // namespace

// Towards the first target and back again; each one is struck at the far end.
engine::Routine BattleGameMain::Lunge(KaijuRef atk, std::vector<engine::Ref<BattleObjectBase>> targets) {
    // The targets list must not be empty, because its first entry gives the direction. The
    // parameters are taken by value, so the routine keeps its own references while it is
    // suspended.
    PrefabLoader hit;
    StepEffects effects;
    hit.LoadAsync(HitEffect);
    co_await hit.WaitAsync();
    while (atk->GetMoveState() != MoveState::Idle && atk->GetMoveState() != MoveState::MoveGridEnd) co_await NextFrame();
    m_Hud.CloseEstimate();
    co_await Seconds{0.1f};
    // Read after the unit has come to rest; taken earlier, the way back would end at a spot it was
    // merely passing.
    auto pos = atk->Place().Position();
    auto rot = atk->Place().Rotation();
    auto aim = targets.front()->GetTransform()->Place().Position();
    // Normalized first, so the lunge has the same length however far the target is. From (0,0,0)
    // towards (0,0,6) it is (0,0,1.5).
    auto way = (aim - pos).Normalized() * LungeLength;
    atk->Place().LookAt(aim);
    atk->PlaySE(KaijuModel::UniqueSE::Roar);
    for (float t = 0; t < LungeTime; t += engine::Time::DeltaTime()) {
        atk->Place().SetPosition(pos + way * CommonUtil::GetSimpleEaseRate(CommonUtil::SimpleEase::IN, t, LungeTime));
        co_await NextFrame();
    }
    for (auto& target : targets)
        if (auto model = target ? target->GetTransform() : nullptr) {
            // A little in front of the target and above its origin. With a lunge of (0,0,1.5) and
            // a target at (0,0,6), the effect appears at (0,0.75,5.55).
            effects.Add(hit, model->Place().Position() + way * -0.3f + Vector3(0, 0.75f, 0));
            PlayCommonSE(COMMON_SE::MAP_OBJ_NAGURU);
        }
    for (float t = 0; t < LungeTime; t += engine::Time::DeltaTime()) {
        atk->Place().SetPosition(pos + way - way * CommonUtil::GetSimpleEaseRate(CommonUtil::SimpleEase::IN_OUT, t, LungeTime));
        co_await NextFrame();
    }
    // The loop stops once t reaches LungeTime, so its last position may fall short of the start.
    // Setting it exactly keeps small errors from adding up over many attacks.
    atk->Place().SetPosition(pos);
    atk->Place().SetRotation(rot);
}
engine::Routine BattleGameMain::Seq_SimpleAttackScene(KaijuRef atk, KaijuRef def) {
    if (!atk || !def) co_return;
    co_await Lunge(atk, {def});
    co_await Seconds{0.5f};
}

// ---- Stage objects ---------------------------------------------------------------------------------

void BattleGameMain::GridMapState_BreakObject() {
    auto atk = m_Field.CurrentChr();
    if (m_GridMapState.Is1stUpdate()) {
        // Expects a stage object at the front of the target list. The damage is applied before the
        // lunge is shown, and the routine then finds out from the HP what has broken.
        auto obj = m_Plan.m_AttackTargetList.front().As<StageObject>();
        int damage = CalcNormalAttackDamageToStageObject(*atk, *obj, false, true);
        m_Ledger.OnQuestEndParam_AttackToStageObject(m_Field, *atk, *obj, damage);
        obj->Damage(damage);
        atk->Stat().LatestDamageToOther = damage;
        m_Hud.SelectMember(*obj);
        // Reset before the routine, which raises it. After the routine the value is taken out and
        // set back to zero in one step, for the skills.
        m_Skills.m_BreakObjectCount = 0;
        Play(Seq_BreakObject(damage));
    }
    if (!IsPlayed()) return;
    // Cleared after the routine is over, together with leaving the state.
    m_Plan.m_AttackTargetList.clear();
    m_Hud.ChangeDispMode(DispMode::FIELD);
    m_Skills.CheckSkillBoot_AttackToObject(atk, std::exchange(m_Skills.m_BreakObjectCount, 0));
    ChangeGridMapState(State::SELECTED, true);
}
engine::Routine BattleGameMain::Seq_BreakObject(int damage) {
    auto atk = m_Field.CurrentChr();
    auto targets = m_Plan.m_AttackTargetList;
    co_await Lunge(atk, targets);
    // The target list has plain references; going through the field's list yields shared pointers,
    // which keep the objects alive during the explosion.
    std::vector<Shared<StageObject>> broken;
    for (auto& obj : m_Field.m_StageObjectList) {
        bool isTarget = std::any_of(targets.begin(), targets.end(), [&](auto& t) { return t.Get() == obj.get(); });
        if (!isTarget) continue;
        m_Hud.ShowDamage(*obj, damage);
        // HP used up but not yet marked dead means that this blow broke it. Objects that were dead
        // before are not exploded again.
        if (obj->CurHP() <= 0 && !obj->IsDead()) broken.push_back(obj);
    }
    co_await Seconds{0.5f};
    if (!broken.empty()) {
        // Goes up by one per attack, even if several objects break together.
        ++m_Skills.m_BreakObjectCount;
        co_await Explode(broken);
    }
    // Given whether or not anything broke. The side has no effect here because a unit is named.
    ChangeSpPoint(SP_POINT_ATTACK_OBJ, atk, PlayerSide::Num);
    co_await Seq_AilmentDamage_BurnAndFrozen(atk);
}
engine::Routine BattleGameMain::Explode(std::vector<Shared<StageObject>> broken) {
    StepEffects effects;
    for (auto& obj : broken) {
        PrefabLoader loader;
        // An empty path or one starting with 0 means that there is nothing to load; the sound is
        // played all the same.
        if (auto& path = obj->Param()->m_ExplosionPath; !path.empty() && !path.starts_with('0')) {
            loader.LoadAsync(path);
            co_await loader.WaitAsync();
        }
        if (auto model = obj->GetTransform()) effects.Add(loader, model->Place().Position());
        PlayCommonSE(COMMON_SE::MAP_OBJ_BAKU01);
    }
    co_await Seconds{1};
    // The objects leave in the middle of the explosion, one second in, so the effect covers their
    // disappearance. The effects last until this routine ends, another second later.
    CheckStageObjectExit(broken);
    co_await Seconds{1};
}

// ---- HP and SP ---------------------------------------------------------------------------------------

void BattleGameMain::OnBeforeHPChange(const KaijuRef& target) {
    // An empty target stands for the whole list.
    for (auto& kj : m_Field.m_KaijuList)
        if (!target || kj == target) kj->Stat().BeforeDamageHP = kj->Stat().HP;
}

// The one place in this flow where HP is changed, for loss (negative) and gain (positive). Death
// is noticed here by the step from above zero to zero, so further damage to a dead unit does not
// call OnDeath again.
void BattleGameMain::ChangeHP(const KaijuRef& kj, int value) {
    auto& stat = kj->Stat();
    int oldHp = stat.HP;
    // Cleared before OnDeath, which may set it again if the unit had already acted.
    if (oldHp > 0) kj->IsActionEndBeforeDeath(false);
    if (value < 0) m_Ledger.OnDamage(m_Field, *kj, -value);
    // Worked out in 64 bits so that a huge value can't overflow before the clamp. With 80 HP and
    // -200 the sum is -120, which becomes 0, or 1 for an immortal unit. The ledger above gets the
    // full 200.
    s64 hp = s64{oldHp} + value;
    if (stat.IsImmortal()) hp = std::max<s64>(hp, 1);
    stat.HP = static_cast<int>(std::clamp<s64>(hp, 0, std::max(stat.MaxHP, 0)));
    if (stat.HP < 1 && oldHp > 0) OnDeath(kj);
    if (stat.HP == oldHp) return;
    stat.RemoveSkillByHP();
    m_Hud.UpdateUIValue(kj);
}

// Once for each death.
void BattleGameMain::OnDeath(const KaijuRef& kj) {
    auto half = kj->GetPlayerSideForUI();
    // Shared by those left in the half: with three alive each gets 40, with one 120, before its
    // own rate. The test also prevents a division by zero.
    if (int alive = m_Field.GetAliveCount(half); alive >= 1) ChangeSpPoint(SP_POINT_FRIEND_DEATH / static_cast<float>(alive), {}, half);
    ChangeGeldaSpPoint(half == PlayerSide::Player ? GELDA_SP_CHANGE_TIMING::FRIEND_DEATH : GELDA_SP_CHANGE_TIMING::ENEMY_DEATH);
    m_Field.AddDeathCount(half, 1);
    for (auto& other : m_Field.m_KaijuList)
        if (other != kj && other->GetPlayerSideForUI() == half) other->Stat().IsDestroyedFriend = true;

    auto& stat = kj->Stat();
    // This field holds either a scene path or a marker. The marker would pass HasScene, which is
    // why it is ruled out by hand for comesBack.
    std::string way = stat.Param ? stat.Param->m_ReturnScenePath : "";
    bool explodes = way != "[NoExplosionAtDeath]" && !stat.IsSkillEffectActive(Skill::Effect::NoExplosionAtDeath);
    bool comesBack = HasScene(way) && way != "[NoExplosionAtDeath]";  // with a scene, or as what it was before
    auto& returning = m_Field.m_ReturnList;
    if (comesBack && std::find(returning.begin(), returning.end(), kj) == returning.end()) returning.push_back(kj);

    // Drops belong to the form the unit had at first, whose data has the pop ID. Both forms are
    // marked afterwards, so neither drops a second time.
    auto root = kj->GetRootKaijuModelBeforeMetamorphosis();
    if (m_Field.m_QuestParam && !kj->IsDropItemDropped() && root->CharaData()) {
        for (auto& drop : m_Field.m_QuestParam->GetDropItemList(root->CharaData()->QuestPopID()))
            m_Flow.m_DropAtDeathList.insert(m_Flow.m_DropAtDeathList.begin(), drop);
        kj->IsDropItemDropped(true);
        root->IsDropItemDropped(true);
    }
    kj->ChangeMoveToDeath(!comesBack, explodes);
    stat.IsDeadJustNow = stat.IsWaitOnDead = true;
    // Must read the attribute before the next line removes it: it tells whether the unit had
    // already finished its action when it died.
    if (m_Field.m_GridMap->IsAttributeAll(kj->FixedGridPoint, A::EXIST_FINISH)) kj->IsActionEndBeforeDeath(true);
    m_Field.m_GridMap->RemoveAttribute(kj->FixedGridPoint, A::EXIST_FINISH);
    for (auto& other : m_Field.m_KaijuList) other->Stat().RemoveSkillAtBootChrDeath(kj);
}

// Of one unit, of a half, or (Num) of all. It counts as much as the unit's own rate says.
void BattleGameMain::ChangeSpPoint(float pt, const KaijuRef& target, PlayerSide side) {
    for (auto& kj : m_Field.m_KaijuList) {
        // A named unit takes precedence over the side. The dead are not left out here.
        bool isMeant = target ? kj == target : side == PlayerSide::Num || IsSameSkillTargetPlayerSide(kj->PlayerSide(), side);
        if (!isMeant) continue;
        auto& stat = kj->Stat();
        // Remembered before the change, so the HUD check below can tell a unit that has just
        // become ready from one that already was.
        bool couldBefore = stat.IsEnableSpAttack();
        float gain = stat.GetSpPointRate() * pt, full = static_cast<float>(kj->MaxSP());
        if (gain > 0 && stat.SpPoint < full) ++stat.AddedSpPointCount;
        // At rate 1.5 a gain of 30 counts as 45: from 70 of 100 the SP goes to 115 and is cut to
        // 100. The upper limit is kept at zero or more because clamp needs its bounds in order.
        stat.SpPoint = std::clamp(stat.SpPoint + gain, 0.0f, std::max(full, 0.0f));
        m_Hud.UpdateUIValue(kj);
        m_Skills.CheckReserveSpAttackUI(kj, couldBefore);
    }
}
// Rewards facing a stronger opponent. If level 10 strikes level 14, the attacker gets 30 + 0.25 *
// 4 = 31 and the defender 33. The other way round it is 30 and 34. A lower level never reduces the
// gain.
void BattleGameMain::ChangeSpPoint_AfterAttack(const KaijuRef& atk, const KaijuRef& def, bool isSp) {
    auto above = [](const KaijuModel& a, const KaijuModel& b) { return static_cast<float>(std::max(0, a.Level() - b.Level())); };
    if (!isSp) ChangeSpPoint(SP_POINT_ATTACK_BASE + SP_POINT_ATTACK_ADJ * above(*def, *atk), atk, PlayerSide::Num);
    ChangeSpPoint(SP_POINT_DEFENSE_BASE + SP_POINT_DEFENSE_ADJ * above(*atk, *def), def, PlayerSide::Num);
}

// Misses in a row on one unit make the next blow likelier to hit.
void BattleGameMain::UpdateContinuousAttackedCount(bool isHit) {
    auto &atk = m_Skills.m_SkillAttackChar, &target = m_Skills.m_SkillAttackTargetChar;
    if (!atk || !target) return;
    bool isFromPlayer = atk->GetPlayerSideForUI() == PlayerSide::Player;
    // Each direction remembers its own last target, so the other side's attacks in between do not
    // break a row of misses.
    auto& last = isFromPlayer ? m_Fight.m_LastAttackedChar1Pto2P : m_Fight.m_LastAttackedChar2Pto1P;
    for (auto& kj : m_Field.m_KaijuList) {
        if ((kj->GetPlayerSideForUI() == PlayerSide::Player) == isFromPlayer) continue;
        int& count = kj->Stat().ContinuousAttackedCount;
        // A hit sets the whole defending side to zero. After misses on X, X and Y, X goes 1, 2, 0
        // and Y gets 1. The count stops at 5.
        count = isHit || kj != target ? 0 : target == last ? std::min(count + 1, 5) : 1;
    }
    // Set after the loop, because the loop compares the target with the previous one.
    last = target;
}
