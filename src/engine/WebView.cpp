#include "engine/WebView.h"

#include "engine/Clock.h"
#include "engine/Driver.h"
#include "engine/Http.h"
#include "engine/Uri.h"

namespace engine {

DESCRIBE(WebView) {}

namespace {

std::vector<Ref<WebView>> ShownPages() {
    auto pages = SceneTop().GetAllBelow<WebView>();
    std::erase_if(pages, [](auto& p) { return !p->IsActiveAndEnabled() || !p->Visible(); });
    return pages;
}

// Whoever plays in the terminal sees where the page is, and speaks for it: "message OpenURL(https://...)".
const bool s_InTerminal = [] {
    Driver::Extras().push_back([] {
        std::vector<std::string> lines;
        for (auto& page : ShownPages()) lines.push_back("     web page: " + page->Url().substr(0, page->Url().find('?')));
        return lines;
    });
    Driver::Commands()["message"] = [](const std::string& text) {
        auto pages = ShownPages();
        if (!pages.empty()) pages.back()->SendMessage(text);
        return !pages.empty();
    };
    return true;
}();

}  // namespace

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
