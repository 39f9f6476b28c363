#include "battle/rules/Advice.h"

#include "battle/BattleField.h"
#include "masterdata/DBCharaParam.h"
#include "units/BattleRoster.h"

namespace {

struct Half {
    int units = 0, levels = 0;
    std::map<CompatibilityType, int> types;
};
constexpr struct {
    CompatibilityType type, stronger;
    const char *name, *strongerName;
} Types[] = {{CompatibilityType::Technique, CompatibilityType::Power, "テクニック", "パワー"},
             {CompatibilityType::Speed, CompatibilityType::Technique, "スピード", "テクニック"},
             {CompatibilityType::Power, CompatibilityType::Speed, "パワー", "スピード"}};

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
    for (auto& t : Types)
        if (enemy.types[t.type] * 2 > enemy.units && own.types[t.stronger] == 0)
            return Str("次は、", t.name, "タイプに強い\n", t.strongerName, "タイプの怪獣を選びましょう。");
    if (own.levels * enemy.units < enemy.levels * own.units)
        return "次は、ラボで怪獣を育てましょう。\nカプセルは「経験の洞窟」にあります。";
    return "次は、怪獣の並びか\nリーダーを変えてみましょう。";
}
