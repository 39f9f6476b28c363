#include "collection/preview/UICharaProjectionCamera.h"

#include "core/RenderHelpers.h"

namespace UICommon {

DESCRIBE(UICharaProjectionCamera) { FIELD(m_Camera); }

void UICharaProjectionCamera::OnCreate() { RenderTarget::SetLayer(&Owner(), DefaultLayerName); }
void UICharaProjectionCamera::SetRenderTexture(const std::shared_ptr<engine::RenderTexture>& renderTexture) {
    if (m_Camera) m_Camera->TargetTexture = renderTexture;
}
void UICharaProjectionCamera::SetCameraFieldOfView(float value) {
    if (m_Camera) m_Camera->FieldOfView = value;
}
void UICharaProjectionCamera::SetCameraPos(const engine::Vector3& pos) {
    if (m_Camera) m_Camera->Place().SetLocalPosition(pos);
}

}  // namespace UICommon
