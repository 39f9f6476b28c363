// A row that shows another player with the kaiju that he offers as support: the base of the friend list's and the support
// list's cells.
#pragma once
#include "collection/UIKaijuListCell.h"
#include "engine/AltText.h"
#include "net/api/shared.h"
#include "team/FriendCellData.h"
#include "ui/base/Show.h"
#include "ui/lists/UIScrollListCellBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

template <class Data>
class PlayerRow : public UICommon::UIScrollListCellBase<Data> {
public:
    using UICommon::UIScrollListCellBase<Data>::SetUpCell;
    void SetUpCell(const Shared<Data>& data) override {
        UICommon::UIScrollListCellBase<Data>::SetUpCell(data);
        auto& cell = *this->m_CellData;
        if (m_IconPos) engine::AltText::Set(*m_IconPos, cell.m_SortedBy);
        ShowKaijuIcon(m_CharaIcon, tmpl_CharaIcon, m_IconPos, cell.m_UserCharaData);
        Show(m_FriendMark, cell.m_FriendParam->m_IsFriend);
        Write(m_UserName, cell.m_FriendParam->m_UserName);
        Write(m_UserRank, cell.m_FriendParam->m_UserRank);
        Write(m_UserMessage, cell.m_FriendParam->m_UserProfile);
        Write(m_DateSinceLogin, cell.m_FriendParam->GetDispSinceLogin());
    }

    engine::Ref<engine::SceneObject> m_IconPos, m_FriendMark;
    engine::Ref<UIKaijuListCell> tmpl_CharaIcon;
    engine::Ref<UICommon::UITextCtrl> m_UserName, m_UserRank, m_UserMessage, m_DateSinceLogin;

protected:
    template <class Self>
    static void DescribePlayer(engine::Description<Self>& d) {
        FIELD(m_UserName);
        FIELD(m_UserRank);
        FIELD(m_FriendMark);
        FIELD(m_DateSinceLogin);
        FIELD(m_UserMessage);
        FIELD(m_IconPos);
        FIELD(tmpl_CharaIcon);
    }

private:
    engine::Ref<UIKaijuListCell> m_CharaIcon;
};

// The record of such a row; none without a kaiju that the master data has.
template <class Data>
Shared<Data> ToPlayerCell(const webif::common::friend_t& player, bool isFriend) {
    auto cell = Shared<Data>::Make();
    cell->m_FriendParam = Shared<OutGameDef::FriendBasicParam>::Make(player);
    cell->m_FriendParam->m_IsFriend = isFriend;
    cell->m_UserCharaData = cell->m_FriendParam->m_UserCharaData;
    return cell->m_UserCharaData && cell->m_UserCharaData->BaseParam() ? cell : nullptr;
}

}  // namespace OutGame
