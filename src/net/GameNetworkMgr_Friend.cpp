// Friends and the applications in both directions.
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/friend.h"

using engine::Random;
using webif::common::friend_t;

namespace {

// One list serves all five friend actions, which pass it on through SendFriendAction.
const std::vector<ResultCode> ActionCodes = {ResultCode::E1101, ResultCode::E1102, ResultCode::E1103, ResultCode::E1104,
                                             ResultCode::E1105, ResultCode::E1106, ResultCode::E1107, ResultCode::E1108};

}  // namespace

void GameNetworkMgr::RequestFriendList() {
    if (!IsOfflineMode()) return Send(webif::friend_::friend_list::Request(), m_ResFriendList);
    // The random friends are drawn once and then kept, so the list does not change between visits.
    // The two application lists below work the same way, each with its own answer.
    if (!m_ResFriendList) DebugFriends(NewAnswer(m_ResFriendList).friend_list);
}
void GameNetworkMgr::RequestFriendApplyList() {
    if (!IsOfflineMode()) return Send(webif::friend_::apply_list::Request(), m_ResFriendApplyList);
    if (!m_ResFriendApplyList) DebugFriends(NewAnswer(m_ResFriendApplyList).apply_user_list);
}
void GameNetworkMgr::RequestFriendRequestList() {
    if (!IsOfflineMode()) return Send(webif::friend_::request_list::Request(), m_ResFriendRequestList);
    if (!m_ResFriendRequestList) DebugFriends(NewAnswer(m_ResFriendRequestList).request_user_list);
}

// Offline any player code finds someone: a new random player on each call.
void GameNetworkMgr::RequestFriendSearch(u64 playerCode) {
    if (IsOfflineMode()) {
        auto& found = NewAnswer(m_ResFriendSearch).search_data;
        // search_data is a shared pointer, so the object has to be made before the player can be
        // copied into its friend_t part.
        NewRecord(found);
        static_cast<friend_t&>(*found) = *DebugCreateFriend();
        return;
    }
    webif::friend_::search::Request request;
    request.search_player_code = playerCode;
    Send(request, m_ResFriendSearch, {::ResultCode::E1109});
}

// The caller names the request type T, and R follows from the answer slot. T must have a
// friend_user_id field. The body is defined in this source file, so the calls that instantiate it
// belong here too.
template <class T, class R>
void GameNetworkMgr::SendFriendAction(Shared<R>& slot, u64 userId) {
    // Offline the action just succeeds with a new record. The friend and application lists are not
    // changed, so an accepted applicant stays on the list.
    if (IsOfflineMode()) return NewRecord(slot);
    T request;
    request.friend_user_id = userId;
    Send(request, slot, ActionCodes);
}
void GameNetworkMgr::RequestFriendApply(u64 userId) { SendFriendAction<webif::friend_::apply::Request>(m_ResFriendApply, userId); }
void GameNetworkMgr::RequestFriendApplyAllow(u64 userId) {
    SendFriendAction<webif::friend_::apply_allow::Request>(m_ResFriendApplyAllow, userId);
}
void GameNetworkMgr::RequestFriendApplyDeny(u64 userId) {
    SendFriendAction<webif::friend_::apply_deny::Request>(m_ResFriendApplyDeny, userId);
}
void GameNetworkMgr::RequestFriendRequestDeny(u64 userId) {
    SendFriendAction<webif::friend_::request_deny::Request>(m_ResFriendRequestDeny, userId);
}
void GameNetworkMgr::RequestFriendRemove(u64 userId) { SendFriendAction<webif::friend_::remove::Request>(m_ResFriendRemove, userId); }

// ---- Offline

template <class T>
void GameNetworkMgr::DebugFriends(List<Shared<T>>& list) const {
    // The count is drawn once, when the loop starts, and then counted down: a draw of 4 adds four
    // players. The list types differ, so only their common friend_t part is assigned.
    for (int i = Random::Range(1, 15); i > 0; --i) static_cast<friend_t&>(AddRecord(list)) = *DebugCreateFriend();
}

// Makes a random player with one random supporting kaiju. The ids are limited to 100 to 9999, a
// narrower range than the collection's, which goes up to 99999.
Shared<friend_t> GameNetworkMgr::DebugCreateFriend() const {
    std::vector<u64> kaijus;
    for (auto param : GameDataMgr::I()->GetDBCharaParamList())
        if (param->m_Id >= 100 && param->m_Id <= 9999) kaijus.push_back(param->m_Id);
    auto player = Shared<friend_t>::Make();
    player->user = DebugUserInfo();
    // With no kaiju in that range the support stays unset, because at() on an empty vector would
    // throw.
    if (!kaijus.empty())
        player->support_chara_info = DebugCreateChara(kaijus.at(static_cast<size_t>(Random::Range(0, static_cast<int>(kaijus.size())))));
    return player;
}
