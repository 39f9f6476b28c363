// Turns a model that the UI shows: with a finger on its picture, and slowly by itself until then.
#pragma once
#include "engine/Input.h"

namespace UICommon {

class ModelTurner : public engine::Component {
    COMPONENT(ModelTurner, engine::Component)

protected:
    enum class Drag { None, Sideways, Free };
    void FitTo(const engine::SceneObject& picture);    // touches count inside its area
    void Turn(engine::SceneObject& model, Drag drag);  // once a frame

    engine::Vector2 m_Size;  // of the picture
    bool m_IsAutoRotation = false;

private:
    bool IsDragged(const engine::Touch& touch, engine::SceneObject& model);
    engine::Rect m_Area;
    engine::Vector2 m_From;  // where the finger went down, and how the model was turned then
    engine::Quaternion m_FromRotation;
    bool m_IsDrag = false;
};

}  // namespace UICommon
