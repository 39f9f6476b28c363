// A widget alone on a canvas, from the default template of its class.
#pragma once
#include "engine/Canvas.h"
#include "engine/Template.h"

template <class T>
engine::Ref<T> MakeWidget() {
    auto canvas = engine::SceneObject::Find("Canvas");
    if (!canvas) {
        canvas = engine::SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
    }
    return engine::Instantiate(engine::BuildTemplate("widget", {&T::StaticClass()}), canvas)->template Get<T>();
}
