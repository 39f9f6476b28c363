// Skills that no unit of the battle carries, units that take another form or join, and the contestants of mini-games.
#include "battle/rules/Cells.h"
#include "battle/skill/BattleSkills.h"
#include "battle/skill/Traits.h"
#include "core/Global.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "quest/start/QuestParamLoader.h"
#include "units/rules/Sides.h"

using C = Skill::Condition;
using T = Skill::Timing;
using Skill::ActiveParam;
using Skill::At;

// ---- The field's own skill: at most one in a battle -------------------------------------------------

void BattleSkills::CreateFieldSkillParam(u64 forceBootSkillID) {
    FieldSkillParam field{.Id = forceBootSkillID};
    if (m_Field.IsArenaMode()) {
        field.Id = GameDataMgr::I()->GetDBConstVlaue(ConstCategory::ArenaSpecialEffectSkillId);
        field.Level = static_cast<int>(GameDataMgr::I()->GetDBConstVlaue(ConstCategory::ArenaSpecialEffectSkillLevel));
    } else if (!field.Id) {
        field.Id = QuestParamLoader::I()->TowerFieldSkillID();
    }
    if (!field.Id) return;
    field.DummyChar = Shared<CharaData>::Make(10001, Rarity::Star_6, 90, 10, CharaData::SkillList::Empty(), Shared<CharaParameterBoard>());
    field.DummyKaiju = engine::SceneObject::Make("DummyFieldSkill")->Add<KaijuModel>();
    field.DummyKaiju->DummyInit(field.DummyChar);
    field.DummyChar->ForceAddSkill(field.Id, field.Level);
    m_FieldSkillParam = std::move(field);
}
void BattleSkills::ForgetFieldSkill() {
    if (m_FieldSkillParam && m_FieldSkillParam->DummyKaiju) m_FieldSkillParam->DummyKaiju->Owner().DestroyNow();
    m_FieldSkillParam.reset();
}
bool BattleSkills::checkSkillBoot_Field(const Asked& asked, int condValue, const KaijuList* targetList) {
    return m_FieldSkillParam && checkSkillBootSub(m_FieldSkillParam->DummyKaiju, asked, condValue,
                                                  {.forceTargetList = targetList, .includeBootChrInFriend = false});
}

void BattleSkills::CheckSkillBoot_FieldSkill(u64 fieldSkillID) {
    if (m_FieldSkillParam) return;
    CreateFieldSkillParam(fieldSkillID);
    if (!m_FieldSkillParam) return;
    auto [players, enemies] = getCompatibilityTypeSum();
    checkSkillBoot_Field(At<T::None, C::CompatibilityPlayerMemberOr>, players);
    checkSkillBoot_Field(At<T::None, C::CompatibilityEnemyMemberOr>, enemies);
    checkSkillBoot_Field(At<T::None, C::CompatibilityPlayerMemberAnd>, players);
    checkSkillBoot_Field(At<T::None, C::CompatibilityEnemyMemberAnd>, enemies);

    std::map<Condition, int> counts;
    for (auto& [id, effects] : m_FieldSkillParam->DummyKaiju->Stat().GetAllSkillEffect())
        for (auto& effect : effects) {
            if (effect->m_Condition < C::AttributeEnemyMemberNumOver1 || effect->m_Condition > C::AttributeEnemyMemberNumOver5) continue;
            auto isMeant = [&](const KaijuRef& kj) {
                return !kj->IsDead() && kj->GetPlayerSideForUI() == PlayerSide::Enemy &&
                       Global::IncludeCompatibilityTypeAinB(kj->Stat().Param->m_CompatibilityType,
                                                            static_cast<CompatibilityType>(effect->m_ConditionValue));
            };
            counts[effect->m_Condition] = static_cast<int>(std::ranges::count_if(m_Field.m_KaijuList, isMeant));
        }
    for (auto& [cond, count] : counts) checkSkillBoot_Field({T::None, cond}, count);
    if (fieldSkillID) checkSkillBoot_Field(At<T::None, C::Always>);  // at the start the check of all units covers it
}

