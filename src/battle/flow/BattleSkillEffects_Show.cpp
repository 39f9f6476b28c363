// How skills that have booted are shown.
#include "battle/flow/BattleSkillEffects.h"
#include "battle/rules/Aim.h"
#include "battle/ui/UIBattleObjectPopupSkill.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "units/rules/Sides.h"

using engine::Ref;
using engine::Seconds;
using MoveState = KaijuModel::MoveState;
using Skill::Effect;

namespace {

// These work without being shown.
bool IsSilent(Effect effect) {
    return effect == Effect::ChangeBGM || effect == Effect::SkipGeldaSpInOutScene || effect == Effect::BootOtherSkill ||
           effect == Effect::NoExplosionAtDeath;
}
// Somebody whom it reached could not resist. On most of them it has yet to act.
bool HasEfficacy(const SkillBootCharacters& boot) {
    auto acts = [](auto& entry) { return !entry.first->IsNoEfficacy; };
    auto actsOn = [&](auto& entry) {
        bool hasActed = entry.first->m_RemainTurn == 0;
        return acts(entry) && (hasActed || !entry.second || entry.second->Stat().MayGainBy(*boot.SkillEffect));
    };
    return std::ranges::any_of(boot.AffectedChrList, actsOn) || std::ranges::any_of(boot.AffectedStageObjList, acts);
}

}  // namespace

engine::Ref<UIBattle::UIBattleObjectPopupSkill> BattleSkillEffects::AddSkillText(const BattleObjectBase& obj) {
    auto popup = obj.PopupUI() ? obj.PopupUI()->Inst() : nullptr;
    auto text = popup ? m_Effects.AddCommonEffect(EFF_RES::SKILL_TEXT, popup) : nullptr;
    m_Hud.BringPopupForward(obj);
    return text ? text->Get<UIBattle::UIBattleObjectPopupSkill>() : nullptr;
}

// All effects of one unit's skill that wait: announced once, then carried out.
engine::Routine BattleSkillEffects::Seq_SkillEffect() {
    auto& queue = m_Skills.m_SkillBootChrList;
    if (queue.empty()) {
        Log::Warning("!!!???");
        co_return;
    }
    auto head = queue.front();
    std::vector<SkillBootCharacters> group;
    std::erase_if(queue, [&](auto& boot) {
        bool isSame = boot.BootChr == head.BootChr && boot.SkillEffect->m_RefSkillID == head.SkillEffect->m_RefSkillID;
        if (isSame) group.push_back(boot);
        return isSame;
    });
    auto& units = m_Field.m_KaijuList;
    KaijuRef booter = std::ranges::find(units, head.BootChr) != units.end() ? head.BootChr : nullptr;
    if (!booter) co_await Seconds{0.8f};
    if (std::ranges::none_of(group, HasEfficacy)) {
        for (auto& boot : group) SkipSkillEffect(booter, boot);
    } else {
        if (!IsSilent(head.SkillEffect->m_Effect)) co_await AnnounceSkill(booter, head);
        for (size_t i = 0; i < group.size(); ++i) {
            if (i > 0) co_await Seconds{0.2f};
            co_await seq_SkillEffectSub(booter, group[i]);
        }
    }
    if (auto& inserted = m_Skills.m_SkillBootChrInsertList) {
        queue.insert(queue.begin(), inserted->begin(), inserted->end());
        inserted.reset();
    }
}
void BattleSkillEffects::SkipSkillEffect(const KaijuRef& booter, const SkillBootCharacters& boot) {
    if (booter && !booter->IsDead()) booter->ChangeMove(MoveState::Idle);
    for (auto& [active, kj] : boot.AffectedChrList) m_Hud.UpdateUIValue(kj);
    Log::Warning("SKIP SKILL EFFECT :", GameDataMgr::I()->GetDBSkillName(boot.SkillEffect->m_RefSkillID), "[", boot.SkillEffect->m_ID, "] ",
                 booter ? booter->Owner().Name : "GeldaSp");
}

engine::Routine BattleSkillEffects::AnnounceSkill(KaijuRef booter, SkillBootCharacters boot) {
    m_Hud.UITeamStatusIN();
    co_await Seconds{0.2f};
    if (!booter || boot.SkillEffect->m_Type == Skill::Type::Field) co_return;
    if (!booter->IsDead()) booter->ChangeMove(MoveState::BootSkill);
    m_Stage.FocusCamera(booter);
    m_Hud.PlaySkillBoot(*booter);
    m_Effects.AddCommonEffect(EFF_RES::SKILL_BOOT, booter->GetModel());
    auto text = AddSkillText(*booter);
    if (text)
        text->PlayBoot(*boot.SkillEffect,
                       boot.SkillEffect->m_Type == Skill::Type::SpAttack ? Text(booter->Stat().Param->m_SpAttackName) : Text());
    PlayCommonSE(COMMON_SE::SKILL_START);
    co_await Seconds{1};
    if (!text || m_Clock.Speed() > GameSpeedMode::X2) co_return;
    co_await Seconds{0.5f};
    if (text) text->Owner().SetActive(false);
}

