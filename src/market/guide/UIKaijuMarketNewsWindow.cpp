#include "market/guide/UIKaijuMarketNewsWindow.h"

#include "engine/AltText.h"
#include "engine/Template.h"
#include "ui/lists/ScrollSnapSelector.h"
#include "ui/widgets/UIIcon.h"

namespace UIKaijuMarket {

DESCRIBE(UIKaijuMarketNews) {
    FIELD(m_NewsImage);
    FIELD(m_DisplayDate);
}
DESCRIBE(UINewsPages) {
    FIELD(m_NewsBaseObj).Template();
    FIELD(m_ScrollSnapSelector);
    FIELD(m_NoNewsText);
    METHOD(OnClickLeft).Button();
    METHOD(OnClickRight).Button();
}
DESCRIBE(UIKaijuMarketNewsWindow) {
    d.Needs<UINewsPages>();
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}
DESCRIBE(UIKaijuMarketTop) {
    d.Needs<UINewsPages>();
    FIELD(ref_BtnList).Entries<BtnKind>();
}

void UIKaijuMarketNews::Init(const KaijuMarket::NewsData& news) {
    Show(m_DisplayDate, !news.m_IsOther);
    Write(m_DisplayDate, Str(news.m_DisplayStart.Format("yyyy/MM/dd"), "～", news.m_DisplayEnd.Format("yyyy/MM/dd")));
    if (!m_NewsImage) return;
    m_NewsImage->Load(news.m_NewsTexPath, "指定されたマーケットおすすめ画像パスのデータがありません：");
    engine::AltText::Set(m_NewsImage->Owner(), news.m_Name);
}

void UINewsPages::Init(const List<KaijuMarket::NewsData>& news) {
    for (auto& page : m_NewsObjList)
        if (page) page->Owner().DestroyNow();
    m_NewsObjList.clear();
    Show(m_ScrollSnapSelector, !news.empty());
    Show(m_NoNewsText, news.empty());
    if (news.empty() || !m_NewsBaseObj || !m_ScrollSnapSelector || !m_ScrollSnapSelector->Content) return;
    auto& content = m_ScrollSnapSelector->Content;
    auto size = m_NewsBaseObj->Owner().Place().Size();
    if (auto& view = m_ScrollSnapSelector->Viewport) view->Place().SetSize(size);  // shows one page
    content->Place().SetSize({size.x * static_cast<float>(news.size()), size.y});
    for (auto& data : news) {
        auto page = engine::Instantiate(m_NewsBaseObj, content);
        auto& place = page->Owner().Place().Parts();  // side by side, from the left end on
        place.AnchorMin = place.AnchorMax = place.Pivot = {0, 0.5f};
        place.AnchoredPosition = {size.x * static_cast<float>(m_NewsObjList.size()), 0};
        page->Init(data);
        m_NewsObjList.push_back(page);
    }
    m_ScrollSnapSelector->SetPage(static_cast<int>(news.size()), 1);
    m_ScrollSnapSelector->ShowPage(0);
}

void UINewsPages::Turn(int step) {
    PlaySE(SYSTEM_SE::SELECT);
    int count = static_cast<int>(m_NewsObjList.size());
    if (count == 0) return;
    m_ScrollSnapSelector->hIndex = (m_ScrollSnapSelector->hIndex + step + count) % count;
    m_ScrollSnapSelector->forcePositionUpdate = true;
}
int UINewsPages::CurrentPage() const { return m_ScrollSnapSelector ? m_ScrollSnapSelector->hIndex : 0; }

void UIKaijuMarketTop::Init(const List<KaijuMarket::NewsData>& news) {
    m_NewsDataList = news;
    Get<UINewsPages>()->Init(news);
}
const KaijuMarket::NewsData* UIKaijuMarketTop::CurtNewsData() const {
    return m_NewsDataList.empty() ? nullptr : &m_NewsDataList[static_cast<size_t>(Get<UINewsPages>()->CurrentPage())];
}

}  // namespace UIKaijuMarket
