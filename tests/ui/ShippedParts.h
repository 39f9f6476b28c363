// A canvas for parts of the screens that ship, without the screens themselves.
#pragma once
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "player/ShippedData.h"

struct ShippedParts : ShippedData {
    static bool Sees(const std::string& text) { return engine::Driver::WaitFor(text); }
    static bool Tap(const char* name) {
        return engine::Driver::WaitUntil([&] { return engine::Driver::Tap(name); });
    }
    engine::Ref<engine::Canvas> canvas = engine::SceneObject::Make("Canvas")->Add<engine::Canvas>();
    engine::Ref<engine::SceneObject> parent = &canvas->Owner();
};
