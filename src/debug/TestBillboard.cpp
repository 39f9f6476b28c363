// Pops up to a size of its own and keeps facing the camera.
#include <cmath>
#include <numbers>

#include "engine/Clock.h"
#include "engine/Random.h"
#include "engine/Scene3D.h"

class TestBillboard : public engine::Component {
    COMPONENT(TestBillboard, engine::Component)
    void OnCreate() override {
        m_Speed = engine::Random::Range(0.5f, 1.5f);
        m_Scale = engine::Random::Range(1.7f, 2.0f);
    }
    void OnFrame() override {
        constexpr float seconds = 0.4f, smallest = 0.3f;
        m_Time = std::min(m_Time + m_Speed * engine::Time::DeltaTime(), seconds);
        float size = std::sin(m_Time / seconds * std::numbers::pi_v<float> / 2) * m_Scale + smallest;
        Place().SetLocalScale({size, size, size});
        auto camera = engine::Camera::Main();
        if (!camera) return;
        auto at = camera->Place().Position();
        if (!EnableVerticalRotation) at.y = Place().Position().y;
        Place().LookAt(at);
    }
    bool EnableVerticalRotation = true;  // else it turns about the vertical axis alone

private:
    float m_Time = 0, m_Speed = 1, m_Scale = 1;
};
DESCRIBE(TestBillboard) { FIELD(EnableVerticalRotation); }
