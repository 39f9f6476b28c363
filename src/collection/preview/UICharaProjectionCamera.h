// Draws what lies on its own layer into a texture of the UI.
#pragma once
#include "engine/Describe.h"
#include "engine/Scene3D.h"

namespace UICommon {

class UICharaProjectionCamera : public engine::Component {
    COMPONENT(UICharaProjectionCamera, engine::Component)
    static constexpr const char* DefaultLayerName = "RenderTargetUI04";
    void SetRenderTexture(const std::shared_ptr<engine::RenderTexture>& renderTexture);
    void SetCameraFieldOfView(float value);
    void SetCameraPos(const engine::Vector3& pos);  // inside the template
    void OnCreate() override;
    engine::Ref<engine::Camera> m_Camera;
};

}  // namespace UICommon
