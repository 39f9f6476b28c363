#include "outgame/home/InformationCtrl.h"

#include "core/GameUtil.h"
#include "core/Global.h"
#include "engine/Device.h"

namespace OutGame {

void InformationCtrl::Destroy() {
    m_UIInformation->Dispose();
    if (m_WebView) GameUtil::I()->DestroyObject(&m_WebView->Owner());
    m_WebView = nullptr;
}
void InformationCtrl::SetFitTargetRectTf(const engine::Ref<engine::SceneObject>& rtf, float safe_area_ratio) {
    m_FitRtf = rtf;
    m_SafeAreaRatio = safe_area_ratio;
}

engine::Routine InformationCtrl::ObjectLoad(engine::Ref<engine::SceneObject> attach_tf, Text path, bool isAddress) {
    co_await m_UIInformation->LoadAsyncWait(m_Dialog, attach_tf);
    std::string preset = path.IsNone() ? std::exchange(m_PresetLoad, {}) : std::string();
    m_Path = isAddress        ? path
             : !path.IsNone() ? Global::InformationPath() + path
             : preset.empty() ? Global::InformationUrl() + m_FrontPage
                              : Global::InformationPath() + preset;
    Log::Info(m_Path.substr(0, m_Path.find('?')));  // what follows names the player
    m_TragetRtf = m_UIInformation->Inst() ? m_UIInformation->Inst()->FindBelow("WebViewBg") : nullptr;
    CallWindow();
}

void InformationCtrl::CallWindow() {
    m_WebView = engine::SceneObject::Make("WebView")->Add<engine::WebView>();
    m_WebView->OnMessage.Add([](const std::string& message) {
        constexpr std::string_view Command = "OpenURL(";
        if (message.starts_with(Command) && message.ends_with(')'))
            engine::Device::OpenUrl(message.substr(Command.size(), message.size() - Command.size() - 1));
    });
    m_WebView->Load(m_Path);
    m_WebView->ScreenMargins(GetMargins());
    m_WebView->Visible(true);
}

engine::WebView::Margins InformationCtrl::GetMargins() const {
    if (!m_TragetRtf || !m_FitRtf) return {};
    auto safe = engine::Device::SafeArea();
    auto at = m_TragetRtf->Place().Parts().AnchoredPosition, size = m_TragetRtf->Place().Size(), fit = m_FitRtf->Place().Size();
    if (fit.x <= 0 || fit.y <= 0) return {};
    if (safe.x > 0 || safe.y > 0) at = {at.x + safe.x + 50, at.y + safe.y};
    float sx = safe.width / fit.x, sy = safe.height / fit.y;
    return {static_cast<int>(at.x * sx), static_cast<int>(sy * (fit.y - (at.y + size.y * m_SafeAreaRatio))),
            static_cast<int>(sx * (fit.x - (at.x + size.x * m_SafeAreaRatio))), static_cast<int>(at.y * sy)};
}

engine::Routine InformationCtrl::UntilClosed() {
    m_UIInformation->SetActive(true);
    do co_await engine::NextFrame();
    while (m_UIInformation->Ctrl() && !m_UIInformation->Ctrl()->IsClick());
    Destroy();
}

}  // namespace OutGame
