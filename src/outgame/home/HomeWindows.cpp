#include "outgame/home/HomeWindows.h"

#include "core/SystemSE.h"
#include "engine/Device.h"
#include "net/GameNetworkMgr.h"
#include "net/api/AccountApi.h"
#include "player/UserParam.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/dialogs/Ask.h"

using engine::Routine;
using UICommon::Tell;
using User::UserParam;

namespace OutGame {
namespace {

constexpr char s_MarketWarningStr[] =
    "【警告】\nあなたは短期間の間に\n大量の落札キャンセルを行っています。\nペナルティとして一時的にマーケットへの\n入場を制限する場合があり"
    "ますのでご了承ください。";
constexpr char s_MarketLockStr[] = "あなたは一時的に\nマーケットへの入場が制限されています。";
constexpr char s_MarketBidLimitOpenStr[] = "マーケットの入札額制限が解除されました。\n荒らし対策へのご協力ありがとうございました！";
constexpr char s_ArenaOpenInfoStr[] = "メインクエスト ACT2-5 を\nクリアすると解放されます。";

}  // namespace

Routine ArenaOpenInfo(Canvas canvas) { return Tell(canvas, s_ArenaOpenInfoStr); }
Routine OpneMarketLockWindow(Canvas canvas) {
    PlaySE(SYSTEM_SE::CANCEL);
    co_await Tell(canvas, s_MarketLockStr);
}
Routine OpneMarketWarningWindow(Canvas canvas) {
    co_await Tell(canvas, s_MarketWarningStr);
    GameNetworkMgr::I()->Account()->RequestWarningBrowsing();
    static_cast<void>(co_await GameNetworkMgr::I()->WaitReply());  // unread, it shows again
}
Routine OpenMarketBidLmitOpenWindow(Canvas canvas) {
    co_await Tell(canvas, s_MarketBidLimitOpenStr);
    UserParam::I()->MarketBidPriceLimitOpen = false;
}

// Leads to the questionnaire, whose address ends in "?uid=".
Routine OpenChooseBrowserWindow(std::string pfb_path, std::string title, User::BannerData data, Canvas canvas) {
    bool isYes = co_await UICommon::Ask(canvas, {.m_Title = title, .m_Path = pfb_path});
    DateTime now = GameNetworkMgr::I()->GetDateTimeNow();
    if (isYes && (now < data.m_StartDate || data.m_EndDate < now)) co_await Tell(canvas, "期間は終了しました。");
    else if (isYes && !data.m_Information_URL.empty()) {
        engine::Device::OpenUrl(data.m_Information_URL + std::to_string(UserParam::I()->UserData()->m_PlayerCode));
        PlaySE(SYSTEM_SE::SELECT);
    }
}

}  // namespace OutGame
