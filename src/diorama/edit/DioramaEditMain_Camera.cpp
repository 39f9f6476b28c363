#include "diorama/edit/DioramaEditMain.h"
#include "engine/Device.h"

using engine::Device;
using engine::ScreenOrientation;

void DioramaEditMain::StoreCamera() {
    auto before = std::exchange(CurrentSlot(), m_FreeCamera->CreateSaveData(m_CurCameraSlot + 1));
    AddPostEffects(*CurrentSlot(), *before);
}

void DioramaEditMain::EnterCamera(size_t slot) {
    StoreCamera();
    auto before = CurrentSlot();
    m_CurCameraSlot = slot;
    m_FreeCamera->ApplySaveData(*CurrentSlot());
    if (before == CurrentSlot()) return;
    Diorama::UpdatePostEffectByCamera(*before, *CurrentSlot());
    ShowPostEffects(*CurrentSlot(), false);
}

void DioramaEditMain::ChangeMode(CONTROL_MODE mode) {
    m_ControlMode = mode;
    bool isAllocation = mode == CONTROL_MODE::ALLOCATION;
    for (auto& light : ListOf(CATEGORY::POINTLIGHT))
        if (auto marker = light->m_Obj ? light->m_Obj->FindChild("Marker") : nullptr) marker->SetActive(isAllocation);
    EnterCamera(isAllocation ? 0 : static_cast<size_t>(m_CurCameraModeCameraIndex) + 1);
    if (isAllocation) {
        if (auto effect = EffectOf(m_Panel)) m_CurSelection = effect;
        SwitchCollider(Selected(), true);
        OpenPanel(PanelOf(Selected()));
        return;
    }
    for (auto& part : Parts(true)) part->SetActiveCollider(false);
    if (m_Gizmo) m_Gizmo->SetActive(false);
    if (m_Panel == Panel::LIGHT) OpenPanel(Panel::NONE);
}

void DioramaEditMain::SelectCamera(int way) {
    m_CurCameraModeCameraIndex = (m_CurCameraModeCameraIndex + way + 3) % 3;
    EnterCamera(static_cast<size_t>(m_CurCameraModeCameraIndex) + 1);
}
void DioramaEditMain::SetFOV(float degrees) { m_FreeCamera->SetFieldOfView(std::clamp(degrees, 10.0f, 90.0f)); }

void DioramaEditMain::RotateScreen() {
    using enum ScreenOrientation;
    switch (Device::Orientation()) {
        case Portrait: return Device::Orientation(LandscapeRight);
        case LandscapeRight: return Device::Orientation(PortraitUpsideDown);
        case PortraitUpsideDown: return Device::Orientation(LandscapeLeft);
        case LandscapeLeft: return Device::Orientation(Portrait);
        default: return;
    }
}
