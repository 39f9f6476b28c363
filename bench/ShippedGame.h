// The game as it ships, with a canvas to show something on: opened once for all benchmarks that measure screens.
#pragma once
#include <filesystem>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "masterdata/GameDataMgr.h"

inline void Frame() { engine::World::I().Frame(1 / 60.0f); }

inline const engine::Ref<engine::SceneObject>& ShippedCanvas() {
    static const auto canvas = [] {
        Log::SetEnabled(false);
        engine::Time::FollowRealTime(false);
        auto home = std::filesystem::path(__FILE__).parent_path().parent_path();
        engine::Resources::Open((home / "content").string());
        engine::Resources::All().AddFolder((home / "archives").string());
        auto loading = GameDataMgr::I()->InitAsync();
        while (loading.Step()) Frame();
        auto object = engine::SceneObject::Make("Canvas");
        object->Add<engine::Canvas>();
        return object;
    }();
    return canvas;
}