// ---- Units that join --------------------------------------------------------------------------------

void BattleSkills::CheckSkillBoot_LeaderAndFieldSkillForPopNPC(const KaijuList& targetList) {
    m_SkillBootChrList.clear();
    for (auto half : {PlayerSide::Player, PlayerSide::Enemy}) {
        KaijuList joined;
        std::ranges::copy_if(targetList, std::back_inserter(joined), [&](auto& kj) { return kj->GetPlayerSideForUI() == half; });
        auto leader = m_Field.GetTeamLeader(half);
        if (leader && !joined.empty())
            checkSkillBootSub(leader, At<T::None, C::Leader>, 0, {.forceTargetList = &joined, .includeBootChrInFriend = false});
    }
    checkSkillBoot_Field(At<T::None, C::Always>, 0, &targetList);
    for (auto& kj : targetList) checkSkillBoot_AppearAsReinforcement(kj);
}

void BattleSkills::CheckSelf(const KaijuRef& bootChr, const Asked& asked, const KaijuList& ignoreList) {
    checkSkillBootSub(bootChr, asked, 0, {.ignoreList = &ignoreList});
}

namespace {

KaijuList AllBut(const KaijuList& list, const engine::Ref<KaijuModel>& kj) {
    auto others = list;
    std::erase(others, kj);
    return others;
}

// It acts as long as its unit stands: given anew whenever units change.
bool IsStanding(const DB::DBSkillEffect& effect) {
    return (effect.m_Timing == T::None && (effect.m_Condition == C::Always || effect.m_Condition == C::Leader)) ||
           (effect.m_Timing == T::BattleStart && effect.m_Condition == C::Always);
}

// Units change without a skill being shown: what the checks queue up meanwhile is a mistake in the data.
class QuietChange {
public:
    QuietChange(const KaijuList& units, const std::deque<SkillBootCharacters>& queue, bool isDeadToo)
        : m_Units(units), m_Queue(queue), m_Before(queue.size()) {
        for (auto& kj : m_Units) {
            kj->Stat().IsUnderMetamorphosis = true;
            if (isDeadToo) kj->Stat().IsSkillActiveAlsoDead = true;
        }
    }
    void End() {
        for (auto& kj : m_Units) {
            kj->Stat().SkillUpdate();
            kj->Stat().IsUnderMetamorphosis = kj->Stat().IsSkillActiveAlsoDead = false;
        }
        if (m_Queue.size() != m_Before) Log::Error("[BEFORE/AFTER]", m_Before, "/", m_Queue.size());
    }

private:
    const KaijuList& m_Units;
    const std::deque<SkillBootCharacters>& m_Queue;
    size_t m_Before;
};

}  // namespace

// The new form already stands in the old one's place.
void BattleSkills::CheckSkillBoot_Metamorphosis(const KaijuRef& before, const KaijuRef& after) {
    before->Stat().SkillUpdate();
    UpdateAttackRangeParam(*before);
    QuietChange change(m_Field.m_KaijuList, m_SkillBootChrList, true);

    auto holders = AllBut(m_Field.m_KaijuList, before);
    if (std::ranges::find(holders, after) == holders.end()) holders.push_back(after);
    for (auto& kj : holders)
        std::erase_if(kj->Stat().SkillActiveList,
                      [&](auto& active) { return IsStanding(*active->m_SkillData) && (kj == after || active->m_BootChr == before); });
    for (auto& active : before->Stat().SkillActiveList) {
        auto effect = active->m_SkillData->m_Effect;
        if (IsStanding(*active->m_SkillData) && effect != Skill::Effect::InactiveCommonSkill &&
            effect != Skill::Effect::InactiveLeaderSkill)
            continue;
        if (active->m_BootChr == before) active->m_BootChr = after;
        after->Stat().SkillActiveList.push_back(active);
    }

    auto others = AllBut(m_Field.m_KaijuList, after);
    CheckSelf({}, At<T::None, C::Always>, others);      // all others' effects reach the new form
    CheckSelf(after, At<T::None, C::Always>, {after});  // and its own reach them
    if (after->Stat().IsLeader) {
        CheckSelf(after, At<T::None, C::Leader>, {});
        if (auto leader = Traits::LeaderOfOther(m_Field, *after)) CheckSelf(leader, At<T::None, C::Leader>, others);
    } else {
        for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
            if (auto leader = m_Field.GetTeamLeader(side)) CheckSelf(leader, At<T::None, C::Leader>, others);
    }
    m_OnChecked();
    change.End();
}

