#include "units/KaijuStatus.h"

#include "masterdata/DBCharaParam.h"
#include "units/rules/Sides.h"

using Skill::EffectTime;
using Skill::TriggerNum;

namespace KaijuStatus {
namespace {

bool EndsWithPhase(const Skill::ActiveParam& effect, PlayerSide phase, bool isInBattle) {
    bool isOwnPhase = isInBattle ? IsSameSkillTargetPlayerSide(effect.m_BootPlayerSide, phase) : effect.m_BootPlayerSide == phase;
    return effect.m_SkillData->m_EffectTime == (isOwnPhase ? EffectTime::PlayerPhaseEnd : EffectTime::EnemyPhaseEnd);
}

void Reset(std::unordered_map<const DB::DBSkillEffect*, int>& counts, TriggerNum triggerNum) {
    for (auto& [effect, count] : counts)
        if (effect->m_TriggerNum == triggerNum) count = 0;
}

}  // namespace

void Status::Init(const Shared<::CharaData>& chrData) {
    m_CharaData = chrData;
    if (!chrData) return;
    chrData->BattleReset();
    Init(CharaParam(chrData->CurrentParam()));
}
void Status::Init(const CharaParam& param) {
    if (!param) return;
    Param = param;
    MaxHP = HP = Spec() ? Spec()->HP : 0;
    SpPoint = BeforeAttackSpPoint = 0;
    LatestDamageToOther = ContinuousAttackedCount = AttackedCount = ActionEndCount = StatusAilmentBits = 0;
    OnResetAttackedCount();
    RecoveredHPCount = AddedSpPointCount = 0;
    IsLeader = IsSummoned = IsUnderMetamorphosis = IsDestroyedFriend = IsSkillActiveAlsoDead = DisableSkillBootCount = false;
    EndAllWaits();
    EnableManualSkillBoot = true;
    m_Boots = std::make_shared<BootCounts>();
}
void Status::ChangeParamRef(const CharaParam& param) {
    if (param) Param = param;
}
const CharaData::SkillEffectMap& Status::GetAllSkillEffect() const {
    static const ::CharaData::SkillEffectMap None;
    return m_CharaData ? m_CharaData->GetAllSkillEffect() : None;
}

void Status::TakeoverEnd(const Status& src) {
    m_IsDeadJustNow = src.m_IsDeadJustNow;
    m_IsWaitRevival = src.m_IsWaitRevival;
}

bool Status::UpdateSpec() {
    if (!m_CharaData) return false;
    auto kept = [this] {  // all that an update may give to keep
        return std::tuple(HP, SpPoint, RecoveredHPCount, AddedSpPointCount, SkillAddGeldaSpPoint, AttackRangeSpIndex,
                          SkillActiveList.size());
    };
    auto before = kept();
    auto& spec = m_CharaData->Spec();
    m_CharaData->GetBattleDefaultSpec(spec);
    MaxHP = spec.HP;
    Skill::ActiveParam::UpdateSpec(*this);
    std::erase_if(SkillActiveList, [](auto& effect) { return effect->m_SkillData->m_EffectTime == EffectTime::Count; });
    if (Param) spec.WeakAttributeWithSkill(GetWeakAttributeTypeWithSkill());
    HP = std::min(HP, MaxHP);
    ::CharaData::UpdateTotalPower(spec);
    return kept() != before;
}

// ---- Attacks ---------------------------------------------------------------------------------

void Status::OnAttackCount(bool isSp, bool isCounter) {
    std::erase_if(SkillActiveList, [&](auto& effect) { return effect->UpdateAttackCount(isSp, isCounter); });
}
void Status::OnAttackedCount(bool isSamePlayerSide, bool isSp, bool isCounter, bool isGsp) {
    ++AttackedCount;
    if (!isGsp && isSp) ++SkillSpAttackedCount;
    else if (!isGsp && !isCounter) ++SkillNormalAttackedCount;
    std::erase_if(SkillActiveList, [&](auto& effect) { return effect->UpdateAttackedCount(isSp, isCounter, isGsp); });
    if (!isSamePlayerSide) RemoveStatusAilmentSkill(StatusAilment::Stone);
}

// ---- Actions and cells -----------------------------------------------------------------------

bool Status::IsEnableMoreAction() const {
    constexpr int MostInATurn = 10;  // a skill may give one more after each
    return Spec() && ActionEndCount < std::min(Spec()->ActionCount, MostInATurn);
}

int Status::GetMovability() const {
    if (Param && Param->m_BehaviorPattern == BehaviorPattern::MoveStartOnDestroyFriend && !IsDestroyedFriend) return 0;
    if (Param && Param->m_BehaviorPattern == BehaviorPattern::Immovable && AttackedCount < 1) return 0;
    return GetDispMovability();
}
int Status::GetDispMovability() const {
    if (Param && (Param->m_MoveValue < 1 || IsMoveDisable())) return 0;
    if (!Spec()) return 1;
    return std::max(Spec()->Movability - (IsStatusAilment(StatusAilment::SlowDown) ? 1 : 0), 1);
}

// ---- Ends ------------------------------------------------------------------------------------

void Status::SkillTurnEnd() {
    for (auto& effect : SkillActiveList)
        if (effect->m_RemainTurn >= 1 && effect->m_RemainTurn < Skill::ActiveParam::RemainTurn_PhaseEnd) --effect->m_RemainTurn;
    std::erase_if(SkillActiveList, [](auto& effect) { return effect->m_RemainTurn == 0; });
    Reset(m_Boots->A, TriggerNum::CountAtTurn);
    Reset(m_Boots->B, TriggerNum::OnSuccessCountAtTurn);
    LatestDamageToOther = RecoveredHPCount = AddedSpPointCount = 0;
    EnableManualSkillBoot = true;
    UpdateSpec();
}
void Status::SkillPhaseEnd(PlayerSide playerSide, bool isInBattle) {
    std::erase_if(SkillActiveList, [&](auto& effect) { return EndsWithPhase(*effect, playerSide, isInBattle); });
    Reset(m_Boots->A, TriggerNum::CountAtPhase);
    Reset(m_Boots->B, TriggerNum::OnSuccessCountAtPhase);
    UpdateSpec();
}
void Status::SkillAttackSceneEnd(bool isGsp) {
    std::erase_if(SkillActiveList, [&](auto& effect) {
        return effect->m_SkillData->m_EffectTime == EffectTime::AttackScene || effect->UpdateWholeAttackSceneCount(isGsp);
    });
    UpdateSpec();
}

}  // namespace KaijuStatus
