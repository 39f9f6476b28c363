#include "battle/flow/BattleSettings.h"

#include "battle/flow/BattleClock.h"
#include "battle/flow/BattleStage.h"
#include "engine/Graphics.h"
#include "quest/start/StageParamLoader.h"

void BattleSettings::OnCloseSystemSetting() {
    m_Clock.PauseEnd();
    m_Stage.SetControlable(true);
}
void BattleSettings::SetGrid(bool isOn, bool) { m_Stage.SetGrid(isOn); }
void BattleSettings::SetPopupUI(bool isOn) {
    for (auto& kj : m_Field.m_KaijuList)
        if (!kj->IsDead()) kj->SetPopupUIVisible(isOn);
}
void BattleSettings::SetMarkerVisible(bool isOn) {
    for (auto& kj : m_Field.m_KaijuList)
        if (!kj->IsDead()) kj->SetMarkerVisible(isOn);
}
void BattleSettings::SetAdditionalLight(bool isOn) { SystemSetting::SetAdditionalLight(m_Stage.LightSet(), isOn); }
void BattleSettings::UpdateQualitySetting(bool applyFPS) {
    auto [shadows, hasAdditionalLight] = SystemSetting::ApplyQuality(applyFPS);
    SetShadowSetting(shadows);
    SetAdditionalLight(hasAdditionalLight);
}
// The lights follow the stored setting.
void BattleSettings::SetShadowSetting(SystemSetting::ShadowFlag flag) {
    for (auto& kj : m_Field.m_KaijuList) kj->SetShadowSetting(flag);
    SystemSetting::SetupLights(m_Stage.LightSet());
}
void BattleSettings::SetResolution3D(SystemSetting::Resolution3D resolution) {
    using enum SystemSetting::Resolution3D;
    m_Stage.SetRenderTarget({});
    auto screen = m_Stage.Canvas() ? m_Stage.Canvas()->FindChild("RenderedScreen") : nullptr;
    for (auto [size, name] : {std::pair{_1024x1024, "1024x1024"}, {_512x512, "512x512"}}) {
        auto child = screen ? screen->FindChild(name) : nullptr;
        if (!child) continue;
        auto image = size == resolution ? child->Get<engine::RawImage>() : nullptr;
        auto texture = image ? std::dynamic_pointer_cast<engine::RenderTexture>(image->Texture) : nullptr;
        child->SetActive(texture != nullptr);
        if (texture) m_Stage.SetRenderTarget(texture);
    }
}
void BattleSettings::OnBGMChange(bool isOn) { m_Stage.PlayBGM(isOn); }
void BattleSettings::ChangeStage(const std::string& path) { StageParamLoader::I()->ChangeSceneFromParam(path, m_Field.IsArenaMode()); }
