#include "market/list/UITagPages.h"

#include "engine/Template.h"
#include "ui/lists/ScrollSnapSelector.h"

namespace UIKaijuMarket {

DESCRIBE(UITagSet) { FIELD(m_AttachObj); }
DESCRIBE(UIGoodsTagSet) { FIELD(m_AttachObj).Count(3); }
DESCRIBE(UIKaijuMarketReserveTagSet) { FIELD(m_AttachObj).Count(KaijuMarket::Define::ReserveTagNum); }
DESCRIBE(UIKaijuMarketTagList) {
    d.Needs<ScrollSnapSelector>();
    FIELD(m_TagSetBase).Template();
}
DESCRIBE(UIKaijuMarketReservePages) {
    d.Needs<ScrollSnapSelector>();
    FIELD(m_TagSetBase).Template();
}

void UITagPages::Show(UICommon::UIScrollListViewBase& list, const engine::Ref<UITagSet>& rowBase) {
    ::Show(list.ref_NoneContentsObj, list.DataCount() < 1);
    for (auto& row : m_Rows) row->Owner().DestroyNow();
    m_Rows.clear();
    m_Tags.clear();
    auto pager = list.Get<ScrollSnapSelector>();
    if (!pager || !pager->Content || !rowBase || rowBase->m_AttachObj.empty()) return Log::Error("no pages for the list's tags");

    size_t places = rowBase->m_AttachObj.size();
    auto page = rowBase->Owner().Place().Size(), tag = list.DataCount() > 0 ? list.GetItemScale(0) : page;
    page = {std::max(page.x, tag.x), std::max(page.y, tag.y)};
    for (int i = 0; i < list.DataCount(); ++i) {
        size_t place = m_Tags.size() % places;
        if (place == 0) {
            auto row = engine::Instantiate(rowBase, pager->Content);
            auto& parts = row->Owner().Place().Parts();
            parts.AnchorMin = parts.AnchorMax = parts.Pivot = {0.5f, 1};
            parts.AnchoredPosition = {0, -page.y * static_cast<float>(m_Rows.size())};
            m_Rows.push_back(row);
        }
        m_Tags.push_back(list.GetItem(i, {}));
        m_Tags.back()->SetParent(m_Rows.back()->m_AttachObj[place], false);
    }
    int rows = static_cast<int>(m_Rows.size());
    if (pager->Viewport) pager->Viewport->Place().SetSize(page);
    pager->Content->Place().SetSize({page.x, page.y * static_cast<float>(rows)});
    pager->SetPage(1, rows);
    pager->vIndex = rows - 1;  // the top
    pager->NormalizedPosition({0, 1});
    pager->ResetPage();
}

}  // namespace UIKaijuMarket
