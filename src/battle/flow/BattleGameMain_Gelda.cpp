// The hero special attack: once in a battle, when its gauge is full, somebody who isn't on the field strikes the enemy's half.
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Aim.h"
#include "battle/rules/Cells.h"
#include "battle/rules/Reinforcements.h"
#include "engine/Animator.h"
#include "masterdata/DBCharaParam.h"
#include "system/TutorialMgr.h"

using A = GridMap::Attribute;
using MoveState = KaijuModel::MoveState;
using SceneType = BattleCutScene::SceneType;
using DispMode = BattleHud::DISP_MODE;

static constexpr float ATTACK_END_WAITSEC = 1.3f;

// ---- The gauge -----------------------------------------------------------------------------------

// Of 1: how much of all its HP a side has left.
static std::optional<float> HpShare(const KaijuList& units, PlayerSide side) {
    s64 hp = 0, max = 0;
    for (auto& kj : units) {
        if (kj->PlayerSide() != side) continue;
        hp += kj->CurHP();
        max += kj->MaxHP();
    }
    return max > 0 ? std::optional(static_cast<float>(hp) / static_cast<float>(max)) : std::nullopt;
}

void BattleGameMain::ChangeGeldaSpPoint(GELDA_SP_CHANGE_TIMING timing) {
    using enum GELDA_SP_CHANGE_TIMING;
    float add = 0, rate = 1;
    auto& units = m_Field.m_KaijuList;
    switch (timing) {
        case USE: m_Field.m_GeldaSpPoint = 0; break;
        case PHASE_END: {
            auto own = HpShare(units, PlayerSide::Player), enemy = HpShare(units, PlayerSide::Enemy);
            float lead = own && enemy ? *own - *enemy : 0;
            add = std::abs(lead * 100) * (lead < 0 ? 0.5f : 0.4f);
            break;
        }
        case FRIEND_DEATH: add = 20; break;
        case ENEMY_DEATH: add = 15; break;
        case SKILL_EFFECT:
            for (auto& kj : units)
                if (kj->PlayerSide() == PlayerSide::Player) add += static_cast<float>(std::exchange(kj->Stat().SkillAddGeldaSpPoint, 0));
            break;
    }
    if (!m_Field.m_IsGeldaSpUsed) {
        for (auto& kj : units)
            if (kj->PlayerSide() == PlayerSide::Player) rate += kj->Stat().GetGeldaSpPointRate() - 1;
        if (GetState() > State::BATTLE_START) add *= rate;
        int full = m_Field.m_GeldaSpCharaData ? m_Field.GeldaSpCapacity() : INT32_MAX;
        m_Field.m_GeldaSpPoint = std::clamp(m_Field.m_GeldaSpPoint + ToInt(add), 0, std::max(full, 0));
    }
    m_Hud.UpdateGeldaSpUIValue();
}

// Asked for by its button, or by itself when the player's units fight alone.
bool BattleGameMain::CheckGeldaSpButton() {
    if (!m_Gate.m_IsControl || m_Stage.m_CutSceneCtrl.IsActive() || !m_Field.IsEnableGeldaSpAttack()) return false;
    return m_Hud.IsGeldaSpPressed() || (SystemSetting::m_IsAutoPlay && !IsTutorialBattle(3));
}
bool BattleGameMain::BeginGeldaSp(const KaijuRef& kj) {
    if (kj->GetPlayerSideForUI() != PlayerSide::Player || IsTutorialBattle(1) || IsTutorialBattle(2) || !CheckGeldaSpButton()) return false;
    auto targets = CreateGeldaSpTargetList(m_Field, *kj);
    if (targets.empty()) return false;
    MoveCancel(kj);
    m_Hud.ChangeDispMode(DispMode::GELDA_SP_SELECT);
    m_Hud.CloseAttackSelectCommand();
    m_Hud.UITeamStatusOUT();
    m_Plan.m_AttackTargetList.assign(targets.begin(), targets.end());
    ChangeGridMapState(State::GELDA_SP_SELECT);
    AnswerTutorial(3, 2);
    return true;
}

// ---- The choice ------------------------------------------------------------------------------------

// A unit that nobody sees, with the hero's values.
BattleGameMain::KaijuRef BattleGameMain::MakeGeldaDummy() {
    auto& data = m_Field.m_GeldaSpCharaData;
    auto object = engine::SceneObject::Make("DummyGeldaSp:" + (data->CurrentParam() ? data->CurrentParam()->m_Name : ""));
    auto unit = object->Add<KaijuModel>();
    unit->DummyInit(data);
    InitAttackRangeParam(*unit);
    AdjustGeldaSpSkillEffect(unit);
    return unit;
}
// What the team's skills add to the hero's attack, whoever carries them.
void BattleGameMain::AdjustGeldaSpSkillEffect(const KaijuRef& gspKj) {
    auto& stat = gspKj->Stat();
    stat.SkillActiveList.clear();
    for (auto& kj : m_Field.m_KaijuList)
        for (auto& active : kj->Stat().SkillActiveList)
            if (active->m_SkillData->m_Effect == Skill::Effect::GeldaSpAtk)
                stat.ForceAddSkill(active->m_SkillData, active->m_BootChr, false);
    stat.SkillUpdate();
}