// ---- One effect ----------------------------------------------------------------------------------------

engine::Routine BattleSkillEffects::seq_SkillEffectSub(KaijuRef bootChr, SkillBootCharacters boot) {
    auto& effect = *boot.SkillEffect;
    if (!HasEfficacy(boot)) {
        SkipSkillEffect(bootChr, boot);
        co_return;
    }
    using C = Skill::Condition;
    bool actsInDeath = effect.m_Timing == Skill::Timing::KaijuBreak &&
                       (effect.m_Condition == C::Death || effect.m_Condition == C::DeathByAlly || effect.m_Condition == C::DeathByEnemy);
    if (bootChr && bootChr->IsDead() && !actsInDeath) co_return;

    if (!IsSilent(effect.m_Effect)) co_await ShowSkillTargets(boot);
    co_await RunSkillEffect(bootChr, boot);
    if (!IsSilent(effect.m_Effect)) {
        co_await Seconds{0.8f};
        auto calm = [this](const KaijuRef& kj) {
            m_Hud.StopSkillBoot(*kj);
            m_Hud.UpdateUIValue(kj);
        };
        for (auto& [active, kj] : boot.AffectedChrList)
            if (kj && !kj->IsDead()) calm(kj);
        if (bootChr) {
            calm(bootChr);
            if (!bootChr->IsDead()) bootChr->ChangeMove(MoveState::Idle);
        }
    }
    m_Effects.ClearTempCommonEffect();
}

// What a special attack does besides damage bears that attack's name.
static std::string NameOf(const SkillBootCharacters& boot) {
    auto unit = boot.SkillEffect->m_Type == Skill::Type::SpAttack && boot.BootChr ? boot.BootChr->Stat().Param : nullptr;
    return unit ? unit->m_SpAttackName : GameDataMgr::I()->GetDBSkillName(boot.SkillEffect->m_RefSkillID);
}
// "P1 レイザ「逆鱗」 → E2 ツラーナ ほか2体 攻撃力ダウン"
static std::string TextOf(const std::string& who, const SkillBootCharacters& boot, const Targets& targets, bool isUp) {
    std::string text = who + "「" + NameOf(boot) + "」";
    if (!targets.empty() && targets[0]) text += " → " + MarkedName(*targets[0]);
    if (targets.size() > 1) text += Str(" ほか", targets.size() - 1, "体");
    std::string what = UIBattle::UIBattleObjectPopupSkill::GetEffectString(isUp, *boot.SkillEffect);
    return text + " " + (what.empty() ? boot.SkillEffect->m_ShortText : what);
}

engine::Routine BattleSkillEffects::ShowSkillTargets(SkillBootCharacters boot) {
    bool isUp = boot.Category() == Skill::Category::Good;
    Targets targets;
    for (auto& [active, kj] : boot.AffectedChrList) targets.push_back(kj->GetLatestKaijuModelAfterMetamorphosis());
    for (auto& [active, obj] : boot.AffectedStageObjList) targets.push_back(Ref(obj.get()));
    bool isOnField = std::ranges::find(m_Field.m_KaijuList, boot.BootChr) != m_Field.m_KaijuList.end();  // a hero has no mark there
    bool isOfField = boot.SkillEffect->m_Type == Skill::Type::Field;  // nobody's: whoever stands for it is unseen
    std::string who = isOnField ? MarkedName(*boot.BootChr) : boot.BootChr && !isOfField ? boot.BootChr->Name() : "";
    m_Field.Tell(TextOf(who, boot, targets, isUp));
    if (!targets.empty()) {
        m_Stage.Focus(GetCenterPos(targets));
        co_await Seconds{0.5f};
    }
    for (auto& target : targets) {
        if (!target) continue;
        auto kj = target->GetKaijuModel();
        if (kj && kj->IsDead() && boot.SkillEffect->m_Effect != Effect::Revival && !kj->Stat().IsWaitSkillOnDead()) continue;
        if (kj) m_Hud.PlaySkillEffect(*kj, isUp);
        m_Effects.AddCommonEffect(isUp ? EFF_RES::SKILL_UP : EFF_RES::SKILL_DOWN, target->GetTransform());
        if (auto text = AddSkillText(*target)) text->PlayUpDown(isUp, *boot.SkillEffect);
        if (kj) m_Hud.UpdateUIValue(kj);
    }
    PlayCommonSE(isUp ? COMMON_SE::SKILL_UP : COMMON_SE::SKILL_DOWN);
}
