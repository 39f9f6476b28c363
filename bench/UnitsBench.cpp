// What the rules of a battle ask for most: ways across a stage, and what a unit's stats are.
#include <benchmark/benchmark.h>

#include "../tests/units/TestUnits.h"
#include "engine/World.h"
#include "units/GridMap.h"

// Past walls and units.
static void RouteAcrossALargeStage(benchmark::State& state) {
    GridMap::Cells grid(20, 20);
    for (int i = 0; i < 400; ++i) grid.SetAttribute(grid.GetPoint(i), GridMap::Attribute::MOVE_RANGE);
    for (int i = 0; i < 18; ++i) {
        grid.AddAttribute({1 + i, 3 + (i * 7) % 14}, GridMap::Attribute::NOT_ENTER);
        grid.AddAttribute({10, 1 + i}, GridMap::Attribute::NOT_ENTER);
    }
    if (grid.GetRoute({0, 0}, {19, 19}).empty()) state.SkipWithError("there is no way");
    for (auto _ : state) benchmark::DoNotOptimize(grid.GetRoute({0, 0}, {19, 19}));
}
BENCHMARK(RouteAcrossALargeStage)->Unit(benchmark::kMicrosecond);

static void StatsWithThirtyEffects(benchmark::State& state) {
    engine::ResetAll();
    TestUnits units;
    units.Load();
    auto unit = TestUnits::Unit();
    std::vector<DB::DBSkillEffect> effects(30);
    for (auto& effect : effects) {
        effect = {.m_Timing = Skill::Timing::TurnStart,
                  .m_Effect = Skill::Effect::ShortRangeAtk,
                  .m_EffectTime = Skill::EffectTime::Always,
                  .m_TriggerRate = 100,
                  .m_EffectValueTypeValue = 1};
        unit->Stat().AddSkill(&effect, {}, false);
    }
    if (unit->Stat().SkillActiveList.size() != effects.size()) state.SkipWithError("the effects don't last");
    for (auto _ : state) unit->Stat().SkillUpdate();
    engine::ResetAll();
}
BENCHMARK(StatsWithThirtyEffects)->Unit(benchmark::kMicrosecond);
