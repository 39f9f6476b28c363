#include "net/api/FriendApi.h"
#include "net/ApiFamily_Send.h"
#include "net/api/friend.h"

using namespace webif::friend_;

namespace {

template <class T>
T About(u64 userId) {
    T request;
    request.friend_user_id = userId;
    return request;
}
RequestOptions Action() {
    using enum ResultCode;
    return {.codes = {E1101, E1102, E1103, E1104, E1105, E1106, E1107, E1108}};
}

}  // namespace

void FriendApi::RequestFriendList() { Send(friend_list::Request()); }
void FriendApi::RequestFriendApplyList() { Send(apply_list::Request()); }
void FriendApi::RequestFriendRequestList() { Send(request_list::Request()); }

void FriendApi::RequestFriendSearch(u64 playerCode) {
    search::Request request;
    request.search_player_code = playerCode;
    Send(request, {.codes = {::ResultCode::E1109}});
}

void FriendApi::RequestFriendApply(u64 userId) { Send(About<apply::Request>(userId), Action()); }
void FriendApi::RequestFriendApplyAllow(u64 userId) { Send(About<apply_allow::Request>(userId), Action()); }
void FriendApi::RequestFriendApplyDeny(u64 userId) { Send(About<apply_deny::Request>(userId), Action()); }
void FriendApi::RequestFriendRequestDeny(u64 userId) { Send(About<request_deny::Request>(userId), Action()); }
void FriendApi::RequestFriendRemove(u64 userId) { Send(About<remove::Request>(userId), Action()); }
