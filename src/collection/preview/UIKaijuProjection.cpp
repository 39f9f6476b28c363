#include "collection/preview/UIKaijuProjection.h"

#include "assets/PrefabLoader.h"
#include "core/RenderHelpers.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"

namespace UICommon {

DESCRIBE(UIKaijuProjection) {}
DESCRIBE(UICharaProjectionCamera) { FIELD(m_Camera); }

void UICharaProjectionCamera::OnCreate() { RenderTarget::SetLayer(&Owner(), DefaultLayerName); }
void UICharaProjectionCamera::SetRenderTexture(const std::shared_ptr<engine::RenderTexture>& renderTexture) {
    if (m_Camera) m_Camera->TargetTexture = renderTexture;
}
void UICharaProjectionCamera::SetCameraFieldOfView(float value) {
    if (m_Camera) m_Camera->FieldOfView = value;
}
void UICharaProjectionCamera::SetCameraPos(const engine::Vector3& pos) {
    if (m_Camera) m_Camera->Owner().Place().SetLocalPosition(pos);
}

void UIKaijuProjection::Init(Row<DB::DBCharaParam> charaParam) {
    Delete();
    if (!charaParam) return Log::Error("charaParam==null");
    m_Load = StartRoutine(LoadModel(charaParam->m_ModelPath));
}
engine::Routine UIKaijuProjection::LoadModel(std::string path) {
    auto loader = std::make_shared<PrefabLoader>();
    co_await loader->LoadAsyncWait(path);
    auto asset = loader->GetPrefabObject();
    if (!asset) co_return;
    m_Model = engine::Instantiate(asset->Root, &Owner());
    Place();
}
void UIKaijuProjection::Delete() {
    m_Load.Stop();
    if (m_Model) m_Model->Destroy();
    m_Model = nullptr;
}
void UIKaijuProjection::SetPosition(float x, float y, float z) {
    m_Position = {x, y, z};
    Place();
}
void UIKaijuProjection::SetRotation(float x, float y, float z) {
    m_Rotation = {x, y, z};
    Place();
}
void UIKaijuProjection::Place() {
    if (!m_Model) return;
    m_Model->Place().SetLocalPosition(m_Position);
    m_Model->Place().SetLocalEulerAngles(m_Rotation);
}

}  // namespace UICommon
