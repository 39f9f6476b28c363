// Battles of five against five, with skills, that fight themselves: how fast, and whether they all end.
#include <benchmark/benchmark.h>

#include "engine/Engine.h"  // the sources are compiled with it

#include "../tests/TestKeys.h"
#include "../tests/battle/SelfPlay.h"
#include "ShippedGame.h"
#include "core/Singleton.h"
#include "net/GameNetworkMgr.h"
#include "system/SystemScreen.h"

namespace {

constexpr float Step = 4 / 3.0f;  // the longest that gives the same battle as 60 frames a second

struct Game {
    Game() {
        engine::ResetAll();
        engine::ResetSingletons();
        Log::SetSink([this](Log::Level level, std::string_view, bool) { errors += level == Log::Level::Error; });
        OpenShippedGame();
        GameNetworkMgr::I()->CrntAccessPoint(AccessPoint::Offline);
        SystemScreen::I();
        errors = 0;
    }
    ~Game() {
        Log::SetSink({});
        engine::ResetAll();
    }
    int errors = 0;
    TestKeys keys;
};

// The fight alone: the battles' loading and their results don't count.
void AutoBattle(benchmark::State& state) {
    Game game;
    int attacks = 0;
    u64 seed = 0;
    for (auto _ : state) {
        state.PauseTiming();
        SelfPlay battle(++seed);
        if (!battle.IsStarted()) return state.SkipWithError("a battle has not begun");
        state.ResumeTiming();
        while (battle.Step(Step)) {}
        attacks += battle.Attacks();
    }
    state.counters["attacks"] = benchmark::Counter(attacks, benchmark::Counter::kIsRate);
}
BENCHMARK(AutoBattle)->Iterations(50)->Unit(benchmark::kMillisecond)->UseRealTime();

// Random teams and skills. Each battle has a winner, or its turns have run out.
void RandomBattles(benchmark::State& state) {
    Game game;
    int ended = 0;
    u64 seed = 1000;
    for (auto _ : state) {
        SelfPlay battle(++seed);
        for (int i = 0; battle.IsStarted() && i < 20000; ++i)
            if (!battle.Step(Step)) {
                ++ended;
                break;
            }
    }
    state.counters["ended"] = ended;
    state.counters["errors"] = game.errors;
}
BENCHMARK(RandomBattles)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