void BattleGameMain::GridMapState_GeldaSpSelect() {
    auto& plan = m_Plan;
    bool isAuto = SystemSetting::m_IsAutoPlay && !IsTutorialBattle(3);
    if (m_GridMapState.Is1stUpdate()) {
        plan.m_IsAttackPredictionSp = true;
        plan.m_GeldaDummy = MakeGeldaDummy();
        CloseBattleAttackSelect(false);
        m_Hud.SetVisibleOptions(true);
        m_Hud.ChangeDispMode(DispMode::ATTACK_PREDICTION);
        auto center = GetCenterPos(plan.m_AttackTargetList);
        auto distance = [&](auto& target) { return (target->GetTransform()->Place().Position() - center).Length(); };
        auto nearest = std::min_element(plan.m_AttackTargetList.begin(), plan.m_AttackTargetList.end(),
                                        [&](auto& a, auto& b) { return distance(a) < distance(b); });
        m_Hud.OpenEstimate(!isAuto);
        ShowPrediction(*plan.m_GeldaDummy, true);
        FocusGeldaTarget(*nearest);
    }
    if (!isAuto) {
        auto tap = m_Hud.IsEstimatePushed() ? std::nullopt : GetTap();
        engine::Ref<BattleObjectBase> target = m_Hud.EstimatedTarget(plan.m_AttackTargetList);
        auto& list = plan.m_AttackTargetList;
        if (tap && tap->unit && std::find(list.begin(), list.end(), tap->unit) != list.end()) target = tap->unit;
        if (target && target != plan.m_AttackTargetFocus) FocusGeldaTarget(target);
        auto cmd = m_Hud.EstimateCmd();
        if (cmd == BattleHud::ESTIMATE_CMD::NONE) return;
        if (cmd == BattleHud::ESTIMATE_CMD::CANCEL) {
            if (IsTutorialBattle(3) && m_Field.m_GridTurnCount == 1) return;
            PlayCommonSE(COMMON_SE::CANCEL);
            CloseGeldaChoice();
            m_Hud.ChangeDispMode(DispMode::FIELD);
            m_Hud.UITeamStatusIN();
            return ChangeGridMapState(State::SELECTED);
        }
        PlayCommonSE(COMMON_SE::DECIDE);
    }
    AnswerTutorial(3, 3);
    CloseGeldaChoice();
    ChangeGeldaSpPoint(GELDA_SP_CHANGE_TIMING::USE);
    ChangeGridMapState(State::GELDA_SP_LOAD);
}
void BattleGameMain::FocusGeldaTarget(const engine::Ref<BattleObjectBase>& target) {
    m_Plan.m_AttackTargetFocus = target;
    m_Hud.SelectEstimate(*target);
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeFocusPos(target->GetTransform()->Place().Position(), false);
    ClearGridAttribute();
    UpdateCurrentSpAttackRange(target->GetGridPoint(), Point2::Invalid, *m_Plan.m_GeldaDummy);
}
void BattleGameMain::CloseGeldaChoice() {
    if (m_Plan.m_GeldaDummy) m_Plan.m_GeldaDummy->Owner().DestroyNow();
    m_Plan.m_AttackTargetList.clear();
    m_Hud.CloseEstimate();
}

// ---- The attack --------------------------------------------------------------------------------------

void BattleGameMain::GridMapState_GeldaSpLoad() {
    if (m_GridMapState.Is1stUpdate()) {
        m_Plan.m_IsForceSkipAttackScene = false;
        Play(LoadExtraCharAsync(m_Field.m_GeldaSpCharaData, m_Field.CurrentChr()->PlayerSide()));
    }
    if (!IsPlayed()) return;
    if (m_Assets.m_ExtraCharList.empty()) return ChangeGridMapState(State::SELECTED);  // there is no such model
    auto atk = m_Assets.m_ExtraCharList.front(), def = m_Plan.m_AttackTargetFocus->GetKaijuModel();
    CutSceneSetActor(atk, def);
    m_Skills.m_SkillAttackChar = atk;
    m_Skills.m_SkillAttackTargetChar = def;
    m_Skills.m_SkillAttackRangeDamageCharList = CreateRangeDamageCharList(m_Field, *atk, *def, true);
    for (auto& kj : m_Field.m_KaijuList) kj->Stat().BeforeAttackSpPoint = kj->Stat().SpPoint;
    AdjustGeldaSpSkillEffect(atk);
    m_Skills.CheckSkillBoot_BeforeAttack1(atk, def, true, true);
    auto& result = m_Fight.m_AttackResult;
    result = CalcAttackResult(m_Field, {.atk = *atk, .def = *def, .isSp = true, .isGsp = true, .ignoreCounter = true});
    m_Skills.checkSkillBoot_BeforeAttack2_Common(result, atk, def);
    result.m_Damage = CalcAttackDamageWithAdditionalDamageSkill(result.m_BaseDamage, atk.Get(), def.Get(), true);
    m_Ledger.OnQuestEndParam_AttackResult(m_Field, result, *def, false, true, false);
    OnBeforeHPChange();
    m_Hud.DecideAttackTarget({}, false);
    ChangeGridMapState(State::GELDA_SP_PLAY);
}

