#include "script/CommandScriptRenderTargetObj.h"

#include "core/RenderHelpers.h"
#include "engine/Graphics.h"
#include "engine/Scene3D.h"
#include "script/CommandScriptCtrl.h"

namespace CommandScript {

void CommandScriptRenderTargetObj::Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) {
    ICommandScriptObjBase::Setup(ctrl, obj);
    if (!obj) return;
    m_Camera = obj->GetBelow<engine::Camera>(true);
    m_Image = obj->GetBelow<engine::RawImage>(true);
    if (auto target = obj->Get<RenderTarget>()) target->SetupDefault(m_Camera, m_Image);
    if (!m_Image) return;
    m_Image->Owner().SetActive(false);
    if (ctrl.Canvas()) m_Image->Owner().SetParent(ctrl.Canvas());
}
CommandScriptRenderTargetObj::SceneRef CommandScriptRenderTargetObj::GetImageObject() const {
    return m_Image ? &m_Image->Owner() : nullptr;
}

void CommandScriptRenderTargetObj::SetVisible(const Param::SetVisible& param) {
    ICommandScriptObjBase::SetVisible(param);
    if (m_Image) m_Image->Owner().SetActive(bool(param.IsVisible));
}
void CommandScriptRenderTargetObj::SetPos(const Param::SetPos& param) {
    if (m_Image) m_Image->Place().SetLocalPosition({param.X, param.Y, param.Z});
}
void CommandScriptRenderTargetObj::SetRot(const Param::SetRot& param) {
    if (m_Image) m_Image->Place().SetEulerAngles({param.X, param.Y, param.Z});
}
void CommandScriptRenderTargetObj::SetScale(const Param::SetScale& param) {
    if (m_Image) m_Image->Place().SetLocalScale({param.X, param.Y, param.Z});
}
void CommandScriptRenderTargetObj::SetLightDir(const Param::SetLightDir& param) {
    if (auto light = m_Target ? m_Target->GetBelow<engine::Light>(true) : nullptr)
        light->Place().SetEulerAngles({param.RotX, param.RotY, param.RotZ});
}
void CommandScriptRenderTargetObj::DefaultNaviModelSetting(const Param::DefaultNaviModelSetting& param) {
    if (!m_Image) return;
    static constexpr float X[] = {0, -100, 0, -600};  // by mode
    int mode = Idx(param.SettingMode);
    if (mode < 0 || param.SettingMode >= DefaultNaviModelSettingMode::NUM) return Log::Error("Invalid DefaultNaviModelSettingMode:", mode);
    m_Image->Place().SetLocalPosition({X[mode], -100, 0});
    m_Image->Place().SetLocalScale({3.5f, 3.5f, 3.5f});
}

}  // namespace CommandScript
