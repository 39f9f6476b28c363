// What the player owns: items in one tab, DNA and pieces in the other.
#pragma once
#include "collection/DnaCellData.h"
#include "collection/UIDnaScrollCell.h"
#include "collection/UIItemDetail.h"
#include "collection/UIItemScrollCell.h"
#include "core/TState.h"
#include "outgame/OutGameBase.h"
#include "outgame/menu/UISwitchButton.h"

namespace OutGame {

// The two tabs.
class UIMenuItemListMain : public UICommon::UIOutGameBase {
    COMPONENT(UIMenuItemListMain, UICommon::UIOutGameBase)
    MEMBER_ENUM(TAB_KIND, NONE = -1, ITEM, DNA, NUM)
    using BTN_KIND = TAB_KIND;

    void SetTabName(const std::string& name, int index);
    bool IsTabUpdate() const { return m_IsUpdate; }  // a tab was chosen in this frame
    TAB_KIND GetSeletTab() const { return m_TabKind; }
    void SetSeletTab(TAB_KIND kind);
    void SetTabDisp(TAB_KIND kind, bool is_disp);
    BTN_KIND GetClickBtn() const { return IsTab(m_ClickBtn) ? static_cast<BTN_KIND>(m_ClickBtn) : BTN_KIND::NONE; }
    void SetClickBtn(int index) override;

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    static bool IsTab(int index) { return index >= 0 && index < Idx(TAB_KIND::NUM); }
    void Refresh();
    TAB_KIND m_TabKind = TAB_KIND::ITEM;
    std::vector<engine::Ref<UISwitchButton>> m_TabList;
    bool m_IsUpdate = false;
};

class MenuItemListMain : public OutGameBase {
    COMPONENT(MenuItemListMain, OutGameBase)
    MEMBER_ENUM(SCREEN_STATE, NONE = -1, WAIT, MAIN, ITEM_DETAIL, CHARA_DETAIL__INIT, CHARA_DETAIL__UPDATE, NUM)
    static constexpr const char* SCREEN_TITLE = "所持アイテム一覧";

    void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) override;
    void DispUIObject(bool is_disp) override;
    void OnCreate() override;
    void OnFrame() override;

private:
    using TAB_KIND = UIMenuItemListMain::TAB_KIND;
    engine::Routine ObjectLoad();
    void CreateDateList();
    void ShowTab();
    void State_Main();
    void State_ItemDetail();
    void OpenItemDetail();
    void State_CharaDetailInit();
    void State_CharaDetailUpdate();

    TState<SCREEN_STATE> m_State;
    Holder<engine::SceneObject> m_UIBg = SimpleComponent<engine::SceneObject>::Make();
    Holder<UIMenuItemListMain> m_UIMain = SimpleComponent<UIMenuItemListMain>::Make();
    Holder<UIItemScrollListView> m_UIScroll_Item = SimpleComponent<UIItemScrollListView>::Make();
    Holder<UIDnaScrollListView> m_UIScroll_Dna = SimpleComponent<UIDnaScrollListView>::Make();
    Holder<UIItemDetail> m_UIItemDetail = SimpleComponent<UIItemDetail>::Make();
    List<Shared<UIItemScrollCell::ItemCellData>> m_DataTable_Item;
    List<Shared<DnaCellData>> m_DataTable_Dna;
    TAB_KIND m_Tab = TAB_KIND::ITEM;
    int m_DetailIndex = -1;
};

}  // namespace OutGame
