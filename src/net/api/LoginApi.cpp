#include "net/api/LoginApi.h"
#include "core/ZelkDevice.h"
#include "engine/Device.h"
#include "net/ApiFamily_Send.h"
#include "net/api/login.h"
#include "player/UserParam.h"
#include "player/localsave/LocalSave.h"

using namespace webif::login;

// A service that has ended still lets the client start from what it has.
void LoginApi::RequestLoginGetResourceUrl() {
    Send(get_resource_url::Request(), {.isCheckDateChange = false, .isRequestetResourceUrlAPI = true});
}
// Once the refund period is known to be over, the title shows by itself what is left.
void LoginApi::RequestLoginNance() {
    Send(nance::Request(), {.isCheckDateChange = false, .isRequestetResourceUrlAPI = ServiceEndStatus::IsRefundEnded()});
}

// The caller asks WaitReply how it ended. A success without a user means that the service has. It is asked then, too: only a reply
// with a user ends that phase.
engine::Routine LoginApi::RequestLogin() {
    if (m_Net->IsOfflineMode()) co_return;
    login::Request request;
    if (m_Net->IsInitialLogin()) {
        RequestLoginNance();
        if (!co_await m_Net->WaitReply()) co_return;
        request.nance = ResLoginNance()->result->nance;
        request.platform_user_id = ZelkDevice::I()->getAndroidId();
    }
    request.user_key = LocalSave::I()->GetUserKey(m_Net->CrntAccessPoint());
    request.country_code = "JP";
    request.currency_code = "JPY";
    request.device_token = User::UserParam::I()->DeviceToken;
    request.ad_id = AdvertisingId();

    auto& sessionId = m_Parts->session.m_SessionId;
    sessionId.clear();
    Send(request, {.codes = {::ResultCode::E0102},
                   .isCheckDateChange = false,
                   .isDateLineRequest = true,
                   .isRequestetResourceUrlAPI = ServiceEndStatus::IsRefundEnded()});
    if (!co_await m_Net->WaitReply()) co_return;
    auto& result = ResLogin()->result;
    auto user = result ? result->user : nullptr;
    if (!user || user->user_key.IsNone()) {
        if (!ServiceEndStatus::IsOver()) ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::ServiceEnded);
        co_return;
    }
    ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::OnService);  // whatever said otherwise was mistaken
    sessionId = ResLogin()->session_id;
    auto* save = LocalSave::I();
    if (!save->IsExistUserKey(m_Net->CrntAccessPoint())) m_Net->SetUserKey(user->user_key);
    if (!save->IsExistPlayerCode(m_Net->CrntAccessPoint())) m_Net->SetPlayerCode(user->player_code);
    User::UserParam::I()->UpdateUser(*user);
    engine::Device::SetAttributionParameter("app_user_id", std::to_string(user->user_id));
    if (m_Net->IsToDayFirstLogin()) m_Net->ResetOneDayFlag();
    save->SetLastLoginDateString(m_Net->CrntAccessPoint(), User::UserParam::I()->UserData()->m_LastLoginDate.Format("yyyyMMddHHmmss"));
}

void LoginApi::RequestLoginBonus() { Send(login_bonus::Request()); }
