// What a frame, a tap and a new window cost the engine itself: a small part of the time that a frame has.
#include <benchmark/benchmark.h>

#include "engine/Canvas.h"
#include "engine/Describe.h"
#include "engine/Graphics.h"
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "engine/World.h"

using engine::Ref;
using engine::SceneObject;

namespace {

class Walker : public engine::Component {
    COMPONENT(Walker, engine::Component)
    void OnFrame() override { ++m_Steps; }
    void OnLateFrame() override { --m_Steps; }
    engine::Routine Walk() {
        for (;; ++m_Rounds) co_await engine::NextFrame();
    }
    int m_Steps = 0, m_Rounds = 0;
};
DESCRIBE(Walker) {}

// Components that all have hooks, and a tenth as many routines.
void Frame(benchmark::State& state) {
    engine::ResetAll();
    auto crowd = SceneObject::Make("crowd");
    for (s64 i = 0; i < state.range(0); ++i) {
        auto walker = SceneObject::Make("walker", crowd)->Add<Walker>();
        if (i % 10 == 0) walker->StartRoutine(walker->Walk());
    }
    for (auto _ : state) engine::World::I().Frame();
    engine::ResetAll();
}
BENCHMARK(Frame)->Arg(2000)->Arg(4000)->Unit(benchmark::kMicrosecond);

// What a player can touch on a screen of so many buttons with ten blockers, most of them beneath.
void Reach(benchmark::State& state) {
    engine::ResetAll();
    auto canvas = SceneObject::Make("canvas");
    canvas->Add<engine::Canvas>();
    std::vector<Ref<SceneObject>> buttons;
    for (s64 i = 0; i < state.range(0); ++i) {
        if (i % (state.range(0) / 10) == 0) SceneObject::Make("blocker", canvas)->Add<engine::TouchArea>()->Everywhere = true;
        auto o = buttons.emplace_back(SceneObject::Make("button", SceneObject::Make("row", canvas)));
        o->Add<engine::Image>();
        o->Add<engine::Button>();
    }
    if (!engine::Canvas::FindTouchPoint(*buttons.back()) || engine::Canvas::FindTouchPoint(*buttons.front()))
        state.SkipWithError("the blockers lie elsewhere");
    for (auto _ : state)
        for (auto& o : buttons) benchmark::DoNotOptimize(engine::Canvas::FindTouchPoint(*o));
    engine::ResetAll();
}
BENCHMARK(Reach)->Arg(100)->Arg(200)->Unit(benchmark::kMicrosecond);

class Window : public engine::Component {
    COMPONENT(Window, engine::Component)
    Ref<engine::Label> m_Title;
    List<Ref<engine::Button>> m_Buttons;
    List<Ref<engine::Image>> m_Icons;
    List<Ref<engine::Label>> m_Texts;
};
DESCRIBE(Window) {
    FIELD(m_Title);
    FIELD(m_Buttons).Count(16);
    FIELD(m_Icons).Count(16);
    FIELD(m_Texts).Count(16);
}

// A window of fifty objects, and its end.
void Instantiate(benchmark::State& state) {
    engine::ResetAll();
    auto window = engine::BuildTemplate("window", {&Window::StaticClass()});
    if (window->GetAllBelow<engine::Component>().size() < 50) state.SkipWithError("too few parts");
    for (auto _ : state) {
        auto copy = engine::Instantiate(window);
        state.PauseTiming();
        copy->DestroyNow();
        engine::World::I().Frame();
        state.ResumeTiming();
    }
    engine::ResetAll();
}
BENCHMARK(Instantiate)->Unit(benchmark::kMicrosecond);

}  // namespace
