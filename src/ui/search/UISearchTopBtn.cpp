#include "ui/search/UISearchTopBtn.h"

#include "system/SystemSE.h"

namespace UICommon {

DESCRIBE(UISearchTopBtn) {
    FIELD(m_SortText);
    FIELD(m_OrderObj).Entries<SortOrder>();
    FIELD(m_FilterOnObj);
    METHOD(OnClickFilter).Button();
    METHOD(OnClickSort).Button();
    METHOD(OnClickOrder).Button();
}

void UISearchTopBtn::SetupSearchBtn(SortType sortType, SortOrder sortOrder, bool isFilter) {
    if (m_SortText) m_SortText->Text = SortTypeName::GetSortName(sortType);
    for (size_t i = 0; i < m_OrderObj.size(); ++i)
        if (m_OrderObj[i]) m_OrderObj[i]->SetActive(i == static_cast<size_t>(Idx(sortOrder)));
    if (m_FilterOnObj) m_FilterOnObj->SetActive(isFilter);
}

void UISearchTopBtn::Press(BtnKind kind) {
    PlaySE(SYSTEM_SE::SELECT);
    m_Latch.Press(kind);
}

}  // namespace UICommon
