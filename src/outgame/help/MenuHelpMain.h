// The help in the menu: tabs, categories, pages. The header's return button leads one level back.
#pragma once
#include "outgame/StateScreen.h"
#include "outgame/help/UIHelpList.h"
#include "outgame/help/UIHelpWidnow.h"

namespace OutGame {

ENUM(MenuHelpState, None = 0, MiddleCategoryList, SmallCategoryList, HelpWindow)

class MenuHelpMain : public StateScreen<MenuHelpState> {
    COMPONENT(MenuHelpMain, StateScreen<MenuHelpState>)
    MenuHelpMain();

private:
    using Row = Shared<HelpCellData>;
    void OnLoaded() override;
    void State_MiddleCategoryList();
    void State_SmallCategoryList();
    void State_HelpWindow();
    bool IsOtherTab();  // it has then opened
    Row ChosenRow(const PartOf<UIHelpScrollListView>& list) const;

    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    PartOf<UIHelpCategory> m_UIMain{this, "UI/Help/pfb_ui_Help_main", LAYER::NORMAL};
    PartOf<UIHelpScrollListView> m_UINest1st{this, "UI/Help/pfb_ui_Help_ScrollViewInMenuNest_00", LAYER::NORMAL};
    PartOf<UIHelpScrollListView> m_UINest2nd{this, "UI/Help/pfb_ui_Help_ScrollViewInMenuNest_01", LAYER::NORMAL};
    PartOf<UIHelpWidnow> m_UIWindow{this, "UI/Help/pfb_ui_Help_Window", LAYER::TOP};
    List<Row> m_DataTable;  // of the list that is shown
    HelpBigCategory m_CrntBigCategory = HelpBigCategory::BasicRule;
    std::string m_CrntMiddleCategory;
};

}  // namespace OutGame
