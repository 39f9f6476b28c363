// Shows for a second where the screen was touched.
#pragma once
#include <vector>

#include "engine/SceneObject.h"

namespace UICommon {

class UITouchEffect : public engine::Component {
    COMPONENT(UITouchEffect, engine::Component)
    void OnFrame() override;
    engine::Ref<engine::SceneObject> m_TouchEffectRes;

private:
    struct TouchEffect {
        engine::Ref<engine::SceneObject> m_Obj;
        float m_Seconds = 1;  // that it stays
    };
    std::vector<TouchEffect> m_TouchEffects;
    bool m_IsTouched = false;  // in the frame before
};

}  // namespace UICommon
