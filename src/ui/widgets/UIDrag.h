// A part that follows the finger.
#pragma once
#include "engine/Graphics.h"
#include "engine/Widgets.h"

namespace UICommon {

class UIDrag : public engine::Component, public engine::DragHandler {
    COMPONENT(UIDrag, engine::Component)
    void OnDrag(const engine::PointerEvent& e) override;
};

}  // namespace UICommon
