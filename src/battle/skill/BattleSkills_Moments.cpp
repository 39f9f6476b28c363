// The moments of a battle, in the order in which they come, and what is checked at each.
#include "battle/rules/Cells.h"
#include "battle/skill/BattleSkills.h"
#include "battle/skill/Traits.h"

using C = Skill::Condition;
using T = Skill::Timing;
using Skill::At;
using Skill::OwnTiming;
using Skill::Standing;
using Skill::TriggerNum;
using Skill::Turns;

void BattleSkills::CheckSkillBoot_BattleStart() {
    m_SkillBootChrList.clear();
    CheckSkillBoot_FieldSkill(0);
    checkSkillBoot({}, At<T::None, C::Always>);
    for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
        if (auto leader = m_Field.GetTeamLeader(side)) checkSkillBoot(leader, At<T::None, C::Leader>);
    checkSkillBoot({}, At<T::BattleStart, C::Always>);
    if (m_Field.IsArenaMode()) checkSkillBoot({}, At<T::None, C::Arena>);
    checkSkillBoot_StatusCommon({}, At<T::None, Standing>);
    checkSkillBoot_StatusCommon({}, At<T::BattleStart, Standing>);
    m_OnChecked();
    UpdateAll();
}
void BattleSkills::CheckSkillBoot_TurnChange() {
    m_SkillBootChrList.clear();
    checkSkillBoot({}, At<T::TurnStart, C::Always>);
    checkSkillBoot_Turn({}, At<T::TurnStart, Turns>);
    checkSkillBoot_StatusCommon({}, At<T::TurnStart, Standing>);
    for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
        if (auto leader = m_Field.GetTeamLeader(side)) checkSkillBoot(leader, At<T::TurnStart, C::Leader>);
}
void BattleSkills::CheckSkillBoot_PhaseStart(const KaijuRef& curChr) {
    m_SkillBootChrList.clear();
    auto half = curChr->GetPlayerSideForUI();
    bool isPlayer = half == PlayerSide::Player;
    checkSkillBoot_Field(isPlayer ? At<T::PhaseStartSelf, C::Always> : At<T::PhaseStartOther, C::Always>);
    checkSkillBoot({}, At<T::PhaseStart, C::Always>);
    checkSkillBoot_StatusCommon({}, At<T::PhaseStart, Standing>);
    checkSkillBoot_Turn({}, At<T::PhaseStart, Turns>);
    auto units = m_Field.m_KaijuList;
    if (m_FieldSkillParam) units.insert(units.begin(), m_FieldSkillParam->DummyKaiju);
    for (auto& kj : units) {
        bool isSelf = kj->GetPlayerSideForUI() == half;
        checkSkillBoot_Turn(kj, isSelf ? At<T::PhaseStartSelf, Turns> : At<T::PhaseStartOther, Turns>);
        checkSkillBoot_StatusCommon(kj, isSelf ? At<T::PhaseStartSelf, Standing> : At<T::PhaseStartOther, Standing>);
    }
    checkSkillBoot_PlayerSide(half, At<T::PhaseStartSelf, C::Always>);
    checkSkillBoot_PlayerSide(isPlayer ? PlayerSide::Enemy : PlayerSide::Player, At<T::PhaseStartOther, C::Always>);
    if (auto leader = m_Field.GetTeamLeader(curChr->PlayerSide())) checkSkillBoot(leader, At<T::PhaseStartSelf, C::Leader>);
}
// The player's phase ends within a turn, the enemy's with it.
void BattleSkills::CheckSkillBoot_PhaseEnd(bool isTurnEnd) {
    m_SkillBootChrList.clear();
    checkSkillBoot_PlayerSide(isTurnEnd ? PlayerSide::Enemy : PlayerSide::Player, At<T::PhaseEndSelf, C::Always>);
    checkSkillBoot_PlayerSide(isTurnEnd ? PlayerSide::Player : PlayerSide::Enemy, At<T::PhaseEndOther, C::Always>);
    checkSkillBoot({}, At<T::PhaseEnd, C::Always>);
    if (isTurnEnd) checkSkillBoot({}, At<T::TurnEnd, C::Always>);
    checkSkillBoot_StatusCommon({}, At<T::PhaseEnd, Standing>);
    if (isTurnEnd) checkSkillBoot_StatusCommon({}, At<T::TurnEnd, Standing>);
}

// ---- One unit's action -------------------------------------------------------------------------------

