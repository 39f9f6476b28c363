// Effects, lights and the scene's camera.
#pragma once
#include "engine/OrderedMap.h"
#include "script/ICommandScriptObjBase.h"
#include "units/NodeSettingList.h"

class PostEffectBase;
namespace engine {
class RenderTexture;
}

namespace CommandScript {

class CommandScriptEffectObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void OnStart() override { m_NodeSettingList.Reset(); }  // as it was loaded, whatever it was attached to
    void PlayEffectPos(const Param::PlayEffectPos& param) override;
    void PlayEffectAttach(const Param::PlayEffectAttach& param) override;
    void PlayEffectAttachEx(const Param::PlayEffectAttachEx& param) override;

private:
    NodeSettingList m_NodeSettingList;
};

// Over the whole picture: a colour, and a glow of one layer.
class CommandScriptPostEffectObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void OnStart() override;
    void OnUpdate() override;
    void SetMaterialColor(const Param::SetMaterialColor& param) override;
    void SetGlowParam(const Param::SetGlowParam& param) override;
    void ChangeGlowParam(const Param::ChangeGlowParam& param) override;

private:
    void StandBehindTheInterface();
    engine::Ref<PostEffectBase> m_PostEffect;
    std::shared_ptr<CommonUpdater::ColorAnim> m_ColorAnim;
    OrderedMap<int, CommonUpdater::LerpFloat> m_ParamAnims;  // by the glow value's number; kept at their ends
    std::shared_ptr<engine::RenderTexture> m_RenderTexture;  // of the layer that glows; made once
};

// Takes the place of the stage's own light.
class CommandScriptDefaultLightObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void SetDefaultLightEnv(const Param::SetDefaultLightEnv& param) override;

private:
    SceneRef m_OriginalLight;
};

class CommandScriptSelectCameraObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void PlayNamedAnim(const Param::PlayNamedAnim& param) override;
};

}  // namespace CommandScript
