// Opening a session, and the day's bonuses.
#include "engine/Device.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/api/login.h"
#include "player/UserParam.h"
#include "player/localsave/LocalSave.h"
#include "system/ZelkDevice.h"

using namespace webif::login;

// A service that has ended still lets the client start from what it has.
void GameNetworkMgr::RequestLoginGetResourceUrl() {
    Send(get_resource_url::Request(), {.isCheckDateChange = false, .isRequestetResourceUrlAPI = true});
}
void GameNetworkMgr::RequestLoginNance() { Send(nance::Request(), {.isCheckDateChange = false}); }

// The caller asks WaitReply how it ended. A success without a user means that the service has.
engine::Routine GameNetworkMgr::RequestLogin() {
    if (IsOfflineMode()) co_return;
    if (ServiceEndStatus::IsRefundEnded()) {
        m_Parts->line.StartNothing();
        co_return;
    }
    login::Request request;
    if (IsInitialLogin()) {
        RequestLoginNance();
        if (!co_await WaitReply()) co_return;
        request.nance = ResLoginNance()->result->nance;
        request.platform_user_id = ZelkDevice::I()->getAndroidId();
    }
    request.user_key = LocalSave::I()->GetUserKey(m_AccessPoint);
    request.country_code = "JP";
    request.currency_code = "JPY";
    request.device_token = User::UserParam::I()->DeviceToken;
    request.ad_id = AdvertisingId();

    auto& sessionId = m_Parts->session.m_SessionId;
    sessionId.clear();
    Send(request, {.codes = {::ResultCode::E0102}, .isCheckDateChange = false, .isDateLineRequest = true});
    if (!co_await WaitReply()) co_return;
    if (ServiceEndStatus::IsRefundEnded()) co_return;  // nobody answered: what there is is old
    auto& result = ResLogin()->result;
    auto user = result ? result->user : nullptr;
    if (!user || user->user_key.IsNone()) {
        ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::ServiceEnded);
        co_return;
    }
    sessionId = ResLogin()->session_id;
    auto* save = LocalSave::I();
    if (!save->IsExistUserKey(m_AccessPoint)) SetUserKey(user->user_key);
    if (!save->IsExistPlayerCode(m_AccessPoint)) SetPlayerCode(user->player_code);
    User::UserParam::I()->UpdateUser(*user);
    engine::Device::SetAttributionParameter("app_user_id", std::to_string(user->user_id));
    if (IsToDayFirstLogin()) ResetOneDayFlag();
    save->SetLastLoginDateString(m_AccessPoint, User::UserParam::I()->UserData()->m_LastLoginDate.Format("yyyyMMddHHmmss"));
}

// What the attribution service answers at once, else none: a request does not wait for it.
Text GameNetworkMgr::AdvertisingId() {
    auto answer = std::make_shared<Text>();
    engine::Device::RequestAdvertisingId([answer](const std::string& id) {
        Log::Info("googleAdId: ", id.size(), " characters");
        *answer = id;
    });
    return *answer;
}

void GameNetworkMgr::RequestLoginBonus() { Send(login_bonus::Request()); }
