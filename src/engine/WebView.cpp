#include "engine/WebView.h"

#include "engine/Clock.h"
#include "engine/Http.h"
#include "engine/Uri.h"

namespace engine {

DESCRIBE(WebView) {}

void WebView::Load(const std::string& url) {
    m_Url = url;
    m_LoadedIn = Time::FrameCount() + 1;
}
void WebView::OnFrame() {
    if (m_LoadedIn < 0 || Time::FrameCount() < m_LoadedIn) return;
    m_LoadedIn = -1;
    std::string url = m_Url;  // a handler may load another page
    (IsWebAddress(url) || !LocalPathOf(url).empty() ? OnLoaded : OnError).Invoke(url);
}

}  // namespace engine