void BattleSkills::CheckSkillBoot_Summon(const KaijuRef& newChr) {
    QuietChange change(m_Field.m_KaijuList, m_SkillBootChrList, false);
    auto others = AllBut(m_Field.m_KaijuList, newChr);
    CheckSelf({}, At<T::None, C::Always>, others);
    CheckSelf(newChr, At<T::None, C::Always>, {newChr});
    for (auto side : {PlayerSide::Player, PlayerSide::Enemy})
        if (auto leader = m_Field.GetTeamLeader(side)) CheckSelf(leader, At<T::None, C::Leader>, others);
    CheckSelf({}, At<T::BattleStart, C::Always>, others);
    CheckSelf(newChr, At<T::BattleStart, C::Always>, {newChr});
    m_OnChecked();
    change.End();
    auto appears = [](auto& effect) { return effect->m_Timing == T::AppearAsReinforcementSelf; };
    for (auto& [id, effects] : newChr->Stat().GetAllSkillEffect())
        if (std::ranges::any_of(effects, appears)) {
            m_SkillAfterSkillTargetList.push_back(
                {.Type = SkillAfterSkill::TYPE::REINFORCEMENT, .BootChr = newChr, .AffectedChrList = {newChr}});
            break;
        }
}

// ---- Mini-games -------------------------------------------------------------------------------------

BattleSkills::KaijuRef BattleSkills::FirstLiving(PlayerSide half) const {
    KaijuRef first;
    for (auto& kj : m_Field.m_KaijuList) {
        if (kj->IsDead() || kj->GetPlayerSideForUI() != half) continue;
        if (kj->Stat().IsLeader) return kj;
        if (!first) first = kj;
    }
    return first;
}
void BattleSkills::SelectGRXQTEPlayer(const KaijuRef& bootChr, KaijuRef& chr1p, KaijuRef& chr2p) const {
    chr1p = FirstLiving(PlayerSide::Player);
    chr2p = FirstLiving(PlayerSide::Enemy);
    if (bootChr) (bootChr->GetPlayerSideForUI() == PlayerSide::Player ? chr1p : chr2p) = bootChr;
}
void BattleSkills::CreateGRXQTEResult(Skill::GRXQteType qteType, PlayerSide winnerSide) {
    auto players = FirstLiving(PlayerSide::Player), enemies = FirstLiving(PlayerSide::Enemy);
    bool isPlayer = GetSkillTargetPlayerSide(winnerSide) == PlayerSide::Player;
    if (!(isPlayer ? players : enemies)) return;  // an earlier result stays
    m_GRXQTEResults[qteType] = isPlayer ? GRXQTEResult{players, enemies} : GRXQTEResult{enemies, players};
}

// ---- Heroes whose special attack comes without its own scenes -----------------------------------------

void BattleSkills::AddSkipGeldaSpInOutSceneTarget(u64 id) {
    if (!IsSkipGeldaSpInOutSceneTarget(id)) m_SkipGeldaSpInOutSceneTargetIdList.push_back(id);
}
bool BattleSkills::IsSkipGeldaSpInOutSceneTarget(u64 id) const {
    return std::ranges::find(m_SkipGeldaSpInOutSceneTargetIdList, id) != m_SkipGeldaSpInOutSceneTargetIdList.end();
}
