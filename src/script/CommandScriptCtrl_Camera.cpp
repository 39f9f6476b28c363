// The cameras of a script, and the canvas that its windows stand on. They stand beside the script, not below it, and are seen
// only while it plays.
#include "core/PostEffects.h"
#include "engine/Animator.h"
#include "engine/Canvas.h"
#include "engine/Resources.h"
#include "engine/Template.h"
#include "script/CommandScriptCtrl.h"
#include "script/MayaCameraConverter.h"
#include "script/ShakeParam.h"

using engine::Ref;

namespace CommandScript {

void CommandScriptCtrl::BuildRig() {
    auto rig = engine::Resources::Load<engine::ObjectTemplate>("Prefab/pfb_cam_CMN_CutScene");
    if (!rig) return;
    m_CameraBase = engine::Instantiate(rig->Root);
    m_CameraBase->SetActive(false);
    m_SceneCamera = m_CameraBase->FindChild("SceneCamera");
    m_OrthoCamera = m_CameraBase->FindChild("OrthoCamera");
    auto canvas = m_CameraBase->GetBelow<engine::Canvas>(true);
    m_Canvas = canvas ? &canvas->Owner() : nullptr;
    if (auto animator = m_SceneCamera ? m_SceneCamera->Get<engine::Animator>() : nullptr)
        animator->Controller = m_Is1P || !m_CameraAnim2P ? m_CameraAnim1P : m_CameraAnim2P;
}

void CommandScriptCtrl::PointCameras() {
    for (auto& object : {m_SceneCamera, m_OrthoCamera})
        if (auto camera = object ? object->GetBelow<engine::Camera>(true) : nullptr) camera->TargetTexture = m_RenderTarget;
}
void CommandScriptCtrl::EnableSceneCamera(bool isEnable) {
    for (auto& camera : {m_SceneCamera, m_OrthoCamera})
        if (camera) camera->SetActive(isEnable);
}

// ---- Shaking ---------------------------------------------------------------------------------------

void CommandScriptCtrl::ShakeCamera(const std::string& name, bool isInfinite) {
    m_CameraShakeParam = m_SceneCamera ? m_SceneCamera->Get<Misc::ShakeParam>() : nullptr;
    if (m_CameraShakeParam) m_CameraShakeParam->StartShake(name, isInfinite);
}
void CommandScriptCtrl::ShakeCameraUnique(const std::string& name, bool isInfinite) {
    m_CameraShakeParam = Get<Misc::ShakeParam>();
    if (m_CameraShakeParam) m_CameraShakeParam->StartShake(name, isInfinite);
}
void CommandScriptCtrl::StopShakeCamera() {
    if (m_CameraShakeParam) m_CameraShakeParam->StopShake();
}
void CommandScriptCtrl::ForwardShake() {
    if (!m_CameraShakeParam) return;
    for (auto& camera : {m_SceneCamera, m_SceneCameraClone})
        if (auto converter = camera ? camera->Get<Misc::MayaCameraConverter>() : nullptr)
            converter->SetShakePos(m_CameraShakeParam->GetCurrentShake());
}

// ---- The glow of one layer -------------------------------------------------------------------------

void CommandScriptCtrl::CreateCloneSceneCamera(const std::shared_ptr<engine::RenderTexture>& rt, const std::string& layerName,
                                               const std::shared_ptr<engine::Material>& material) {
    auto glow = m_SceneCamera ? m_SceneCamera->GetBelow<PartialGlow>(true) : nullptr;
    if (!glow || m_SceneCameraClone) return;
    m_SceneCameraClone = engine::Instantiate(m_SceneCamera, m_SceneCamera->Parent());
    m_SceneCameraClone->Place().CopyFrom(m_SceneCamera->Place());
    if (auto own = m_SceneCameraClone->GetBelow<PartialGlow>(true)) own->SetEnabled(false);
    auto camera = m_SceneCameraClone->GetBelow<engine::Camera>(true);
    if (!camera) return;
    camera->IsMain = false;
    camera->CullingMask = 1 << std::max(0, engine::LayerIndex(layerName));
    camera->BackgroundColor = {0, 0, 0, 0};
    camera->TargetTexture = rt;
    glow->Init(camera, rt, material);
    glow->SetEnabled(true);
    m_PartialGlow = glow;
}

}  // namespace CommandScript
