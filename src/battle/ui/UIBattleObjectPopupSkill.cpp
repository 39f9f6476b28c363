#include "battle/ui/UIBattleObjectPopupSkill.h"

#include "core/Global.h"
#include "core/enums/StatusAilment.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Skill.h"

namespace UIBattle {

using Skill::Effect;

DESCRIBE(UIBattleObjectPopupSkill) { FIELD(m_Objects).Entries<TYPE>().Hidden(); }

void UIBattleObjectPopupSkill::Play(TYPE type, const std::string& msg) {
    for (size_t i = 0; i < m_Objects.size(); ++i) {
        auto& text = m_Objects[i];
        if (!text) continue;
        bool isMeant = static_cast<int>(i) == Idx(type);
        text->Owner().SetActive(isMeant);
        if (isMeant) text->Text = msg;
    }
}
void UIBattleObjectPopupSkill::PlayBoot(const DB::DBSkillEffect& skillEffect, const Text& spAttackName) {
    Play(TYPE::BOOT, spAttackName.IsNone() ? GetSkillName(skillEffect) : spAttackName.Value());
}
void UIBattleObjectPopupSkill::PlayUpDown(bool isUp, const DB::DBSkillEffect& skillEffect) {
    Play(isUp ? TYPE::UP : TYPE::DOWN, GetEffectString(isUp, skillEffect));
}
std::string UIBattleObjectPopupSkill::GetSkillName(const DB::DBSkillEffect& skillEffect) {
    auto skill = GameDataMgr::I()->GetDBSkill(skillEffect.m_RefSkillID);
    return skill ? skill->m_Name : "[SKILL NAME]";
}

namespace {

// The name of a number that skills change; what happens to it follows.
const char* ParamName(Effect effect) {
    switch (effect) {
        case Effect::HpMax: return "HP";
        case Effect::LongRangeAtk: return "遠攻";
        case Effect::ShortRangeAtk: return "近攻";
        case Effect::SpAtk: return "必殺";
        case Effect::Attack: return "攻撃力";
        case Effect::GeldaSpAtk: return "ゲル必";
        case Effect::LongRangeDef: return "遠防";
        case Effect::ShortRangeDef: return "近防";
        case Effect::Defense: return "防御力";
        case Effect::Luck: return "運";
        case Effect::HitRate: return "命中";
        case Effect::EvasionRate: return "回避";
        case Effect::AttackRange: return "射程";
        case Effect::MoveValue: return "移動";
        case Effect::SpPoint: return "SP";
        case Effect::GeldaSpPoint: return "GSP";
        case Effect::SpPointRate: return "SP獲得率";
        case Effect::GeldaSpPointRate: return "GSP獲得率";
        case Effect::ActionCount: return "行動回数";
        case Effect::DamageUp: return "ダメージ";
        default: return nullptr;
    }
}
// The same, however it is shown.
const char* FixedText(Effect effect) {
    switch (effect) {
        case Effect::Guard: return "ガード";
        case Effect::Counter: return "反撃";
        case Effect::HpDrain: return "HP吸収";
        case Effect::Knockback: return "ノックバック";
        case Effect::Capture: return "引き寄せ";
        case Effect::DamageDirect: return "ダメージ";
        case Effect::NotAtkTarget: return "潜伏";
        case Effect::CollectAtkTarget: return "攻撃集中";
        case Effect::MoveThrough: return "透過移動";
        case Effect::Warp: return "空間移動";
        case Effect::ChangeSpAttackRange: return "必殺技射程変化";
        case Effect::MetamorphosisPlayer:
        case Effect::MetamorphosisQuestEnemy: return "変身";
        case Effect::Immortal: return "不死";
        case Effect::SpPointDrain: return "SP吸収";
        case Effect::Surrogate: return "身代わり";
        case Effect::ChangePlayerSide: return "勢力変更";
        case Effect::ChangeWeakAttribute: return "弱点属性変化";
        case Effect::InactiveLeaderSkill: return "リーダースキル無効化";
        case Effect::GRXQTE_Speed: return "スピードバトル！";
        case Effect::GRXQTE_Attack: return "アタックバトル！";
        case Effect::GRXQTE_Command: return "コマンドバトル！";
        case Effect::GRXQTE_FinalRound: return "ファイナルラウンド！";
        case Effect::DisableMove: return "移動不能";
        case Effect::AbsoluteEvasion: return "絶対回避";
        default: return nullptr;
    }
}
std::string With(const std::string& name, const std::string& ending) { return name.empty() ? name : name + ending; }

std::string InactiveText(int param) {
    constexpr std::array Params = {
        "", "攻撃", "必殺", "防御", "回避", "命中", "運", "攻撃・防御・回避・命中・運", "HP・必殺・攻撃・防御・回避・命中・運", "HP"};
    if (param >= 1 && param < static_cast<int>(Params.size()))
        return std::string("継承スキル無効化\n") + Params[static_cast<size_t>(param)];
    Log::Error("Invalid InactiveCommonSkill TargetParam:", param);
    return "継承スキル無効化";
}

}  // namespace

std::string UIBattleObjectPopupSkill::GetEffectString(bool isUp, const DB::DBSkillEffect& data) {
    const std::string way = isUp ? "アップ" : "ダウン";
    int value = data.m_EffectValue;
    if (auto* name = ParamName(data.m_Effect)) return name + way;
    if (auto* text = FixedText(data.m_Effect)) return text;
    auto ailment = [&] { return Global::GetStatusAilmentStr(static_cast<StatusAilment>(value)); };
    auto sealed = [&](const std::string& ending) {  // what can't be done
        if (value == Idx(Skill::SealCategory::RevivalAffect)) return "復活無効" + ending;
        return With(Global::GetSkillSealCategoryStr(static_cast<Skill::SealCategory>(value)), "封印" + ending);
    };
    switch (data.m_Effect) {
        case Effect::None:
        case Effect::Exp:
        case Effect::Money:
        case Effect::SkillEffectInvalidation:
        case Effect::LimitDebuf:
        case Effect::ChangeBGM:
        case Effect::SkipGeldaSpInOutScene:
        case Effect::BootFieldSkill:
        case Effect::NoExplosionAtDeath: return "";
        case Effect::HpRecovery: return isUp ? "HP回復" : "";
        case Effect::HpSteal: return isUp ? "HP強奪" : "";
        case Effect::Revival: return isUp ? "復活" : "";
        case Effect::DamageDown: return isUp ? "ダメージダウン" : "ダメージアップ";
        case Effect::Seal: return isUp ? "" : sealed("");
        case Effect::CureSeal: return sealed("解除");
        case Effect::ResistSeal: return isUp ? sealed("耐性") : "";
        case Effect::StatusAilment: return isUp ? "" : ailment();
        case Effect::ResistStatusAliment: return With(ailment(), "耐性" + way);
        case Effect::CureStatusAilment: return With(ailment(), "解除");
        case Effect::InactiveCommonSkill: return InactiveText(value);
        case Effect::ChangeParamRef: return value == Idx(Skill::ChangeParamRefType::SpAttack) ? "必殺技変化" : "能力変化";
        case Effect::BootOtherEffect: {
            auto next = [](const DB::DBSkillEffect& e) {
                return GameDataMgr::I()->GetDBSkillEffect(static_cast<u64>(s64{e.m_EffectValue}));
            };
            auto other = next(data);
            for (int hops = 0; other && other->m_Effect == Effect::BootOtherEffect; ++hops)
                if (other = next(*other); hops > 10) return "";  // they boot each other
            return other ? GetEffectString(isUp, *other) : "";
        }
        case Effect::BootOtherSkill: {
            auto skill = GameDataMgr::I()->GetDBSkill(static_cast<u64>(s64{value}));
            return skill ? skill->m_Name : "";
        }
        case Effect::Summon: {
            constexpr std::array Names = {"召喚", "分身", "モルヴダミー", "応援怪獣", "スーパーコンボ", "援軍"};
            return Names[value >= 0 && value < static_cast<int>(Names.size()) ? static_cast<size_t>(value) : 0];
        }
        case Effect::SkillEffectCancel:
            return value == Idx(Effect::NotAtkTarget)       ? "潜伏解除"
                   : value == Idx(Effect::CollectAtkTarget) ? "攻撃集中解除"
                                                            : "スキル効果解除";
        default: return way;
    }
}

}  // namespace UIBattle
