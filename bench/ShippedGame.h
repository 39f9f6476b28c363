// The game as it ships.
#pragma once
#include "../tests/ShippedContent.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "masterdata/GameDataMgr.h"

inline void Frame() { engine::World::I().Frame(1 / 60.0f); }

inline void OpenShippedGame() {
    Log::SetEnabled(false);
    engine::Time::FollowRealTime(false);
    OpenShippedContent();
    auto loading = GameDataMgr::I()->InitAsync();
    while (loading.Step()) Frame();
}
// Something to show screens on, opened once for all benchmarks that measure them.
inline const engine::Ref<engine::SceneObject>& ShippedCanvas() {
    static const auto canvas = [] {
        OpenShippedGame();
        auto object = engine::SceneObject::Make("Canvas");
        object->Add<engine::Canvas>();
        return object;
    }();
    return canvas;
}
