// What the player is told when the server refuses an operation on friends.
#pragma once
#include "net/ResultCode.h"

namespace OutGame {

const char* FriendRefusal(ResultCode code);  // none: no such refusal

}  // namespace OutGame
