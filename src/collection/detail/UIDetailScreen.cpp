#include "collection/detail/UIDetailScreen.h"

#include "system/SystemScreen.h"

namespace UIDetail {

DESCRIBE(UIDetailScreen) {
    d.Blocker();
    FIELD(m_Page);
    FIELD(m_SelectBtn).Count(MEMBER_MAX);
    METHOD(OnClickLeft).Button();
    METHOD(OnClickRight).Button();
    METHOD(OnClickClose).Button();
}

void UIDetailScreen::OnCreate() {
    for (size_t i = 0; i < m_SelectBtn.size(); ++i)
        if (auto& button = m_SelectBtn[i]) button->OnClick.Add([this, i] { Show(static_cast<int>(i)); });
}
void UIDetailScreen::OpenDetailScreen(std::vector<DetailStatusData> pages, int index) {
    if (pages.empty() || pages.size() > MEMBER_MAX) Log::Error("チーム人数不正");
    pages.resize(std::min<size_t>(pages.size(), MEMBER_MAX));
    m_Pages = std::move(pages);
    m_IsClose = m_Pages.empty();
    for (size_t i = 0; i < m_SelectBtn.size(); ++i)
        if (m_SelectBtn[i]) m_SelectBtn[i]->Owner().SetActive(i < m_Pages.size());
    if (!m_IsClose) Show(index >= 0 && index < static_cast<int>(m_Pages.size()) ? index : 0);
}
void UIDetailScreen::Show(int index) {
    m_Index = index;
    for (size_t i = 0; i < m_SelectBtn.size(); ++i)
        if (m_SelectBtn[i]) m_SelectBtn[i]->Interactable = static_cast<int>(i) != index;
    if (m_Page) m_Page->ApplyDetailStatus(m_Pages[static_cast<size_t>(index)]);
}
// From the last one to the first, and back.
void UIDetailScreen::Turn(int step) {
    int count = static_cast<int>(m_Pages.size());
    if (count > 0) Show((m_Index + step + count) % count);
}
void UIDetailScreen::OnFrame() {
    if (m_Page && m_Page->IsTrigBtn(UIDetailStatus::BtnKind::Close)) m_IsClose = true;
    if (SystemScreen::I()->IsBackKeyWithoutTutorial() && (!m_Page || m_Page->IsClosedOnWindow())) m_IsClose = true;
}

}  // namespace UIDetail
