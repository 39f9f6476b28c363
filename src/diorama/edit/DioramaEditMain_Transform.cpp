#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "diorama/edit/DioramaEditMain.h"
#include "units/ModelBaseSetup.h"

using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;
using enum DioramaEditButton;

namespace {

struct Turn {
    DioramaEditButton m_Button;
    Vector3 m_Axis;
    float m_Degrees;
};
constexpr Turn Turns[] = {{ROT_X_LEFT, {1, 0, 0}, -1},  {ROT_X_RIGHT, {1, 0, 0}, 1}, {ROT_Y_LEFT, {0, 1, 0}, 1},
                          {ROT_Y_RIGHT, {0, 1, 0}, -1}, {ROT_Z_LEFT, {0, 0, 1}, -1}, {ROT_Z_RIGHT, {0, 0, 1}, 1}};
constexpr float ScaleMin = 0.3f, ScaleMax = 3.6f, ScaleStep = 0.01f;

void TurnBy(engine::Transform& place, float degrees, const Vector3& axis) {
    place.SetLocalRotation(place.LocalRotation() * Quaternion::AngleAxis(degrees, axis));
}

// Takes the turn about one axis back. What lies on its back gets up first, else the angles would not tell.
void Level(engine::Transform& place, DioramaEditButton button) {
    if (button == ROT_X_CENTER && place.Up().y < 0) TurnBy(place, -180, {1, 0, 0});
    auto angles = place.LocalEulerAngles();
    (button == ROT_X_CENTER ? angles.x : button == ROT_Y_CENTER ? angles.y : angles.z) = 0;
    place.SetLocalEulerAngles(angles);
}

float Scaled(const SceneObject& obj, DioramaEditButton button) {
    float scale = obj.Place().LocalScale().x;
    if (button == SCALE_LEFT) return std::max(scale - ScaleStep, ScaleMin);
    if (button == SCALE_RIGHT) return std::min(scale + ScaleStep, ScaleMax);
    auto setup = obj.Get<ModelSetup::ModelBaseSetup>();
    return setup ? setup->FieldScale() : 1;
}

}  // namespace

bool DioramaEditMain::Transform(DioramaEditButton button) {
    auto part = Selected();
    if (button < ROT_X_LEFT || button > SCALE_RIGHT || !part || !part->m_Obj) return false;
    auto& place = part->m_Obj->Place();
    bool isTurnBack = button == ROT_X_CENTER || button == ROT_Y_CENTER || button == ROT_Z_CENTER;
    if (isTurnBack) {
        Level(place, button);
    } else if (button >= SCALE_LEFT) {
        float scale = Scaled(*part->m_Obj, button);
        place.SetLocalScale({scale, scale, scale});
        AdjustGizmoScale();
    } else {
        auto turn = std::ranges::find(Turns, button, &Turn::m_Button);
        TurnBy(place, turn->m_Degrees, turn->m_Axis);
    }
    if (isTurnBack || button == SCALE_CENTER) PlaySE(SYSTEM_SE::CANCEL);
    else PlayRepeatPressSE();
    return true;
}

void DioramaEditMain::PlayRepeatPressSE() {
    if (!std::exchange(m_IsRepeatPush, true)) Sound::SoundMgr::I()->PlaySE("diorama_press");
}
