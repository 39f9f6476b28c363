// The moments of a battle, in the order in which they come, and what is checked at each.
#include "battle/rules/Cells.h"
#include "battle/skill/BattleSkills.h"

using C = Skill::Condition;
using T = Skill::Timing;
using Skill::TriggerNum;

void BattleSkills::CheckSkillBoot_BattleStart() {
    m_SkillBootChrList.clear();
    CheckSkillBoot_FieldSkill(0);
    checkSkillBoot({}, T::None, C::Always);
    for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
        if (auto leader = m_Field.GetTeamLeader(side)) checkSkillBoot(leader, T::None, C::Leader);
    checkSkillBoot({}, T::BattleStart, C::Always);
    if (m_Field.IsArenaMode()) checkSkillBoot({}, T::None, C::Arena);
    checkSkillBoot_StatusCommon({}, T::None);
    checkSkillBoot_StatusCommon({}, T::BattleStart);
    m_OnChecked();
    UpdateAll();
}
void BattleSkills::CheckSkillBoot_TurnChange() {
    m_SkillBootChrList.clear();
    checkSkillBoot({}, T::TurnStart, C::Always);
    checkSkillBoot_Turn({}, T::TurnStart);
    checkSkillBoot_StatusCommon({}, T::TurnStart);
    for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
        if (auto leader = m_Field.GetTeamLeader(side)) checkSkillBoot(leader, T::TurnStart, C::Leader);
}
void BattleSkills::CheckSkillBoot_PhaseStart(const KaijuRef& curChr) {
    m_SkillBootChrList.clear();
    auto half = curChr->GetPlayerSideForUI();
    bool isPlayer = half == PlayerSide::Player;
    checkSkillBoot_Field(isPlayer ? T::PhaseStartSelf : T::PhaseStartOther, C::Always);
    checkSkillBoot({}, T::PhaseStart, C::Always);
    checkSkillBoot_StatusCommon({}, T::PhaseStart);
    checkSkillBoot_Turn({}, T::PhaseStart);
    auto units = m_Field.m_KaijuList;
    if (m_FieldSkillParam) units.insert(units.begin(), m_FieldSkillParam->DummyKaiju);
    for (auto& kj : units) {
        auto timing = kj->GetPlayerSideForUI() == half ? T::PhaseStartSelf : T::PhaseStartOther;
        checkSkillBoot_Turn(kj, timing);
        checkSkillBoot_StatusCommon(kj, timing);
    }
    checkSkillBoot_PlayerSide(half, T::PhaseStartSelf, C::Always);
    checkSkillBoot_PlayerSide(isPlayer ? PlayerSide::Enemy : PlayerSide::Player, T::PhaseStartOther, C::Always);
    if (auto leader = m_Field.GetTeamLeader(curChr->PlayerSide())) checkSkillBoot(leader, T::PhaseStartSelf, C::Leader);
}
// The player's phase ends within a turn, the enemy's with it.
void BattleSkills::CheckSkillBoot_PhaseEnd(bool isTurnEnd) {
    m_SkillBootChrList.clear();
    checkSkillBoot_PlayerSide(isTurnEnd ? PlayerSide::Enemy : PlayerSide::Player, T::PhaseEndSelf, C::Always);
    checkSkillBoot_PlayerSide(isTurnEnd ? PlayerSide::Player : PlayerSide::Enemy, T::PhaseEndOther, C::Always);
    checkSkillBoot({}, T::PhaseEnd, C::Always);
    if (isTurnEnd) checkSkillBoot({}, T::TurnEnd, C::Always);
    checkSkillBoot_StatusCommon({}, T::PhaseEnd);
    if (isTurnEnd) checkSkillBoot_StatusCommon({}, T::TurnEnd);
}

// ---- One unit's action -------------------------------------------------------------------------------

void BattleSkills::CheckSkillBoot_WaitSelect(const KaijuRef& curChr, bool clearList) {
    auto before = std::exchange(curChr->FixedGridPoint, CellOf(m_Field, *curChr));
    if (clearList) m_SkillBootChrList.clear();
    checkSkillBoot(curChr, T::WaitSelect, C::Wait);
    if (before == curChr->FixedGridPoint) checkSkillBoot(curChr, T::WaitSelect, C::WaitWithoutMove);
    checkSkillBoot_StatusCommon(curChr, T::WaitSelect);
    checkSkillBoot_FinishAction(curChr);
}
void BattleSkills::CheckSkillBoot_AttackToObject(const KaijuRef& curChr, int breakCount) {
    m_SkillBootChrList.clear();
    checkSkillBoot(curChr, T::ObjectAttackAfter, C::ObstacleAttack);
    checkSkillBoot_BreakObject(curChr, breakCount);
    checkSkillBoot_FinishAction(curChr);
}
void BattleSkills::CheckSkillBoot_AfterSpAttackBegin() {
    m_SkillBootChrList.clear();
    m_IsRangeDamageBootCheckBegin = true;
}
void BattleSkills::CheckSkillBoot_PopNPC(const KaijuRef& kj) {
    m_SkillBootChrList.clear();
    checkSkillBoot(kj, T::None, C::Always);
    checkSkillBoot(kj, T::BattleStart, C::Always);
}

