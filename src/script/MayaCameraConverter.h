// On a camera that an exported animation moves: the animated z scale is its field of view, and a shake is added to where it stands.
// The animation sets the place anew in every frame.
#pragma once
#include "engine/Scene3D.h"

namespace Misc {

class MayaCameraConverter : public engine::Component {
    COMPONENT(MayaCameraConverter, engine::Component)
    void SetShakePos(const engine::Vector3& offs) { m_ShakePos = offs; }
    void OnLateFrame() override;

private:
    engine::Vector3 m_ShakePos;
};

}  // namespace Misc
