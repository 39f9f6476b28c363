// The help in the menu: tabs, categories, pages. The header's return button leads one level back.
#pragma once
#include "core/TState.h"
#include "outgame/OutGameBase.h"
#include "outgame/help/UIHelpList.h"
#include "outgame/help/UIHelpWidnow.h"

namespace OutGame {

class MenuHelpMain : public OutGameBase {
    COMPONENT(MenuHelpMain, OutGameBase)
    MEMBER_ENUM(State, None = 0, MiddleCategoryList, SmallCategoryList, HelpWindow)
    static constexpr const char* SCREEN_NAME = "ヘルプ";

    void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) override;
    void DispUIObject(bool is_disp) override;
    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Routine ObjectLoad();
    void State_MiddleCategoryList();
    void State_SmallCategoryList();
    void State_HelpWindow();
    void CloseWindow();

    TState<State> m_State;
    Holder<engine::SceneObject> m_UIBg = SimpleComponent<engine::SceneObject>::Make();
    Holder<UIHelpCategory> m_UIMain = SimpleComponent<UIHelpCategory>::Make();
    Holder<UIHelpScrollListView> m_UINest1st = SimpleComponent<UIHelpScrollListView>::Make();
    Holder<UIHelpScrollListView> m_UINest2nd = SimpleComponent<UIHelpScrollListView>::Make();
    Holder<UIHelpWidnow> m_UIWindow = SimpleComponent<UIHelpWidnow>::Make();
    List<Shared<HelpCellData>> m_DataTable;  // the rows of the list that is shown
    HelpBigCategory m_CrntBigCategory = HelpBigCategory::BasicRule;
    std::string m_CrntMiddleCategory;
    int m_DetailIndex = -1;  // the chosen row
};

}  // namespace OutGame
