// The way out of a screen whose event has ended while the player was in it.
#pragma once
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "net/ResultCode.h"

namespace UICommon {
class CanvasCtrl;
}

namespace OutGame {

// Where the server has refused with that code, the player is told so before the home screen comes anew.
engine::Routine LeaveClosed(engine::Ref<UICommon::CanvasCtrl> canvas, ResultCode refusal);

}  // namespace OutGame
