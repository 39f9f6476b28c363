#include "labo/rules/Evolution.h"

#include <algorithm>

#include "core/GameUtil.h"
#include "masterdata/ByStar.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBItem.h"
#include "player/UserParam.h"

using User::UserParam;

namespace Labo {
namespace {

Row<DB::DBItem> ItemOf(ItemType kind, CompatibilityType type) {
    Row<DB::DBItem> found;
    for (auto& item : GameDataMgr::I()->GetDBItemList(kind))
        if (kind == ItemType::UniversalDna || item->m_CompatibilityType == type) found = item;
    return found;
}

u64 CalcNeedDnaNum(const CharaData& kaiju) {
    if (kaiju.Rarity() >= Rarity::Star_6) return Log::Error("★7以上はまだない"), 0;
    auto kind = kaiju.CurrentParam()->m_SpAttackKind;
    if (kind == SpAttackKind::Default) return ByStar(ConstCategory::EvolutionDna_Start1_Start2, kaiju.Rarity());
    if (kind != SpAttackKind::GeldaSp) return Log::Error("想定していない必殺技種別:", kind), 0;
    bool isTarnweld = kaiju.CurrentParam()->m_Id == GameDataMgr::I()->GetDBConstVlaue(ConstCategory::EvolutionTarnweld_CharaId);
    return ByStar(isTarnweld ? ConstCategory::EvolutionTarnweldDna_Start1_Start2 : ConstCategory::EvolutionGeldaSpDna_Start1_Start2,
                  kaiju.Rarity());
}

// Its own DNA first. False: there is too little, and `use` is what there is.
bool Pay(const CharaData& kaiju, u64 need, const DnaHeld& held, First first, DnaHeld& use) {
    use.own = std::min(need, held.own);
    u64 rest = need - use.own;
    if (rest == 0) return true;
    if (kaiju.CurrentParam()->m_SpAttackKind != SpAttackKind::Default || kaiju.BaseParam()->m_IsEvolutionLimit) return false;
    auto pay = [&](u64 have, u64& used) {
        used = std::min(rest, have);
        rest -= used;
    };
    if (first == First::Universal) pay(held.universal, use.universal);
    pay(held.compatibility, use.compatibility);
    if (first == First::Compatibility) pay(held.universal, use.universal);
    return rest == 0;
}

}  // namespace

DnaHeld HeldFor(const CharaData& kaiju, const Owner& owner) {
    auto count = [&](Row<DB::DBItem> item) { return item ? owner.Held(RewardType::Item, item->m_Id) : 0; };
    auto type = kaiju.CurrentParam()->m_CompatibilityType;
    return {owner.Held(RewardType::Dna, kaiju.CurrentParam()->m_Id), count(ItemOf(ItemType::AttributeDna, type)),
            count(ItemOf(ItemType::UniversalDna, type))};
}

EvolutionPlan PlanEvolution(const Shared<CharaData>& kaiju, const DnaHeld& held, First first) {
    EvolutionPlan plan;
    auto& param = kaiju->CurrentParam();
    bool isHero = param->m_SpAttackKind == SpAttackKind::GeldaSp, isKnown = isHero || param->m_SpAttackKind == SpAttackKind::Default;
    plan.needLevel = GameUtil::I()->GetLevelMax(kaiju->Rarity(), param->m_SpAttackKind);
    plan.level = isHero ? kaiju->SpAttackLevel() : kaiju->Level();
    plan.isLevelEnough = isKnown && plan.level >= plan.needLevel;
    plan.needDna = CalcNeedDnaNum(*kaiju);

    auto stars = static_cast<Rarity>(Idx(kaiju->Rarity()) + 1);
    auto skills = CharaData::SkillList::Empty();
    for (auto& skill : kaiju->AllSkillList()) skills.push_back(skill);
    // As it will be: nobody evolves below the level that he needs.
    plan.after = Shared<CharaData>::Make(param->m_Id, stars, isHero ? 1 : plan.needLevel, isHero ? plan.needLevel : kaiju->SpAttackLevel(),
                                         skills, Shared<CharaParameterBoard>());

    plan.compatibility = ItemOf(ItemType::AttributeDna, param->m_CompatibilityType);
    plan.universal = ItemOf(ItemType::UniversalDna, param->m_CompatibilityType);
    if (!plan.compatibility || !plan.universal) Log::Error("相性DNAもしくは万能DNAが無い。");
    else plan.isDnaEnough = isKnown && plan.needDna > 0 && Pay(*kaiju, plan.needDna, held, first, plan.use);

    if (plan.use.own > 0) plan.Add(RewardType::Dna, param->m_Id, plan.use.own);
    if (plan.use.compatibility > 0) plan.Add(RewardType::Item, plan.compatibility->m_Id, plan.use.compatibility);
    if (plan.use.universal > 0) plan.Add(RewardType::Item, plan.universal->m_Id, plan.use.universal);
    plan.isAllowed = plan.isLevelEnough && plan.isDnaEnough;
    return plan;
}

std::string EvolutionQuestion(const EvolutionPlan& plan) {
    std::string text = "進化素材として下記のアイテムが含まれています。\n";
    if (plan.use.compatibility > 0) text += "『相性別DNA』\n";
    if (plan.use.universal > 0) text += "『万能DNA』\n";
    return text + "\n進化を実行しますか？";
}

}  // namespace Labo
