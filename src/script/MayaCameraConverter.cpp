#include "script/MayaCameraConverter.h"

namespace Misc {

DESCRIBE(MayaCameraConverter) {}

void MayaCameraConverter::OnLateFrame() {
    auto camera = Owner().GetBelow<engine::Camera>();
    if (!camera) return;
    auto& place = Place();
    if (place.LocalScale().z > 1) camera->FieldOfView = place.LocalScale().z;
    place.SetPosition(place.Position() + place.Right() * m_ShakePos.x + place.Up() * m_ShakePos.y + place.Forward() * m_ShakePos.z);
}

}  // namespace Misc
