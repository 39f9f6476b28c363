#include "battle/flow/BattleAilments.h"

#include "battle/flow/BattleArrivals.h"
#include "battle/rules/Reinforcements.h"
#include "core/Global.h"
#include "units/rules/Sides.h"

using engine::Seconds;

engine::Routine BattleAilments::Seq_AilmentDamage_Common(KaijuRef kj, StatusAilment ailment, int damage) {
    if (kj->IsDead()) co_return;
    damage = std::min(damage, kj->CurHP() - 1);
    m_Field.Tell(Str(MarkedName(*kj), ' ', Global::GetStatusAilmentStr(ailment), ' ', damage, "ダメージ"));
    m_Vitals.ChangeHP(kj, -damage);
    PlayMotion(*kj, "PYO00");
    m_Stage.Focus(*kj);
    m_Effects.AddCommonEffect(EFF_RES::SKILL_DOWN, kj->GetModel());
    PlayCommonSE(COMMON_SE::SKILL_DOWN);
    co_await Seconds{0.75f};
    m_Hud.ShowDamage(*kj, damage);
    co_await Seconds{0.75f};
    if (auto arrivals = GetPopNPCListByStatus(m_Field, true); !arrivals.empty()) co_await m_Arrivals.Seq_PopNPC(std::move(arrivals));
    if (!kj->IsDead()) PlayMotion(*kj, "IDL00");
}
engine::Routine BattleAilments::Seq_AilmentDamage_Poison(PlayerSide side) {
    auto units = m_Field.m_KaijuList;  // those who join meanwhile are spared
    int damage;
    for (auto& kj : units)
        if (!kj->IsDead() && IsSameSkillTargetPlayerSide(kj->PlayerSide(), side) &&
            kj->Stat().IsStatusAilmentDamage(StatusAilment::Poison, damage))
            co_await Seq_AilmentDamage_Common(kj, StatusAilment::Poison, damage);
    m_Effects.ClearTempCommonEffect();
}
engine::Routine BattleAilments::Seq_AilmentDamage_BurnAndFrozen(KaijuRef kj) {
    int damage;
    for (auto ailment : {StatusAilment::Burn, StatusAilment::Frozen})
        if (kj && !kj->IsDead() && kj->Stat().IsStatusAilmentDamage(ailment, damage))
            co_await Seq_AilmentDamage_Common(kj, ailment, damage);
    m_Effects.ClearTempCommonEffect();
}
