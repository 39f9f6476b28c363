// Why a friend request or its answer was refused.
#pragma once
#include "engine/Enum.h"

ENUM(FriendErrorType, None = -1, FriendMax, TargetFriendMax, Registered, ApplyApplied, ApplyedApply, NotFriendRemove, NotApplied,
     TargetApplyDeny, Num);
