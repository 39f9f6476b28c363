// A kaiju's model inside the UI, and the camera that draws it.
#pragma once
#include "engine/Describe.h"
#include "engine/Scene3D.h"

namespace DB {
struct DBCharaParam;
}
class PrefabLoader;

namespace UICommon {

class UIKaijuProjection : public engine::Component {
    COMPONENT(UIKaijuProjection, engine::Component)
    void Init(Row<DB::DBCharaParam> charaParam);  // in place of the model before
    void Delete();
    void SetPosition(float x, float y, float z);
    void SetRotation(float x, float y, float z);  // degrees
    void OnDestroy() override { Delete(); }

private:
    engine::Routine LoadModel(std::string path);
    void Place();
    engine::RoutineHandle m_Load;
    engine::Ref<engine::SceneObject> m_Model;
    engine::Vector3 m_Position, m_Rotation;
};

// Draws what lies on its own layer into a texture of the UI.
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
