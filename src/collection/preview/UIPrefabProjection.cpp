#include "collection/preview/UIPrefabProjection.h"

#include <algorithm>
#include <cmath>

#include "ui/base/Show.h"
#include "ui/lists/Stencil.h"

using engine::Input;
using engine::TouchPhase;
using engine::Vector2;
using engine::Vector3;

namespace UICommon {

DESCRIBE(UIPrefabProjection) { FIELD(m_ViewImage); }

static void TellNoPicture() { Log::Error("UIPrefabProjection: no picture to show an object in"); }

engine::Routine UIPrefabProjection::Init() {
    if (!m_ViewImage) {
        TellNoPicture();
        co_return;
    }
    co_await m_Camera->LoadAsyncWait("UI/Common/KaijuProjection/pfb_ui_KaijuProjectionCamera");
    ResizeRenderTexture();
    SetCameraActive(false);
    Show(m_ViewImage, true);
    m_IsAutoRotation = false;
    ResetViewObj();
}
void UIPrefabProjection::ResizeRenderTexture() {
    if (!m_ViewImage) return TellNoPicture();
    FitTo(m_ViewImage->Owner());
    auto texture = std::make_shared<engine::RenderTexture>(ToInt(m_Size.x), ToInt(m_Size.y));
    m_ViewImage->Texture = texture;
    if (auto& camera = m_Camera->Ctrl()) camera->SetRenderTexture(texture);
}

void UIPrefabProjection::SetViewObj(const engine::Ref<engine::SceneObject>& obj) {
    m_ViewObj = obj;
    m_PinchScale = 1;
    m_ViewScale = obj ? obj->Place().LocalScale() : Vector3();
}
void UIPrefabProjection::SetCameraPos(const Vector3& pos) {
    if (auto& camera = m_Camera->Inst()) camera->Place().SetPosition(pos);
}
void UIPrefabProjection::SetCameraPosInChild(const Vector3& pos) {
    if (auto& camera = m_Camera->Ctrl()) camera->SetCameraPos(pos);
}
void UIPrefabProjection::SetCameraFieldOfView(float value) {
    if (auto& camera = m_Camera->Ctrl()) camera->SetCameraFieldOfView(value);
}
void UIPrefabProjection::SetStencil(int index) {
    if (m_ViewImage) SetStencilIndex(*m_ViewImage, index);
}

void UIPrefabProjection::OnFrame() {
    if (!m_ViewObj) return;
    Turn(*m_ViewObj, Drag::Free);
    if (Input::Touches().size() >= 2) Pinch();
}
void UIPrefabProjection::Pinch() {
    constexpr float ScaleMin = 0.5f, ScaleMax = 1.5f;
    auto &first = Input::Touches()[0], &second = Input::Touches()[1];
    float distance = Vector2::Distance(first.Position, second.Position), diagonal = m_Size.Length();
    if (second.Phase == TouchPhase::Began) m_PinchDistance = distance;
    auto isDown = [](auto& touch) { return touch.Phase == TouchPhase::Moved || touch.Phase == TouchPhase::Stationary; };
    if (!isDown(first) || !isDown(second) || diagonal <= 0) return;
    m_PinchScale = std::clamp(m_PinchScale + (distance - std::exchange(m_PinchDistance, distance)) / diagonal, ScaleMin, ScaleMax);
    m_ViewObj->Place().SetLocalScale(m_ViewScale * m_PinchScale);
}
void UIPrefabProjection::OnDestroy() { m_Camera->Dispose(); }

}  // namespace UICommon
