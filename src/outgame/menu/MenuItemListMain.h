// What the player owns: items in one tab, DNA and pieces in the other.
#pragma once
#include "collection/DnaCellData.h"
#include "collection/UIDnaScrollCell.h"
#include "collection/UIItemDetail.h"
#include "collection/UIItemScrollCell.h"
#include "outgame/StateScreen.h"
#include "outgame/menu/UISwitchButton.h"

namespace OutGame {

ENUM(ItemListTab, NONE = -1, ITEM, DNA, NUM)

class UIMenuItemListMain : public UICommon::UITabBar<ItemListTab> {
    COMPONENT(UIMenuItemListMain, UICommon::UITabBar<ItemListTab>)
    using TAB_KIND = ItemListTab;
};

ENUM(MenuItemListState, NONE = -1, MAIN, ITEM_DETAIL)

class MenuItemListMain : public StateScreen<MenuItemListState> {
    COMPONENT(MenuItemListMain, StateScreen<MenuItemListState>)
    MenuItemListMain();

private:
    using TAB_KIND = UIMenuItemListMain::TAB_KIND;
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void CreateDateList();
    void ShowTab();
    void State_Main();
    using Detail = Shared<UIItemDetail::DispData>;
    Detail ChosenItem() const;  // the tapped cell's, or none
    engine::Routine ShowItem(Detail item);

    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    PartOf<UIMenuItemListMain> m_UIMain{this, "UI/Menu/pfb_ui_Item_Main", LAYER::NORMAL};
    PartOf<UIItemScrollListView> m_UIScroll_Item{this, "UI/Common/Item/pfb_ui_Item_ItemScrollView", LAYER::NORMAL};
    PartOf<UIDnaScrollListView> m_UIScroll_Dna{this, "UI/Common/Item/pfb_ui_Item_DnaScrollView", LAYER::NORMAL};
    PartOf<UIItemDetail> m_UIItemDetail{this, "UI/Common/Item/pfb_ui_Item_Details", LAYER::TOP};
    List<Shared<UIItemScrollCell::ItemCellData>> m_DataTable_Item;
    List<Shared<DnaCellData>> m_DataTable_Dna;
};

}  // namespace OutGame
