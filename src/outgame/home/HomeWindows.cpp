#include "outgame/home/HomeWindows.h"

#include "assets/SimpleComponent.h"
#include "core/GameUtil.h"
#include "engine/Device.h"
#include "net/GameNetworkMgr.h"
#include "player/UserParam.h"
#include "system/SystemSE.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/dialogs/Dialogs.h"

using engine::NextFrame;
using engine::Routine;
using User::UserParam;

namespace OutGame {
namespace {

constexpr char s_MarketWarningStr[] =
    "【警告】\nあなたは短期間の間に\n大量の落札キャンセルを行っています。\nペナルティとして一時的にマーケットへの\n入場を制限する場合があり"
    "ますのでご了承ください。";
constexpr char s_MarketLockStr[] = "あなたは一時的に\nマーケットへの入場が制限されています。";
constexpr char s_MarketBidLimitOpenStr[] = "マーケットの入札額制限が解除されました。\n荒らし対策へのご協力ありがとうございました！";
constexpr char s_ArenaOpenInfoStr[] = "メインクエスト ACT2-5 を\nクリアすると解放されます。";

Routine Tell(std::string text, Canvas canvas) { return GameUtil::I()->CommonOKWindow(std::move(text), canvas, {}); }

}  // namespace

Routine ArenaOpenInfo(Canvas canvas) { return Tell(s_ArenaOpenInfoStr, canvas); }
Routine OpneMarketLockWindow(Canvas canvas) {
    PlaySE(SYSTEM_SE::CANCEL);
    co_await Tell(s_MarketLockStr, canvas);
}
Routine OpneMarketWarningWindow(Canvas canvas) {
    co_await Tell(s_MarketWarningStr, canvas);
    GameNetworkMgr::I()->RequestWarningBrowsing();
    static_cast<void>(co_await GameNetworkMgr::I()->WaitReply());  // unread, it shows again
}
Routine OpenMarketBidLmitOpenWindow(Canvas canvas) {
    co_await Tell(s_MarketBidLimitOpenStr, canvas);
    UserParam::I()->MarketBidPriceLimitOpen = false;
}

// Leads to the questionnaire, whose address ends in "?uid=".
Routine OpenChooseBrowserWindow(std::string pfb_path, std::string title, User::BannerData data, Canvas canvas) {
    auto window = SimpleComponent<UICommon::UISimpleDialog>::Make();
    co_await window->LoadAsyncWait(pfb_path);
    if (!window->Ctrl()) co_return;
    if (canvas) canvas->MediateAttach(window->Inst(), UICommon::CanvasCtrl::PRIORTY_GROUP::TOP);
    window->SetActive(true);
    window->Ctrl()->SetTitle(title);
    window->Ctrl()->InWindow();
    do co_await NextFrame();
    while (!window->Ctrl()->IsClick());
    bool isYes = window->Ctrl()->GetClickBtn() == UICommon::UISimpleDialog::BTN_KIND::YES;
    PlaySE(isYes ? SYSTEM_SE::DECIDE : SYSTEM_SE::CANCEL);
    DateTime now = GameNetworkMgr::I()->GetDateTimeNow();
    if (isYes && (now < data.m_StartDate || data.m_EndDate < now)) co_await Tell("期間は終了しました。", canvas);
    else if (isYes && !data.m_Information_URL.empty()) {
        engine::Device::OpenUrl(data.m_Information_URL + std::to_string(UserParam::I()->UserData()->m_PlayerCode));
        PlaySE(SYSTEM_SE::SELECT);
    }
    window->Dispose();
}

}  // namespace OutGame
