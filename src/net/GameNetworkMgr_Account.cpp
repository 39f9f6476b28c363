// What serves several screens, and the player's own account.
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/account.h"
#include "player/UserParam.h"
#include "system/ZelkDevice.h"

using enum ResultCode;

// ---- common

void GameNetworkMgr::RequestGetTransaction() { Send(webif::common::get_transaction::Request()); }
// The isDateLineRequest option marks this request for Send as the date line update itself, which
// the plain requests beside it do not do.
void GameNetworkMgr::RequestDateLineUpdate() { Send(webif::common::date_line_update::Request(), {.isDateLineRequest = true}); }
void GameNetworkMgr::RequestGetBanner() { Send(webif::common::get_banner::Request()); }

void GameNetworkMgr::RequestSetMoveAccount(const std::string& pass) {
    webif::common::set_move_account::Request request;
    request.password = pass;
    Send(request, {.codes = {E1301, E1302, E1306}});
}

// Besides the player code and password, the request carries the Android id and the advertising id
// of the device it is sent from. It is sent with isCheckDateChange off, unlike the other requests
// here, which leave that option at its default.
void GameNetworkMgr::RequestExecMoveAccount(u64 playerCode, const std::string& pass) {
    webif::common::exec_move_account::Request request;
    request.player_code = playerCode;
    request.password = pass;
    request.platform_user_id = ZelkDevice::I()->getAndroidId();
    request.ad_id = AdvertisingId();
    Send(request, {.codes = {E9000, E9010, E1305, E1306, E1307, E1308}, .isCheckDateChange = false});
}

// ---- account

void GameNetworkMgr::RequestUserInfo() { Send(webif::account::user_info::Request()); }

void GameNetworkMgr::RequestNameEdit(const std::string& userName) {
    webif::account::name_edit::Request request;
    request.user_name = userName;
    Send(request, {.codes = {E9003}});
}

void GameNetworkMgr::RequestProfileEdit(const std::string& userProfile) {
    webif::account::profile_edit::Request request;
    request.user_profile = userProfile;
    Send(request, {.codes = {E9003}});
}

// Online, a None step or a step without a tutorial id ends in SendNothing and no request goes out.
// None is tested first so that it gets its own message.
void GameNetworkMgr::RequestTutorialStep(TutorialStep step, u64 targetCount) {
    u64 id = GameDataMgr::I()->GetDBTutorialId(step);
    if (!IsOfflineMode()) {
        if (step == TutorialStep::None) return SendNothing("不正なチュートリアルステップ", true);
        if (id == 0) return SendNothing(Str("チュートリアルデータが設定されていない:", step), true);  // it stays unfinished
        // The local player is updated before the request is sent, without waiting for the server's
        // answer. The two checks above must come first, or a step the server never hears of would
        // count as finished here.
        User::UserParam::I()->OnEndTutorial(step);
    }
    webif::account::tutorial_step::Request request;
    AddRecord(request.tutorial_list) = {id, targetCount};
    Send(request);
}

void GameNetworkMgr::RequestPushNoticeSetting(const OrderedMap<PushSettingNo, bool>& settingList) {
    webif::account::push_notice_setting::Request request;
    // The list is set explicitly, so the field holds a real empty list even when settingList has
    // no entries.
    request.push_notice_setting_list = decltype(request.push_notice_setting_list)::Empty();
    // The setting's index and a number for the switch form one record: index 3 turned on becomes
    // {3, 1}, turned off {3, 0}.
    for (auto& [no, isOn] : settingList) AddRecord(request.push_notice_setting_list) = {static_cast<u32>(Idx(no)), isOn ? 1u : 0u};
    Send(request);
}

void GameNetworkMgr::RequestWarningBrowsing() { Send(webif::account::warning_browsing::Request()); }