// How he comes, what he does, how he leaves.
engine::Routine BattleGameMain::Seq_GeldaSpScenes() {
    auto hero = m_Stage.m_CutScenePlayer;
    auto& param = *hero->Stat().Param;
    std::vector<std::string> scenes{param.m_SpAttackPath};
    if (!m_Skills.IsSkipGeldaSpInOutSceneTarget(param.m_Id)) {
        if (HasScene(param.m_StartScenePath)) scenes.insert(scenes.begin(), param.m_StartScenePath);
        if (HasScene(param.m_ReturnScenePath)) scenes.push_back(param.m_ReturnScenePath);
    }
    if (scenes.size() == 1) {
        co_await LoadSceneWithWipe(scenes, SceneType::SpAttack, hero->GetPlayerSideForUI() == PlayerSide::Player);
    } else {
        co_await LoadScene(scenes, SceneType::GeldaSpAttack);
        m_Stage.m_CutSceneCtrl.PlayLoadedScene("Main");
    }
    while (!CutSceneUpdate()) co_await engine::NextFrame();
}
void BattleGameMain::GridMapState_GeldaSpPlay() {
    auto &hero = m_Stage.m_CutScenePlayer, &def = m_Stage.m_CutSceneEnemy;
    auto& result = m_Fight.m_AttackResult;
    if (m_GridMapState.Is1stUpdate()) {
        m_Hud.UITeamStatusOUT();
        CloseBattleAttackSelect(false);
        m_Playing.Stop();
        bool hasScene = def->GetModel() && def->GetModel()->Get<engine::Animator>() && HasScene(hero->Stat().Param->m_SpAttackPath);
        if (hasScene && !SystemSetting::m_IsCutSceneSkip && !m_Plan.m_IsForceSkipAttackScene) Play(Seq_GeldaSpScenes());
        else m_Hud.ShowDamage(*def, result.m_Damage, result.m_Type, result.m_IsCritical);
    }
    if (!IsPlayed()) return;
    def->Stat().OnAttackedCount(hero->GetPlayerSideForUI() == def->GetPlayerSideForUI(), false, false, true);
    ChangeHP(def, -result.m_Damage);
    ShowHit(def, result);
    m_Hud.ChangeDispMode(DispMode::ATTACK_AFTER);
    m_Hud.StopAllSkillAnim();
    ClearGridAttributeDirect(A::ENEMY_MOVE_RANGE | A::ENEMY_ATTACK_RANGE);
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeFocusChr(def->GetModel(), false);
    ChangeGridMapState(State::GELDA_SP_END);
}
void BattleGameMain::GridMapState_GeldaSpEnd() {
    if (m_GridMapState.Is1stUpdate()) {
        if (m_Field.GetSurrogateSkillKaiju()) m_Stage.m_CutSceneEnemy = m_Skills.m_SkillAttackTargetChar;
        HitArea(m_Stage.m_CutScenePlayer, true);
    }
    if (m_GridMapState.StepTime() < ATTACK_END_WAITSEC || !EndGeldaTutorial()) return;
    m_Hud.DecideAttackTarget({}, false);
    m_Field.m_IsGeldaSpUsed = true;
    CheckSkills(m_Skills.Seq_CheckSkillBoot_AfterGeldaSpAttack(m_Fight.m_AttackResult, m_Stage.m_CutScenePlayer, m_Stage.m_CutSceneEnemy));
    ChangeGridMapState(State::GELDA_SP_END_SKILL);
}
void BattleGameMain::GridMapState_GeldaSpEndSkill() {
    if (m_Flow.m_SeqSkillBootWait.IsRunning()) return;
    for (auto& kj : m_Field.m_KaijuList) kj->Stat().IsWaitOnDead = false;
    DeleteExtraChar();
    if (GetPopNPCListByStatus(m_Field, false).empty() && CheckGameEnd(false)) return;
    m_Fight.m_IsCharacterChangeOnAttackEnd = false;
    ChangeGridMapState(State::ATTACK_END);
}
