// Shows the skills that have booted, one after another, and lets each effect do what it does at once: damage, drains, pushes and
// warps, revivals, cures, mini-games. Effects that last act through the statuses of those who have them.
#pragma once
#include "battle/flow/BattleParts.h"

class BattleArrivals;
class BattleAttack;
namespace UIBattle {
class UIBattleObjectPopupSkill;
}

class BattleSkillEffects : BattleParts {
public:
    BattleSkillEffects(const BattleParts& parts, BattleArrivals& arrivals, BattleAttack& attack)
        : BattleParts(parts), m_Arrivals(arrivals), m_Attack(attack) {}
    Routine Seq_SkillEffect();  // the next unit's skill, with all its effects

private:
    // ---- Showing them (_Show)
    void SkipSkillEffect(const KaijuRef& booter, const SkillBootCharacters& boot);
    Routine AnnounceSkill(KaijuRef booter, SkillBootCharacters boot);
    Routine seq_SkillEffectSub(KaijuRef bootChr, SkillBootCharacters boot);
    Routine ShowSkillTargets(SkillBootCharacters boot);
    engine::Ref<UIBattle::UIBattleObjectPopupSkill> AddSkillText(const BattleObjectBase& obj);

    // ---- What they do
    Routine RunSkillEffect(KaijuRef bootChr, SkillBootCharacters boot);
    Routine DealSkillDamage(KaijuRef bootChr, SkillBootCharacters boot);
    Routine seq_SkillDamageToStageObject(SkillBootCharacters boot, KaijuRef bootChr);
    Routine Drain(KaijuRef bootChr, SkillBootCharacters boot);
    Routine MoveTargets(SkillBootCharacters boot, bool isTowards);
    Routine Slide(KaijuRef kj, Point2 to, float seconds);
    Routine Warp(KaijuRef kj, SkillBootCharacters boot);
    Routine Inactivate(KaijuList targets, Row<DB::DBSkillEffect> remover);
    void ChangeParamRef(const KaijuList& targets, u64 charaParamId);
    void BootOtherSkill(const KaijuRef& kj, u64 skillId, int level);
    Routine PlayGRXQTE(KaijuRef bootChr, Skill::GRXQteType type, Skill::Asked after);

    BattleArrivals& m_Arrivals;
    BattleAttack& m_Attack;
};
