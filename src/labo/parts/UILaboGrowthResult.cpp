#include "labo/parts/UILaboGrowthResult.h"

#include "core/GameUtil.h"
#include "masterdata/DBCharaParam.h"

namespace OutGame {

DESCRIBE(UILaboGrowthResult) { FIELD(ref_ObjList).Entries<GrowthValue>().Each<UICommon::UITextCtrl>(); }

UILaboGrowthResult::Values UILaboGrowthResult::ValuesOf(const CharaData& kaiju) {
    auto kind = kaiju.CurrentParam()->m_SpAttackKind;
    auto& spec = kaiju.Spec();
    int levelMax = GameUtil::I()->GetLevelMax(kaiju.Rarity(), kind);
    if (kind == SpAttackKind::GeldaSp) return {kaiju.SpAttackLevel(), levelMax, {}, {}, spec.AttackSp, {}, {}, {}, spec.HitRate, {}, {}};
    int attack = kaiju.CurrentParam()->m_AttackType == AttackType::Short ? spec.AttackShort : spec.AttackLong;
    return {kaiju.Level(),    levelMax,  spec.HP,      attack,         spec.AttackSp,  spec.DefenseShort,
            spec.DefenseLong, spec.Luck, spec.HitRate, spec.AvoidRate, spec.TotalPower};
}

void UILaboGrowthResult::ShowValues(const Values& now, const Values& before) {
    for (size_t i = 0; i < now.size(); ++i) {
        s64 won = now[i] && before[i] ? *now[i] - *before[i] : 0;
        std::string text = now[i] ? std::to_string(*now[i]) : "-";
        SetText(static_cast<GrowthValue>(i), won ? text + " (" + SignedFormat(won) + ")" : text);
    }
}

}  // namespace OutGame
