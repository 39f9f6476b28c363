// The help window that any out-game screen opens from its header, on one category of the help.
#pragma once
#include "core/TState.h"
#include "outgame/help/UIHelpList.h"
#include "outgame/help/UIHelpWidnow.h"

namespace OutGame {

class UIArenaHelpWindow : public UICommon::UIWindowBase {
    COMPONENT(UIArenaHelpWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(State, None = 0, Middle, Small, Window)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, RETURN, NUM)
    static constexpr int HELP_STENCIL_INDEX = 5;

    engine::Routine Init();
    using UIWindowBase::InWindow;
    void InWindow(HelpBigCategory helpBigCategory, const std::string& middleCategory);  // without a middle category: the list of them
    BTN_KIND GetClickBtn();
    bool IsOpenOnWindow() const { return m_IsOpenSmallCategory || m_IsOpenPlayguid; }  // there is a way back inside
    bool CheckMiddleCategory() const;
    void SetDispBtn(BTN_KIND btnKind, bool isDisp);
    void OnFrame() override;

    engine::Ref<UIHelpScrollListView> m_HelpMiddleList, m_HelpSmallList;
    engine::Ref<UICommon::UITextCtrl> m_Title;

private:
    void ShowLists(bool isMiddle, bool isSmall);
    void StateMiddle();
    void StateSmall();
    void StateWindow();
    TState<State> m_State;
    bool m_IsRegistered = false;
    std::shared_ptr<SimpleComponent<UIHelpWidnow>> m_UIPlayGuideWindow = SimpleComponent<UIHelpWidnow>::Make();
    List<Shared<HelpCellData>> m_DataTable;
    HelpBigCategory m_CrntBigCategory = HelpBigCategory::Market;
    std::string m_CrntMiddleCategory;
    int m_PlayGuideSelectIdx = -1;  // the page
    bool m_DirectSmall = false;     // opened on the pages of a middle category
    bool m_IsOpenSmallCategory = false, m_IsOpenPlayguid = false;
};

}  // namespace OutGame
