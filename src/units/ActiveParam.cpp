#include "units/ActiveParam.h"

#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "units/KaijuModel.h"

namespace Skill {
namespace {

using Spec = ::CharaData::SpecParam;
using Stat = int Spec::*;

// Effects that add to a stat what they make of its default value.
constexpr struct {
    Effect effect;
    Stat stat;
} AddedStats[] = {
    {Effect::LongRangeAtk, &Spec::AttackLong},
    {Effect::ShortRangeAtk, &Spec::AttackShort},
    {Effect::SpAtk, &Spec::AttackSp},
    {Effect::Attack, &Spec::AttackLong},
    {Effect::Attack, &Spec::AttackShort},
    {Effect::LongRangeDef, &Spec::DefenseLong},
    {Effect::ShortRangeDef, &Spec::DefenseShort},
    {Effect::Defense, &Spec::DefenseLong},
    {Effect::Defense, &Spec::DefenseShort},
    {Effect::Luck, &Spec::Luck},
    {Effect::HitRate, &Spec::HitRate},
    {Effect::EvasionRate, &Spec::AvoidRate},
};

// The stats that a limit of lowered stats guards, in this order.
const std::vector<Stat>& LimitedStats(TargetParam target) {
    static const std::vector<Stat> Seven = {&Spec::AttackLong, &Spec::AttackShort, &Spec::DefenseLong, &Spec::DefenseShort,
                                            &Spec::AvoidRate,  &Spec::HitRate,     &Spec::Luck},
                                   Eight = {&Spec::AttackLong, &Spec::AttackShort, &Spec::DefenseLong, &Spec::DefenseShort,
                                            &Spec::AvoidRate,  &Spec::HitRate,     &Spec::Luck,        &Spec::AttackSp};
    static const std::map<TargetParam, std::vector<Stat>> Table = {
        {TargetParam::None, {}},
        {TargetParam::NormalAttack, {&Spec::AttackLong, &Spec::AttackShort}},
        {TargetParam::SpAttack, {&Spec::AttackSp}},
        {TargetParam::DefenseSL, {&Spec::DefenseLong, &Spec::DefenseShort}},
        {TargetParam::Avoid, {&Spec::AvoidRate}},
        {TargetParam::HitRate, {&Spec::HitRate}},
        {TargetParam::Luck, {&Spec::Luck}},
        {TargetParam::AtkDefAvdHitLuck, Seven},
        {TargetParam::HpSpAtkDefAvdHitLuck, Eight},
        {TargetParam::Hp, {}},
    };
    auto it = Table.find(target);
    if (it != Table.end()) return it->second;
    Log::Error("invalid skill DebufLimit:", Idx(target));
    return Table.at(TargetParam::None);
}

void LimitDebuf(KaijuStatus::Status& stat, const DB::DBSkillEffect& skill) {
    auto target = static_cast<TargetParam>(skill.m_EffectValue);
    for (Stat s : LimitedStats(target)) ActiveParam::LimitSkillEffectValue(skill, stat.Spec()->*s, stat.DefaultBattleSpec()->*s, true);
    if (target != TargetParam::Hp && target != TargetParam::HpSpAtkDefAvdHitLuck) return;
    ActiveParam::LimitSkillEffectValue(skill, stat.Spec()->HP, stat.DefaultBattleSpec()->HP, true);
    stat.MaxHP = stat.Spec()->HP;
    stat.HP = std::min(stat.HP, stat.MaxHP);
}

// An amount of HP or SP: added as it is, or as a share of the whole.
int Raised(const DB::DBSkillEffect& skill, int value, int whole) {
    if (skill.m_EffectValueType != EffectValueType::Value) return value + ActiveParam::GetAddSkillEffectValue(skill, whole, true);
    ActiveParam::AddSkillEffectValue(skill, value, true);
    return value;
}

// Who gets nothing hasn't recovered.
bool Recover(KaijuStatus::Status& stat, int hp) {
    int before = std::exchange(stat.HP, std::min(hp, stat.MaxHP));
    if (stat.HP > before) ++stat.RecoveredHPCount;
    return stat.HP != before;
}

// What one effect does beyond the plain stats. False: there was nothing that it could do.
bool Act(KaijuStatus::Status& stat, ActiveParam& effect) {
    auto& skill = *effect.m_SkillData;
    Spec& spec = *stat.Spec();
    const Spec& base = *stat.DefaultBattleSpec();
    int maxSp = stat.Param ? stat.Param->m_SpPoint : 0;
    switch (skill.m_Effect) {
        case Effect::HpMax: {
            bool isUsed = std::exchange(effect.IsUsed, true);
            if (stat.HP < 1) return false;
            int add = ActiveParam::GetAddSkillEffectValue(skill, base.HP, true);
            stat.MaxHP = spec.HP = std::max(spec.HP + add, 1);
            if (add < 1) stat.HP = std::min(stat.HP, stat.MaxHP);
            else if (!isUsed && !stat.IsUnderMetamorphosis) stat.HP = std::min(stat.HP + add, stat.MaxHP);
            return true;
        }
        case Effect::HpRecovery: return stat.IsHpMissing() && Recover(stat, Raised(skill, stat.HP, base.HP));
        case Effect::GeldaSpAtk: ActiveParam::AddSkillEffectValue(skill, spec.AttackGspDiff, base.AttackSp, false); return true;
        case Effect::MoveValue:
            if (stat.Param && stat.Param->m_MoveValue != 0) ActiveParam::AddSkillEffectValue(skill, spec.Movability, false);
            return true;
        case Effect::SpPoint: {
            if (stat.HP < 1 && !(stat.IsWaitRevival() && skill.m_Condition == Condition::OnRevivalSelf)) return false;
            float before = stat.SpPoint;
            int whole = ToInt(before);
            float after = before + static_cast<float>(Raised(skill, whole, maxSp) - whole);
            stat.SpPoint = std::max(std::min(after, static_cast<float>(maxSp)), 0.0f);
            if (stat.SpPoint > before) ++stat.AddedSpPointCount;
            return stat.SpPoint != before;
        }
        case Effect::GeldaSpPoint: stat.SkillAddGeldaSpPoint += ActiveParam::GetAddSkillEffectValue(skill, maxSp, true); return true;
        case Effect::HpSteal: {
            if (stat.HP < 1 || stat.HP >= stat.MaxHP) return false;
            int add = ActiveParam::GetAddSkillEffectValue(skill, stat.LatestDamageToOther, true);
            Log::Info("HpSteal: damage(", stat.LatestDamageToOther + add, ") > add(", add, ")");
            return Recover(stat, stat.HP + add);
        }
        case Effect::Seal:
            if (skill.m_EffectValue == Idx(SealCategory::Move)) spec.Movability = 0;
            else if (skill.m_EffectValue < Idx(SealCategory::Skill) || skill.m_EffectValue >= Idx(SealCategory::Num))
                Log::Warning("<color=yellow>not implement skill </color>[", NameOf(skill.m_Effect), "][", skill.m_EffectValue, "]");
            return true;
        case Effect::Revival:
            if (stat.IsRevivalAffectSealed() || stat.HP > 0) return false;
            Log::Info("Resurrection:", stat.Param ? stat.Param->m_Name : "");
            stat.AwaitRevival();
            return true;
        case Effect::StatusAilment:
            if (skill.m_EffectValue != Idx(::StatusAilment::Stone)) return true;
            ActiveParam::AddSkillEffectValue(skill, spec.DefenseLong, base.DefenseLong, false);
            ActiveParam::AddSkillEffectValue(skill, spec.DefenseShort, base.DefenseShort, false);
            return true;
        case Effect::ChangeSpAttackRange: {
            int count = static_cast<int>(stat.AttackRangeSpList.size());
            if (count == 0) return true;
            auto type = static_cast<ChangeSpAttackRangeType>(skill.m_EffectValue);
            if (type == ChangeSpAttackRangeType::Order) stat.AttackRangeSpIndex = (stat.AttackRangeSpIndex + 1) % count;
            else if (type == ChangeSpAttackRangeType::Random) stat.AttackRangeSpIndex = engine::Random::Range(0, count);
            else
                Log::Warning("<color=yellow>not implement skill ChangeSpAttackRangeType</color>[", NameOf(skill.m_Effect), "][",
                             skill.m_EffectValue, "]");
            return true;
        }
        case Effect::ActionCount: ActiveParam::AddSkillEffectValue(skill, spec.ActionCount, false); return true;
        case Effect::InactiveCommonSkill:
        case Effect::InactiveLeaderSkill: stat.AwaitSkillOnDead(); return true;
        default:
            for (auto& added : AddedStats)
                if (added.effect == skill.m_Effect) ActiveParam::AddSkillEffectValue(skill, spec.*added.stat, base.*added.stat, false);
            return true;
    }
}

int Clamped(s64 v) { return static_cast<int>(std::clamp<s64>(v, INT32_MIN, INT32_MAX)); }

}  // namespace

ActiveParam::ActiveParam(Row<DB::DBSkillEffect> data, const engine::Ref<KaijuModel>& bootChr, bool isOwn)
    : m_SkillData(data), m_BootChr(bootChr), m_BootPlayerSide(bootChr ? bootChr->PlayerSide() : PlayerSide::Num), IsOwn(isOwn) {
    if (data->m_Type == Type::SpAttack && bootChr && bootChr->Stat().Param) m_SpName = bootChr->Stat().Param->m_SpAttackName;
}

int ActiveParam::FirstRemainTurn(const DB::DBSkillEffect& data) {
    switch (data.m_EffectTime) {
        case EffectTime::None: return 0;
        case EffectTime::Count:
        case EffectTime::AttackScene: return 1;
        case EffectTime::Turn: return data.m_EffectTimeValue;
        case EffectTime::PlayerPhaseEnd:
        case EffectTime::EnemyPhaseEnd: return RemainTurn_PhaseEnd;
        case EffectTime::Always:
        case EffectTime::AttackCount:
        case EffectTime::AbsorbCount:
        case EffectTime::HpValueOver:
        case EffectTime::HpValueUnder:
        case EffectTime::NormalAttackCount:
        case EffectTime::SpAttackCount:
        case EffectTime::AbsorbNormalAttackCount:
        case EffectTime::AbsorbSpAttackCount:
        case EffectTime::AliveBootChar:
        case EffectTime::AbsorbNormalSpCounterAttackCount:
        case EffectTime::WholeNormalSpAttackCount: return -1;
        default:
            Log::Warning("<color=yellow>not implement skill time </color>[", NameOf(data.m_EffectTime), "][", data.m_ID, "]");
            return 0;
    }
}

// ---- Attacks while it acts -------------------------------------------------------------------

bool ActiveParam::EndAt(int count) {
    if (count < m_SkillData->m_EffectTimeValue) return false;
    m_RemainTurn = 0;
    return true;
}
bool ActiveParam::UpdateAttackCount(bool isSp, bool isCounter) {
    if (isSp) ++SpAttackCount;
    else if (!isCounter) ++NormalAttackCount;
    switch (m_SkillData->m_EffectTime) {
        case EffectTime::SpAttackCount: return EndAt(SpAttackCount);
        case EffectTime::NormalAttackCount: return EndAt(NormalAttackCount);
        case EffectTime::AttackCount: return EndAt(AttackCount());
        default: return false;
    }
}
bool ActiveParam::UpdateAttackedCount(bool isSp, bool isCounter, bool isGsp) {
    if (!isGsp) ++(isSp ? AbsorbSpAttackCount : isCounter ? AbsorbCounterAttackCount : AbsorbNormalAttackCount);
    switch (m_SkillData->m_EffectTime) {
        case EffectTime::AbsorbCount: return EndAt(AbsorbAttackCount());
        case EffectTime::AbsorbNormalAttackCount: return EndAt(AbsorbNormalAttackCount);
        case EffectTime::AbsorbSpAttackCount: return EndAt(AbsorbSpAttackCount);
        case EffectTime::AbsorbNormalSpCounterAttackCount: return EndAt(AbsorbAttackCount() + AbsorbCounterAttackCount);
        default: return false;
    }
}
bool ActiveParam::UpdateWholeAttackSceneCount(bool isGsp) {
    if (!isGsp) ++WholeAttackSceneCount;
    return m_SkillData->m_EffectTime == EffectTime::WholeNormalSpAttackCount && EndAt(WholeAttackSceneCount);
}

// ---- Amounts ---------------------------------------------------------------------------------

void ActiveParam::AddSkillEffectValue(const DB::DBSkillEffect& skill, int& target, bool limitZero) {
    s64 value = skill.m_EffectValueTypeValue, result = target;
    switch (skill.m_EffectValueType) {
        case EffectValueType::None: break;
        case EffectValueType::Value: result += value; break;
        case EffectValueType::Rate: result += target * value / 10000; break;
        case EffectValueType::RateWithMinimum: {
            s64 minimum = std::abs(value % 1000), add = target * (value / 1000) / 10000;
            if (std::abs(add) < minimum) add = value < 0 ? -minimum : minimum;
            result += add;
            break;
        }
        default: Log::Error("invalid skill param");
    }
    target = Clamped(limitZero ? std::max<s64>(result, 0) : result);
}
int ActiveParam::GetAddSkillEffectValue(const DB::DBSkillEffect& skill, int input, bool limitZero) {
    int output = input;
    AddSkillEffectValue(skill, output, limitZero);
    return Clamped(static_cast<s64>(output) - input);
}
void ActiveParam::AddSkillEffectValue(const DB::DBSkillEffect& skill, int& target, int input, bool limitZero) {
    target = Clamped(static_cast<s64>(target) + GetAddSkillEffectValue(skill, input, limitZero));
    if (limitZero) target = std::max(target, 0);
}
void ActiveParam::LimitSkillEffectValue(const DB::DBSkillEffect& skill, int& target, int input, bool limitZero) {
    s64 value = skill.m_EffectValueTypeValue;
    switch (skill.m_EffectValueType) {
        case EffectValueType::None: break;
        case EffectValueType::Value: target = std::max(target, Clamped(value)); break;
        case EffectValueType::Rate: target = std::max(target, Clamped(input * value / 10000)); break;
        case EffectValueType::RateWithMinimum:
            target = std::max(target, Clamped(std::max(input * (value / 1000) / 10000, value % 1000)));
            break;
        default: Log::Error("invalid skill param");
    }
    if (limitZero) target = std::max(target, 0);
}

void ActiveParam::UpdateSpec(KaijuStatus::Status& stat) {
    std::vector<ActiveParam*> limits;
    for (auto& effect : stat.SkillActiveList) {
        if (effect->m_RemainTurn == 0) continue;
        if (effect->m_SkillData->m_EffectTime == EffectTime::Count) {
            if (effect->m_RemainTurn < 0) continue;
            effect->m_RemainTurn = 0;
        }
        effect->IsNoEfficacy = false;
        if (effect->m_SkillData->m_Effect == Effect::LimitDebuf) limits.push_back(effect.get());
        else effect->IsNoEfficacy = !Act(stat, *effect);
    }
    for (auto* effect : limits) LimitDebuf(stat, *effect->m_SkillData);
}

}  // namespace Skill
