// The small windows over the home screen, each from its opening to its end.
#pragma once
#include "engine/Object.h"
#include "engine/Routine.h"

namespace UICommon {
class CanvasCtrl;
}
namespace User {
struct BannerData;
}

namespace OutGame {

using Canvas = engine::Ref<UICommon::CanvasCtrl>;

engine::Routine ArenaOpenInfo(Canvas canvas);
engine::Routine OpneMarketLockWindow(Canvas canvas);
engine::Routine OpneMarketWarningWindow(Canvas canvas);  // and tells the server that it was read
engine::Routine OpenMarketBidLmitOpenWindow(Canvas canvas);
engine::Routine OpenChooseBrowserWindow(std::string pfb_path, std::string title, User::BannerData data, Canvas canvas);

}  // namespace OutGame
