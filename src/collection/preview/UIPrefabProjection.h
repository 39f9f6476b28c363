// Any object inside the UI, turned with one finger and scaled with two.
#pragma once
#include "assets/SimpleComponent.h"
#include "collection/preview/ModelTurner.h"
#include "collection/preview/UICharaProjectionCamera.h"
#include "engine/Graphics.h"

namespace UICommon {

class UIPrefabProjection : public ModelTurner {
    COMPONENT(UIPrefabProjection, ModelTurner)
    engine::Routine Init();  // before all else: loads the camera, and leaves it off
    void ResizeRenderTexture();
    void SetViewObj(const engine::Ref<engine::SceneObject>& obj);  // on the camera's layer; stays its owner's
    void ResetViewObj() { SetViewObj(nullptr); }
    void SetCameraActive(bool isActive) { m_Camera->SetActive(isActive); }
    void SetCameraPos(const engine::Vector3& pos);
    void SetCameraPosInChild(const engine::Vector3& pos);  // inside the camera's template
    void SetCameraFieldOfView(float value);
    void OnAutoRotation() { m_IsAutoRotation = true; }
    virtual void SetStencil(int index);

    void OnFrame() override;
    void OnDestroy() override;
    engine::Ref<engine::RawImage> m_ViewImage;

private:
    void Pinch();
    std::shared_ptr<SimpleComponent<UICharaProjectionCamera>> m_Camera = SimpleComponent<UICharaProjectionCamera>::Make();
    engine::Ref<engine::SceneObject> m_ViewObj;
    engine::Vector3 m_ViewScale;  // its own
    float m_PinchScale = 1, m_PinchDistance = 0;
};

}  // namespace UICommon
