// A camera of its own whose picture stands on the script's canvas: the navigator beside her words.
#pragma once
#include "script/ICommandScriptObjBase.h"

namespace engine {
class Camera;
class RawImage;
}  // namespace engine

namespace CommandScript {

// Placed and turned is the picture, not the camera.
class CommandScriptRenderTargetObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void SetVisible(const Param::SetVisible& param) override;
    void SetPos(const Param::SetPos& param) override;
    void SetRot(const Param::SetRot& param) override;
    void SetScale(const Param::SetScale& param) override;
    void SetLightDir(const Param::SetLightDir& param) override;
    void DefaultNaviModelSetting(const Param::DefaultNaviModelSetting& param) override;
    const engine::Ref<engine::Camera>& Camera() const { return m_Camera; }
    const engine::Ref<engine::RawImage>& GetRawImage() const { return m_Image; }
    SceneRef GetImageObject() const;

private:
    engine::Ref<engine::Camera> m_Camera;
    engine::Ref<engine::RawImage> m_Image;
};

}  // namespace CommandScript