void BattleSkills::CheckSkillBoot_WaitSelect(const KaijuRef& curChr, bool clearList) {
    auto before = std::exchange(curChr->FixedGridPoint, CellOf(m_Field, *curChr));
    if (clearList) m_SkillBootChrList.clear();
    checkSkillBoot(curChr, At<T::WaitSelect, C::Wait>);
    if (before == curChr->FixedGridPoint) checkSkillBoot(curChr, At<T::WaitSelect, C::WaitWithoutMove>);
    checkSkillBoot_StatusCommon(curChr, At<T::WaitSelect, Standing>);
    checkSkillBoot_FinishAction(curChr);
}
void BattleSkills::CheckSkillBoot_AttackToObject(const KaijuRef& curChr, int breakCount) {
    m_SkillBootChrList.clear();
    checkSkillBoot(curChr, At<T::ObjectAttackAfter, C::ObstacleAttack>);
    checkSkillBoot_BreakObject(curChr, breakCount);
    checkSkillBoot_FinishAction(curChr);
}
void BattleSkills::CheckSkillBoot_AfterSpAttackBegin() {
    m_SkillBootChrList.clear();
    m_IsRangeDamageBootCheckBegin = true;
}
void BattleSkills::CheckSkillBoot_PopNPC(const KaijuRef& kj) {
    m_SkillBootChrList.clear();
    checkSkillBoot(kj, At<T::None, C::Always>);
    checkSkillBoot(kj, At<T::BattleStart, C::Always>);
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
    std::erase_if(skills, [&](auto& effect) {  // nobody needs it
        return std::ranges::none_of(m_Field.m_KaijuList, [&](auto& kj) {
            bool isMeant = effect->m_Target == Skill::Target::Mine ? kj.Get() == &curChr : Traits::HalfOf(*kj) == Traits::HalfOf(curChr);
            return isMeant && !kj->IsDead() && kj->Stat().MayGainBy(*effect);
        });
    });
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
    checkSkillBoot(curChr, At<T::ManualOnMove, C::Always>);
    if (stat.IsLeader) checkSkillBoot(curChr, At<T::ManualOnMove, C::Leader>);
    checkSkillBoot_Turn(curChr, At<T::ManualOnMove, Turns>);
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

bool BattleSkills::CheckSkillBoot_AfterSkillBoot() {
    if (!m_Answers) m_Answers.emplace();
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) checkSkillBoot_StatusCommon(kj, At<T::SkillAfter, Standing>);
    if (m_SkillBootChrList.empty()) CheckSkillBoot_AfterTriggerSkill();
    if (m_SkillBootChrList.empty()) m_Answers.reset();
    return m_Answers.has_value();
}
void BattleSkills::CheckSkillBoot_AfterTriggerSkill() {
    while (!m_SkillAfterSkillTargetList.empty())
        for (auto& after : std::exchange(m_SkillAfterSkillTargetList, {})) CheckAfter(after);
}
void BattleSkills::CheckAfter(const SkillAfterSkill& after) {
    using enum SkillAfterSkill::TYPE;
    auto& booter = after.BootChr;
    auto units = m_Field.m_KaijuList;
    auto half = [](const KaijuRef& kj) { return kj->GetPlayerSideForUI(); };
    auto check = [&](const KaijuRef& kj, const Asked& asked) { checkSkillBoot(kj, after.Timing, asked.condition); };
    switch (after.Type) {
        case DAMAGE_CHECK: {
            auto& hit = after.AffectedChrList;
            auto dead = std::find_if(hit.begin(), hit.end(), [](auto& kj) { return kj->IsDead(); });
            if (dead != hit.end()) {
                if (booter) check(booter, At<OwnTiming, C::EnemyBreak>);
                auto& killer = (*dead)->Stat().DefeatedByKaijuModel;
                for (auto& kj : units) {
                    if (booter && kj != booter && half(kj) == half(booter)) check(kj, At<OwnTiming, C::AllyEnemyBreak>);
                    if (kj == *dead || half(kj) != half(*dead)) continue;
                    check(kj, At<OwnTiming, C::AllyBreak>);
                    if (killer && half(killer) != half(*dead)) check(kj, At<OwnTiming, C::AllyBreakByEnemy>);
                }
            }
            checkSkillBoot_DeadCheckCommon(hit, booter);
            if (booter) checkSkillBoot_BreakObject(booter, m_BreakObjectCount);
            break;
        }
        case ON_REVIVAL:
            for (auto& revived : after.AffectedChrList) {
                checkSkillBoot(revived, At<T::KaijuRevival, C::OnRevivalSelf>);
                for (auto& kj : units)
                    if (kj != revived)
                        checkSkillBoot(
                            kj, half(kj) == half(revived) ? At<T::KaijuRevival, C::OnRevivalAlly> : At<T::KaijuRevival, C::OnRevivalEnemy>);
            }
            break;
        case GRX_QTE: checkSkillBoot(booter, after.Timing, C::Always); break;
        case BOOT_OTHER_SKILL: break;
        case REINFORCEMENT: checkSkillBoot_AppearAsReinforcement(booter); break;
        default: Log::Error("Invalid Skil After Skill:", Idx(after.Type)); break;
    }
}
