#include "outgame/help/MenuHelpMain.h"

#include "engine/Clock.h"
#include "outgame/UIMainUICtrl.h"
#include "system/SoundMgr.h"

namespace OutGame {
namespace {

bool IsReturn(const engine::Ref<UIMainUICtrl>& header) { return header->GetClickBtnIndex() == Idx(UIMainUICtrl::BTN_KIND::RETURN); }

}  // namespace

DESCRIBE(MenuHelpMain) {}

void MenuHelpMain::OnCreate() {
    m_State.Add(State::MiddleCategoryList, [this] { State_MiddleCategoryList(); });
    m_State.Add(State::SmallCategoryList, [this] { State_SmallCategoryList(); });
    m_State.Add(State::HelpWindow, [this] { State_HelpWindow(); });
    m_State.Set(State::None);
    m_ScreenName = SCREEN_NAME;
}
void MenuHelpMain::MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) {
    Base::MakeScreen(unit_ctrl);
    StartRoutine(ObjectLoad());
}
void MenuHelpMain::DispUIObject(bool is_disp) {
    m_UIBg->SetActive(is_disp);
    m_UIMain->SetActive(is_disp);
    m_UINest1st->SetActive(is_disp);
    m_UINest2nd->SetActive(false);
    m_UIWindow->SetActive(false);
}
engine::Routine MenuHelpMain::ObjectLoad() {
    co_await LoadParts({{m_UIBg, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM},
                        {m_UIMain, "UI/Help/pfb_ui_Help_main", LAYER::NORMAL},
                        {m_UINest1st, "UI/Help/pfb_ui_Help_ScrollViewInMenuNest_00", LAYER::NORMAL},
                        {m_UINest2nd, "UI/Help/pfb_ui_Help_ScrollViewInMenuNest_01", LAYER::NORMAL},
                        {m_UIWindow, "UI/Help/pfb_ui_Help_Window", LAYER::TOP}});
    MainUI()->SetActive(true);
    DispUIObject(true);
    if (MainUI()->prop_UITop()) MainUI()->prop_UITop()->DispSubParts(false);
    MainUI()->SetTitle(SCREEN_NAME);
    m_CrntBigCategory = HelpBigCategory::BasicRule;
    m_UIMain->Ctrl()->SetSelectBigCategory(m_CrntBigCategory);
    m_State.Set(State::MiddleCategoryList, 0, true);
    prop_IsLoaded(true);
}

void MenuHelpMain::OnFrame() {
    m_State.Update(engine::Time::DeltaTime());
    if (m_State.Is(State::None) || !m_UIMain->Ctrl() || m_UIMain->Ctrl()->GetSelectBigCategory() == m_CrntBigCategory) return;
    m_CrntBigCategory = m_UIMain->Ctrl()->GetSelectBigCategory();
    m_UIWindow->SetActive(false);
    m_State.Set(State::MiddleCategoryList, 0, true);
    PlaySE(Sound::SoundMgr::SYSTEM_SE::SELECT);
}

void MenuHelpMain::State_MiddleCategoryList() {
    if (m_State.Is1stUpdate()) {
        m_DataTable = HelpMiddleRows(m_CrntBigCategory);
        m_UINest1st->SetActive(true);
        m_UINest2nd->SetActive(false);
        m_UINest1st->Ctrl()->MakeItemDataList(m_DataTable);
    }
    if (MainUI()->IsClick()) {
        if (IsReturn(MainUI())) ReturnByHeader();
        return;
    }
    m_DetailIndex = m_UINest1st->Ctrl()->GetSelectItemIndex();
    if (m_DetailIndex < 0 || static_cast<size_t>(m_DetailIndex) >= m_DataTable.size()) return;
    m_CrntMiddleCategory = m_DataTable[static_cast<size_t>(m_DetailIndex)]->m_Title;
    m_State.Set(State::SmallCategoryList, 0, true);
    PlaySE(Sound::SoundMgr::SYSTEM_SE::SELECT);
}

void MenuHelpMain::State_SmallCategoryList() {
    if (m_State.Is1stUpdate()) {
        m_DataTable = HelpSmallRows(m_CrntBigCategory, m_CrntMiddleCategory);
        m_UINest1st->SetActive(false);
        m_UINest2nd->SetActive(true);
        m_UINest2nd->Ctrl()->MakeItemDataList(m_DataTable);
        m_UINest2nd->Ctrl()->SetNodeTitle(m_CrntMiddleCategory);
    }
    if (MainUI()->IsClick()) {
        if (IsReturn(MainUI())) m_State.Set(State::MiddleCategoryList, 0, true);
        return;
    }
    m_DetailIndex = m_UINest2nd->Ctrl()->GetSelectItemIndex();
    if (m_DetailIndex < 0 || static_cast<size_t>(m_DetailIndex) >= m_DataTable.size()) return;
    m_State.Set(State::HelpWindow, 0, true);
    PlaySE(Sound::SoundMgr::SYSTEM_SE::SELECT);
}

void MenuHelpMain::State_HelpWindow() {
    if (m_State.Is1stUpdate()) {
        m_UIWindow->SetActive(true);
        m_UIWindow->Ctrl()->InWindow();
        auto& page = m_DataTable[static_cast<size_t>(m_DetailIndex)];
        m_UIWindow->Ctrl()->SetDispData({page->m_Title, page->m_Main});
    }
    if (MainUI()->IsClick()) {
        if (MainUI()->GetClickBtn() == UIMainUICtrl::BTN_KIND::RETURN) CloseWindow();
    } else if (m_UIWindow->Ctrl()->IsClick()) {
        CloseWindow();
        PlaySE(Sound::SoundMgr::SYSTEM_SE::CANCEL);
    }
}
void MenuHelpMain::CloseWindow() {
    m_UIWindow->SetActive(false);
    m_DetailIndex = -1;
    m_State.Set(State::SmallCategoryList, 0, true);
}

}  // namespace OutGame
