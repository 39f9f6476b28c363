#include "battle/rules/Advice.h"

#include "battle/BattleField.h"
#include "battle/rules/Attack.h"
#include "core/CompatibilityName.h"
#include "masterdata/DBCharaParam.h"
#include "units/BattleRoster.h"

namespace {

struct Half {
    int units = 0, levels = 0;
    std::map<CompatibilityType, int> types;
};
constexpr CompatibilityType Types[] = {CompatibilityType::Technique, CompatibilityType::Speed, CompatibilityType::Power};

// The type that beats this one.
CompatibilityType StrongerThan(CompatibilityType type) {
    return *std::ranges::find_if(Types, [=](auto other) { return CalcCompatibilityDamageRate(other, type) > 1; });
}

}  // namespace

// It stands for three seconds, so it is short.
std::string AdviceAfterDefeat(const BattleField& f) {
    Half own, enemy;
    for (auto& kj : f.m_KaijuList) {
        auto& half = kj->GetPlayerSideForUI() == PlayerSide::Player ? own : enemy;
        ++half.units;
        half.levels += kj->CharaData()->Level();
        ++half.types[kj->Stat().Param->m_CompatibilityType];
    }
    if (own.units < BattleRoster::TeamSize) return "次は、チームの空き枠をうめ、\nサポートも選びましょう。";
    for (auto type : Types)
        if (auto stronger = StrongerThan(type); enemy.types[type] * 2 > enemy.units && own.types[stronger] == 0)
            return Str("次は、", CompatibilityName(type), "タイプに強い\n", CompatibilityName(stronger), "タイプの怪獣を選びましょう。");
    if (own.levels * enemy.units < enemy.levels * own.units)
        return "次は、ラボで怪獣を育てましょう。\nカプセルは「経験の洞窟」にあります。";
    return "次は、怪獣の並びか\nリーダーを変えてみましょう。";
}
