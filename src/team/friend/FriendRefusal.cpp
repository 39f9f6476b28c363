#include "team/friend/FriendRefusal.h"

#include "core/Global.h"
#include "core/enums/FriendErrorType.h"

namespace OutGame {

const char* FriendRefusal(ResultCode code) {
    using enum FriendErrorType;
    auto text = [](FriendErrorType type) { return Global::s_FriendErrorText[static_cast<size_t>(Idx(type))]; };
    switch (code) {
        case ResultCode::E1101: return text(Registered);
        case ResultCode::E1102: return text(ApplyApplied);
        case ResultCode::E1103: return text(ApplyedApply);
        case ResultCode::E1104: return text(FriendMax);
        case ResultCode::E1105: return text(TargetFriendMax);
        case ResultCode::E1106: return text(NotFriendRemove);
        case ResultCode::E1107: return text(NotApplied);
        case ResultCode::E1108: return text(TargetApplyDeny);
        case ResultCode::E1109: return "存在しないユーザーIDです。";
        default: return nullptr;
    }
}

}  // namespace OutGame
