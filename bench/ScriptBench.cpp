// What ten minutes of a story cost: a script is stepped in every frame of a scene that has much else to do.
#include <benchmark/benchmark.h>

#include "engine/World.h"
#include "script/CommandScriptCtrl.h"

static void TenMinutesOfScript(benchmark::State& state) {
    std::string text = "object screen: SYSTEM\nend 18000\nfunction Main\n";
    for (int frame = 0; frame < 18000; frame += 30) text += Str("    ", frame, " screen SetRot 0 ", frame % 360, " 0\n");
    for (auto _ : state) {
        state.PauseTiming();
        engine::ResetAll();
        auto script = engine::SceneObject::Make("script")->Add<CommandScript::CommandScriptCtrl>();
        script->m_ScriptFile = std::make_shared<engine::BinaryAsset>();
        script->m_ScriptFile->Bytes = text;
        script->PreloadStart();
        while (!script->IsReady()) engine::World::I().Frame();
        state.ResumeTiming();
        script->Play("Main", true);
        while (!script->IsEnd()) engine::World::I().Frame(1 / 30.0f);
    }
    engine::ResetAll();
}
BENCHMARK(TenMinutesOfScript)->Unit(benchmark::kMillisecond);
