// Turns and phases, and the quest's own events between them.
#include "battle/flow/BattleGameMain.h"
#include "battle/rules/Cells.h"
#include "battle/rules/Reinforcements.h"
#include "core/SoundMgr.h"
#include "units/QuestParamExt.h"
#include "units/rules/Sides.h"

using A = GridMap::Attribute;
using engine::Seconds;

static constexpr float SP_POINT_PHASE_END = 15;

// ---- The turn ----------------------------------------------------------------------------------

void BattleGameMain::GridMapState_TurnStart() {
    if (GetPopNPCListByStatus(m_Field, false).empty() && m_Flow.CheckGameEnd(false)) return;
    m_Flow.ChangeGridMapState(State::POP_NPC);
}
void BattleGameMain::GridMapState_PopNPC() {
    if (m_Flow.Is1stUpdate()) m_Arrivals.PlayPopNPC(GetPopNPCList(m_Field, PopConditionKind::None, true));
    if (m_Flow.IsPlayed()) m_Flow.ChangeGridMapState(State::PHASE_START1);
}
void BattleGameMain::GridMapState_TurnEnd1() {
    if (m_Flow.Is1stUpdate()) {
        if (m_QuestExt && m_QuestExt->IsBootTiming(QuestParamExtBase::BootTiming::TurnEnd))
            m_Flow.Play(Seq_StageEvent(m_QuestExt->GetCutScenePath_TurnEnd()));
    }
    if (m_Flow.IsPlayed()) m_Flow.ChangeGridMapState(State::TURN_END2);
}
void BattleGameMain::GridMapState_TurnEnd2() {
    m_Skills.checkSkillBoot_DeadCheckCommon(m_Field.m_KaijuList, {});
    m_Flow.ChangeGridMapState(State::TURN_CHANGE);
}
void BattleGameMain::GridMapState_TurnChange() {
    m_Field.m_IsPlayerPhase = true;
    m_Field.m_GridCurrentChr = 0;
    for (auto& kj : m_Field.m_KaijuList) {
        m_Field.m_GridMap->RemoveAttribute(CellOf(m_Field, *kj), A::EXIST_FINISH);
        kj->OnTurnChange();
    }
    m_Hud.SetTurnCount(++m_Field.m_GridTurnCount);
    for (auto& kj : m_Field.m_KaijuList) {
        kj->Stat().SkillTurnEnd();
        UpdateAttackRangeParam(*kj);
    }
    m_Hud.UpdateUITeamStatusAll();
    m_Skills.CheckSkillBoot_TurnChange();
    m_Flow.ChangeGridMapState(State::TURN_START);
}

// ---- A phase -----------------------------------------------------------------------------------

static PlayingPhase PlayingPhaseOf(PlayerSide side) {
    if (side == PlayerSide::Player || side == PlayerSide::NPC_NormalFriend) return PlayingPhase::Player;
    return side == PlayerSide::Enemy || side == PlayerSide::NPC_NormalEnemy ? PlayingPhase::Enemy : PlayingPhase::NPC;
}

void BattleGameMain::GridMapState_PhaseStart1() {
    auto cur = m_Field.CurrentChr();
    if (m_Flow.Is1stUpdate()) {
        m_Flow.Play(Seq_DispPhaseStart(PlayingPhaseOf(cur->PlayerSide())));
        m_Stage.FocusCamera(cur);
        for (auto& kj : m_Field.m_KaijuList) {
            if (kj->IsDead()) continue;
            kj->IsActionEnd(false);
            kj->SetMarkerVisible(true);
        }
    }
    if (!m_Flow.IsPlayed()) return;
    m_Skills.CheckSkillBoot_PhaseStart(cur);
    m_Flow.ChangeGridMapState(State::PHASE_START2);
}
engine::Routine BattleGameMain::Seq_DispPhaseStart(PlayingPhase playingPhase) {
    bool isPlayer = playingPhase == PlayingPhase::Player;
    if (!isPlayer) m_Marks.ClearGridAttributeEnemyMove();
    Sound::SoundMgr::I()->PlaySE(isPlayer ? "map_turn2" : "map_turn");
    int turns = m_Field.m_WinCondition->m_Turn;
    co_await m_Hud.DispPhaseStart(playingPhase,
                                  isPlayer && turns > 0 ? std::optional(turns - m_Field.m_GridTurnCount + 1) : std::optional<int>());
}

