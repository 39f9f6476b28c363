// The friend screen's parts: the tabs, the lists of players, and the search by code.
#pragma once
#include "engine/Widgets.h"
#include "team/friend/PlayerRow.h"
#include "ui/base/UITabBar.h"
#include "ui/lists/UIScrollListView.h"

namespace OutGame {

// Friends; those who have asked the player; those whom he has asked; the search.
ENUM(FriendTab, NONE = -1, FRIEND, PENDING, REQUEST, SEARCH, NUM)

class UIFriend : public UICommon::UITabBar<FriendTab> {
    COMPONENT(UIFriend, UICommon::UITabBar<FriendTab>)
};

class UIFriendCell : public PlayerRow<UIFriendCellData> {
    COMPONENT(UIFriendCell, PlayerRow<UIFriendCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, APPLY, CANCEL, ALLOW, APPLY_DENY, REMOVE, CharaDetail, NUM)
    using PlayerRow::SetUpCell;
    void SetUpCell(const Shared<UIFriendCellData>& data) override;
};

class UIFriendScrollListView : public UICommon::UIScrollListView<UIFriendCellData> {
    COMPONENT(UIFriendScrollListView, UICommon::UIScrollListView<UIFriendCellData>)
    void MakeItemDataList(const List<Shared<UIFriendCellData>>& item_data_list) override;
    void ChangeText(FriendTab tab);  // of the empty list
    void SetDispFriendCount(bool is_disp);
    void SetFriendNum(int all);  // also those whom a filter hides: the counter tells when it leaves some out
    engine::Ref<engine::Label> m_FriendCountName;
    engine::Ref<UICommon::UITextFraction> ref_FriendCount;
};

class UIFriendSearch : public UICommon::UIOutGameBase {
    COMPONENT(UIFriendSearch, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, SEARCH, NUM)
    void SetUserCode(u64 code);  // the player's own
    u64 GetFriendCode() const;   // 0: none was entered
    void ResetInputField();
    void OnCreate() override;

    engine::Ref<UICommon::UITextCtrl> m_UserCodeText;
    engine::Ref<engine::InputField> m_InputField;
};

}  // namespace OutGame
