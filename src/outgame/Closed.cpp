#include "outgame/Closed.h"

#include "net/GameNetworkMgr.h"
#include "outgame/ScreenKind.h"
#include "system/LoadingScreen.h"
#include "ui/dialogs/Ask.h"

namespace OutGame {

engine::Routine LeaveClosed(engine::Ref<UICommon::CanvasCtrl> canvas, ResultCode refusal) {
    auto* net = GameNetworkMgr::I();
    if (!net->IsApiError() || net->ResultCode() != refusal) co_return;
    net->ApiErrorProcessed(true);
    co_await UICommon::Tell(canvas, "開催期間が終了しています。");
    CommonUtil::ChangeScene(OutGameDef::SCENE__OUT_GAME, LoadingScreen::DISP_MODE::TIPS_NORMAL);
}

}  // namespace OutGame
