// Friends and the applications in both directions.
#pragma once
#define API_FAMILY "net/api/friend.inc"
#include "net/api/Family.inc"

class FriendApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestFriendList();
    void RequestFriendApplyList();
    void RequestFriendRequestList();
    void RequestFriendSearch(u64 playerCode);
    void RequestFriendApply(u64 userId);
    void RequestFriendApplyAllow(u64 userId);
    void RequestFriendApplyDeny(u64 userId);
    void RequestFriendRequestDeny(u64 userId);
    void RequestFriendRemove(u64 userId);

#include "net/api/Answers.inc"
};
