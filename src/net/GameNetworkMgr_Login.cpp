// Opening a session, and the day's bonuses.
#include "core/ServiceEndStatus.h"
#include "engine/Device.h"
#include "masterdata/DBLoginBonus.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/login.h"
#include "player/UserParam.h"
#include "player/localsave/LocalSave.h"
#include "system/ZelkDevice.h"

using engine::NextFrame;
using engine::Routine;

void GameNetworkMgr::RequestLoginGetResourceUrl() {
    if (IsOfflineMode()) return;
    Send(webif::login::get_resource_url::Request(), m_ResLoginGetResourceUrl, {}, true, false);
    m_IsRequestetResourceUrlAPI = true;  // a service that has ended still lets the client start from what it has
}

void GameNetworkMgr::RequestLoginNance() {
    if (!IsOfflineMode()) Send(webif::login::nance::Request(), m_ResLoginNance, {}, true, false);
}

Routine GameNetworkMgr::RequestLogin() {
    if (IsOfflineMode() || ServiceEndStatus::IsRefundEnded()) co_return;
    webif::login::login::Request request;
    if (IsInitialLogin()) {
        RequestLoginNance();
        while (!IsConnected()) {
            if (m_Request->isHttpError()) co_return;
            co_await NextFrame();
        }
        if (ServiceEndStatus::IsRefundEnded()) co_return;
        if (m_ResLoginNance && m_ResLoginNance->result) request.nance = m_ResLoginNance->result->nance;
        request.platform_user_id = ZelkDevice::I()->getAndroidId();
    }
    request.user_key = LocalSave::I()->GetUserKey(m_AccessPoint);
    request.country_code = "JP";
    request.currency_code = "JPY";
    request.device_token = User::UserParam::I()->DeviceToken;
    request.ad_id = AdvertisingId();

    m_SessionId.clear();
    Send(request, m_ResLogin, {::ResultCode::E0102}, true, false);
    m_IsDateLineRequest = true;
    while (!IsConnected()) {
        if (m_Request->isHttpError() || IsApiError()) co_return;
        co_await NextFrame();
    }
    if (ServiceEndStatus::IsRefundEnded() || !m_ResLogin || !m_ResLogin->result) co_return;  // nobody answered: what there is is old
    auto user = m_ResLogin->result->user;
    if (!user || user->user_key.IsNone()) {
        ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::ServiceEnded);
        co_return;
    }
    m_SessionId = m_ResLogin->session_id;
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

void GameNetworkMgr::RequestLoginBonus() {
    if (IsOfflineMode()) DebugLoginBonus();
    else Send(webif::login::login_bonus::Request(), m_ResLoginBonus);
}

// ---- Offline

void GameNetworkMgr::DebugLoginBonus() {
    if (m_ResLoginBonus) return;
    auto& list = NewAnswer(m_ResLoginBonus).bonus_list = List<Shared<webif::login::login_bonus::Response::result_t::bonus_list_t>>::Empty();
    for (auto bonus : GameDataMgr::I()->GetDBLoginBonusList()) {
        auto details = GameDataMgr::I()->GetDBRewardDetailListFromRewardId(bonus->m_RewardId);
        if (details.empty()) continue;
        auto& entry = AddRecord(list);
        entry.bonus_type = static_cast<u64>(Idx(bonus->m_BonusType));
        entry.bonus_id = bonus->m_Id;
        entry.progress_count = details[0]->m_TargetCount;
        entry.reward_list = DebugCreateRewardInfo(*details[0]);
        entry.display_end_date = 20190116140000;
    }
}

Shared<webif::common::reward_info_t> GameNetworkMgr::DebugCreateRewardInfo(const DB::DBRewardDetail& detail) const {
    auto reward = Shared<webif::common::reward_info_t>::Make();
    u64 count = detail.m_RewardNum, id = detail.m_VariableId;
    switch (detail.m_RewardType) {
        case RewardType::Currency: reward->get_free_currency = count; break;
        case RewardType::Gold: reward->get_coin = count; break;
        case RewardType::Item: AddRecord(reward->get_item_list) = {id, count}; break;
        case RewardType::Character: AddRecord(reward->get_chara_list) = {id, 1, 1, 0}; break;
        case RewardType::Dna: AddRecord(reward->get_dna_list) = {id, count}; break;
        default: break;
    }
    return reward;
}
