#include "outgame/help/MenuHelpMain.h"

#include "core/SystemSE.h"
#include "outgame/UIMainUICtrl.h"
#include "ui/base/Show.h"

namespace OutGame {
DESCRIBE(MenuHelpMain) {}

MenuHelpMain::MenuHelpMain() {
    m_ScreenName = "ヘルプ";
    m_State.Add(MenuHelpState::MiddleCategoryList, [this] { State_MiddleCategoryList(); });
    m_State.Add(MenuHelpState::SmallCategoryList, [this] { State_SmallCategoryList(); });
    m_State.Add(MenuHelpState::HelpWindow, [this] { State_HelpWindow(); });
}
void MenuHelpMain::OnLoaded() {
    MainUI()->prop_UITop()->DispSubParts(false);
    m_UIMain->SetSelectBigCategory(m_CrntBigCategory);
    m_State.Set(MenuHelpState::MiddleCategoryList);
}

bool MenuHelpMain::IsOtherTab() {
    auto category = m_UIMain->GetSelectBigCategory();
    if (std::exchange(m_CrntBigCategory, category) == category) return false;
    m_State.Set(MenuHelpState::MiddleCategoryList, 0, true);
    PlaySE(SYSTEM_SE::SELECT);
    return true;
}
MenuHelpMain::Row MenuHelpMain::ChosenRow(const PartOf<UIHelpScrollListView>& list) const {
    auto i = static_cast<size_t>(list->GetSelectItemIndex());
    return i < m_DataTable.size() ? m_DataTable[i] : Row();
}

void MenuHelpMain::State_MiddleCategoryList() {
    if (m_State.Is1stUpdate()) {
        m_DataTable = HelpMiddleRows(m_CrntBigCategory);
        m_UINest1st.SetActive(true);
        m_UINest2nd.SetActive(false);
        m_UINest1st->MakeItemDataList(m_DataTable);
    }
    if (IsOtherTab() || IsHeaderClick()) return;
    auto category = ChosenRow(m_UINest1st);
    if (!category) return;
    m_CrntMiddleCategory = category->m_Title;
    m_State.Set(MenuHelpState::SmallCategoryList);
    PlaySE(SYSTEM_SE::SELECT);
}

void MenuHelpMain::State_SmallCategoryList() {
    if (m_State.Is1stUpdate()) {
        m_DataTable = HelpSmallRows(m_CrntBigCategory, m_CrntMiddleCategory);
        m_UINest1st.SetActive(false);
        m_UINest2nd.SetActive(true);
        m_UINest2nd->MakeItemDataList(m_DataTable);
        m_UINest2nd->SetNodeTitle(m_CrntMiddleCategory);
    }
    if (IsOtherTab()) return;
    if (MainUI()->IsClick()) {
        if (MainUI()->GetClickBtn() == UIMainUICtrl::BTN_KIND::RETURN) m_State.Set(MenuHelpState::MiddleCategoryList);
    } else if (auto page = ChosenRow(m_UINest2nd)) {
        m_UINest2nd.SetActive(false);
        m_UIWindow.Open();
        Show(m_UIWindow->ref_TouchOutsideArea, false);  // the tabs stay within reach
        m_UIWindow->SetDispData({page->m_Title, page->m_Main});
        m_State.Set(MenuHelpState::HelpWindow);
        PlaySE(SYSTEM_SE::SELECT);
    }
}

void MenuHelpMain::State_HelpWindow() {
    bool isReturn = MainUI()->IsClick() && MainUI()->GetClickBtn() == UIMainUICtrl::BTN_KIND::RETURN;
    if (!IsOtherTab()) {
        if (!isReturn && !m_UIWindow->IsClick()) return;
        if (!isReturn) PlaySE(SYSTEM_SE::CANCEL);
        m_State.Set(MenuHelpState::SmallCategoryList);
    }
    m_UIWindow.Close();
}

}  // namespace OutGame