void BattleGameMain::GridMapState_PhaseStart2() {
    if (m_Flow.Is1stUpdate()) m_Flow.Play(m_Ailments.Seq_AilmentDamage_Poison(m_Field.CurrentChr()->PlayerSide()));
    if (m_Flow.IsPlayed()) m_Flow.ChangeGridMapState(State::SELECTED);
}

void BattleGameMain::GridMapState_PhaseEnd() {
    auto& list = m_Field.m_KaijuList;
    auto canAct = [this](const KaijuRef& kj) { return !kj->IsDead() && !m_Field.IsActionEnd(*kj); };
    // Whoever has joined the player's half during the phase still acts.
    auto late = std::ranges::find_if(list, [&](auto& kj) { return canAct(kj) && kj->GetPlayerSideForUI() == PlayerSide::Player; });
    if (m_Flow.Is1stUpdate() && late != list.end()) {
        m_Field.SetCurrentChr(*late);
        return m_Flow.ChangeGridMapState(State::SELECTED);
    }
    m_Marks.ClearGridAttribute();
    bool isTurnOver = std::none_of(list.begin(), list.end(), canAct);
    for (auto& kj : list) {
        auto& stat = kj->Stat();
        stat.SkillPhaseEnd(m_Field.m_IsPlayerPhase ? PlayerSide::Player : PlayerSide::Enemy);
        UpdateAttackRangeParam(*kj);
        stat.EndAllWaits();
        stat.IsUnderMetamorphosis = false;
    }
    m_Attack.ForgetMisses();
    m_Field.m_IsPlayerPhase = !m_Field.m_IsPlayerPhase;
    Log::Info("<color=yellow>m_IsPlayerPhase:</color>", m_Field.m_IsPlayerPhase ? "True" : "False");

    // What skills have brought down since the last action still counts for this turn.
    if (isTurnOver && (m_Flow.CheckGameEnd(false) || m_Flow.CheckGameEnd(true))) return;
    m_Vitals.ChangeSpPoint(SP_POINT_PHASE_END, {}, isTurnOver ? PlayerSide::Enemy : PlayerSide::Player);
    if (!isTurnOver) m_Vitals.ChangeGeldaSpPoint(GELDA_SP_CHANGE_TIMING::PHASE_END);
    m_Skills.CheckSkillBoot_PhaseEnd(isTurnOver);
    m_Flow.ChangeGridMapState(isTurnOver ? State::TURN_END1 : State::PHASE_START1);
}

// What some quests do to the units on a part of the field.
engine::Routine BattleGameMain::Seq_StageEvent(std::string cutscenePath) {
    auto& grid = *m_Field.m_GridMap;
    grid.BackupAttribute();
    m_Stage.SetControlable(true);
    m_Hud.SetVisibleOptions(true);
    m_Hud.UITeamStatusOUT();
    bool hasScene = HasScene(cutscenePath);
    if (hasScene) {
        m_Stage.m_CutSceneCtrl.SetActor({}, {});
        co_await m_Stage.LoadScene({cutscenePath}, BattleCutScene::SceneType::Other);
    }
    m_Marks.ClearGridAttributeAll();
    for (auto& cell : CharaData::CreateAttackRangeParam(m_QuestExt->GetDamageRange()))
        grid.AddAttribute(cell, A::ATTACK_RANGE | A::SP_ATTACK_RANGE | A::SP_EFFECT_RANGE);
    if (hasScene) co_await m_Stage.PlayLoadedScene();

    int damage = m_QuestExt->GetDamage();
    auto units = m_Field.m_KaijuList;
    for (auto& kj : units) {
        if (kj->IsDead() || !m_QuestExt->IsDamageTarget(kj->GetPlayerSideForUI()) ||
            !grid.IsAttributeAll(CellOf(m_Field, *kj), A::SP_EFFECT_RANGE))
            continue;
        m_Field.Tell(Str(MarkedName(*kj), ' ', damage, "ダメージ"));
        m_Vitals.ChangeHP(kj, -damage);
        m_Hud.ShowDamage(*kj, damage);
        PlayMotion(*kj, "DAM00");
    }
    co_await Seconds{1.5f};
    grid.RestoreBackupAttribute();
}
