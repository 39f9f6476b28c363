#include "engine/WebView.h"

#include "engine/Clock.h"
#include "engine/Driver.h"
#include "engine/Http.h"
#include "engine/Phrase.h"
#include "engine/Resources.h"
#include "engine/TextUtil.h"
#include "engine/Uri.h"

namespace engine {

DESCRIBE(WebView) {}

std::vector<Ref<WebView>> WebView::Shown() {
    auto pages = SceneTop().GetAllBelow<WebView>();
    std::erase_if(pages, [](auto& p) { return !p->IsActiveAndEnabled() || !p->Visible(); });
    return pages;
}

std::vector<std::string> WebView::ShippedText(const std::string& url) {
    std::string path = url.starts_with("file:") ? LocalPathOf(url.substr(0, url.find_first_of("?#"))) : "";
    for (size_t at = path.find('/'); at != path.npos; at = path.find('/', at + 1))
        if (auto page = Resources::Load<BinaryAsset>("pages" + path.substr(at))) return Split(Trim(StripControl(page->Bytes)), '\n');
    return {};
}
std::vector<std::string> WebView::Text() const {
    auto lines = ShippedText(m_Url);
    return lines.empty() ? std::vector{"web page: " + m_Url.substr(0, m_Url.find('?'))} : lines;
}

// Whoever plays in the terminal speaks for the page.
void WebView::OnEnable() {
    auto speak = [](const std::string& text) {
        auto pages = Shown();
        if (!pages.empty()) pages.back()->SendMessage(text);
        return !pages.empty();
    };
    Driver::Commands()["message"] = {speak, Phrase("message OpenURL(https://...): what the web page tells the game",
                                                   "message OpenURL(https://...)  ウェブページからゲームへの知らせ")()};
}
void WebView::OnDisable() { Driver::Commands().erase("message"); }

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
