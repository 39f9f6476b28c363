#include "labo/rules/Dna.h"

#include "masterdata/ByStar.h"
#include "masterdata/DBCharaParam.h"

namespace Labo {

u64 GetDnaNum(Rarity stars) { return ByStar(ConstCategory::DnaExtractionNum_Star1, stars); }
u64 GetCharaMoney(Rarity stars, int level) {
    return ByStar(ConstCategory::CharaBuyBasePrice_Star1, stars) +
           ByStar(ConstCategory::CharaBuyLevelPrice_Star1, stars) * static_cast<u64>(level - 1);
}
u64 GetShellNum(const CharaData& kaiju) {
    return kaiju.IsSkillInheritChara() ? ByStar(ConstCategory::SkillEggBuyShellNum_Star1, kaiju.Rarity()) : 0;
}

u64 RestoreNeed(const CharaData& kaiju) {
    bool isHero = kaiju.CurrentParam()->m_SpAttackKind == SpAttackKind::GeldaSp;
    auto most = isHero ? Rarity::Star_1 : Rarity::Star_3;
    if (kaiju.Rarity() < Rarity::Star_1 || kaiju.Rarity() > most) return 0;
    return ByStar(isHero ? ConstCategory::DnaGeldaSpRestore_Star1 : ConstCategory::DnaRestoreCost_Star1, kaiju.Rarity());
}

}  // namespace Labo