// ---- Skills that the player chooses ------------------------------------------------------------------

std::vector<Row<DB::DBSkillEffect>> BattleSkills::GetManualSkillList(KaijuModel& curChr, Timing timing) const {
    auto& stat = curChr.Stat();
    if (!stat.EnableManualSkillBoot) return {};
    stat.DisableSkillBootCount = true;
    std::vector<Row<DB::DBSkillEffect>> skills;
    auto add = [&](C cond, int value) {
        auto more = stat.CheckSkillBoot(timing, cond, value, true);
        skills.insert(skills.end(), more.begin(), more.end());
    };
    add(C::Always, 0);
    if (stat.IsLeader) add(C::Leader, 0);
    add(C::Turn, m_Field.m_GridTurnCount);
    add(C::OnAndAfterTurn, m_Field.m_GridTurnCount);
    stat.DisableSkillBootCount = false;
    return skills;
}
// Only the chosen one: the unit is without all others meanwhile.
void BattleSkills::CheckSkillBoot_ManualOnMove(const KaijuRef& curChr, Row<DB::DBSkillEffect> targetSkill) {
    m_SkillBootChrList.clear();
    auto& stat = curChr->Stat();
    auto& all = curChr->CharaData()->GetAllSkillEffect();
    auto saved = all;
    for (auto& [id, effects] : all) {
        for (auto& effect : effects)
            if (effect != targetSkill && effect->m_TriggerNum == TriggerNum::CountManualSelect) stat.AddSkillBootCountB(effect, 1);
        std::erase_if(effects, [&](auto& effect) { return effect != targetSkill; });
    }
    checkSkillBoot(curChr, T::ManualOnMove, C::Always);
    if (stat.IsLeader) checkSkillBoot(curChr, T::ManualOnMove, C::Leader);
    checkSkillBoot_Turn(curChr, T::ManualOnMove);
    all = std::move(saved);
}
// A unit with a new record has its unique skill and special attack.
void BattleSkills::CheckSkillBoot_ChangeParamRef(const KaijuRef& curChr) {
    if (!curChr || !curChr->CharaData()) return;
    CharaData now(*curChr->CharaData(), CharaData::SkillList());
    CharaData::SkillList unique;
    for (auto& skill : now.AllSkillList())
        if (skill->m_Type == Skill::Type::Unique) unique.push_back(skill);
    curChr->CharaData()->ChangeUniqueSkill(unique);
    auto& all = now.AllSkillList();
    auto sp = std::find_if(all.begin(), all.end(), [](auto& skill) { return skill->m_Type == Skill::Type::SpAttack; });
    if (sp != all.end()) curChr->CharaData()->ChangeSpAttackSkill(*sp);
}

// ---- What skills lead to -----------------------------------------------------------------------------

void BattleSkills::CheckSkillBoot_AfterTriggerSkill() {
    while (!m_SkillAfterSkillTargetList.empty())
        for (auto& after : std::exchange(m_SkillAfterSkillTargetList, {})) CheckAfter(after);
}
void BattleSkills::CheckAfter(const SkillAfterSkill& after) {
    using enum SkillAfterSkill::TYPE;
    auto& booter = after.BootChr;
    auto units = m_Field.m_KaijuList;
    auto half = [](const KaijuRef& kj) { return kj->GetPlayerSideForUI(); };
    switch (after.Type) {
        case DAMAGE_CHECK: {
            auto& hit = after.AffectedChrList;
            auto dead = std::find_if(hit.begin(), hit.end(), [](auto& kj) { return kj->IsDead(); });
            if (dead != hit.end()) {
                if (booter) checkSkillBoot(booter, after.Timing, C::EnemyBreak);
                auto& killer = (*dead)->Stat().DefeatedByKaijuModel;
                for (auto& kj : units) {
                    if (booter && kj != booter && half(kj) == half(booter)) checkSkillBoot(kj, after.Timing, C::AllyEnemyBreak);
                    if (kj == *dead || half(kj) != half(*dead)) continue;
                    checkSkillBoot(kj, after.Timing, C::AllyBreak);
                    if (killer && half(killer) != half(*dead)) checkSkillBoot(kj, after.Timing, C::AllyBreakByEnemy);
                }
            }
            checkSkillBoot_DeadCheckCommon(hit, booter);
            if (booter) checkSkillBoot_BreakObject(booter, m_BreakObjectCount);
            break;
        }
        case ON_REVIVAL:
            for (auto& revived : after.AffectedChrList) {
                checkSkillBoot(revived, T::KaijuRevival, C::OnRevivalSelf);
                for (auto& kj : units)
                    if (kj != revived)
                        checkSkillBoot(kj, T::KaijuRevival, half(kj) == half(revived) ? C::OnRevivalAlly : C::OnRevivalEnemy);
            }
            break;
        case GRX_QTE: checkSkillBoot(booter, after.Timing, C::Always); break;
        case BOOT_OTHER_SKILL: break;
        case REINFORCEMENT: checkSkillBoot_AppearAsReinforcement(booter); break;
        default: Log::Error("Invalid Skil After Skill:", Idx(after.Type)); break;
    }
}
