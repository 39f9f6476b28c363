#include "collection/preview/ModelTurner.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/Device.h"

using engine::Input;
using engine::Quaternion;
using engine::TouchPhase;

namespace UICommon {

static Quaternion AboutVertical(float degrees) { return Quaternion::AngleAxis(degrees, {0, 1, 0}); }

DESCRIBE(ModelTurner) {}

void ModelTurner::FitTo(const engine::SceneObject& picture) {
    m_Size = picture.Place().Size();
    auto screen = engine::Device::ScreenSize();
    auto at = Place().LocalPosition();
    m_Area = {std::floor(screen.x / 2) + at.x - m_Size.x / 2, std::floor(screen.y / 2) + at.y - m_Size.y / 2, m_Size.x, m_Size.y};
}

void ModelTurner::Turn(engine::SceneObject& model, Drag drag) {
    constexpr float Speed = 50;     // degrees a second, by itself
    constexpr float FullDrag = 90;  // degrees, across the whole picture
    auto& place = model.Place();
    if (!m_IsDrag && m_IsAutoRotation) place.SetRotation(AboutVertical(engine::Time::DeltaTime() * Speed) * place.Rotation());
    auto& touches = Input::Touches();
    if (touches.empty()) m_IsDrag = false;
    if (drag == Drag::None || touches.size() != 1 || !IsDragged(touches[0], model)) return;
    auto way = touches[0].Position - m_From;
    float sideways = -FullDrag * way.x / m_Size.x;
    Quaternion tilt;
    if (drag == Drag::Free) tilt = Quaternion::Euler(FullDrag * way.y / m_Size.y, sideways, 0);
    place.SetRotation(AboutVertical(sideways) * tilt * m_FromRotation);
}

bool ModelTurner::IsDragged(const engine::Touch& touch, engine::SceneObject& model) {
    if (Input::IsOverCanvas(touch.FingerId) && Input::Selected()) return false;  // a button is pressed
    if (touch.Phase != TouchPhase::Began) {
        m_IsDrag = m_IsDrag && (touch.Phase == TouchPhase::Moved || touch.Phase == TouchPhase::Stationary);
        return m_IsDrag;
    }
    m_IsDrag = m_Area.Contains(touch.Position);
    if (!m_IsDrag) return false;
    m_IsAutoRotation = false;
    m_From = touch.Position;
    m_FromRotation = model.Place().Rotation();
    return true;
}

}  // namespace UICommon
