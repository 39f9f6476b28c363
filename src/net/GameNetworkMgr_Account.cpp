// What serves several screens, and the player's own account.
#include "core/Settings.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/account.h"
#include "player/UserParam.h"
#include "system/ZelkDevice.h"

namespace {

using UserInfo = webif::account::user_info::Response::result_t;

// The events of the Offline client: all that the quests know, each open for longer than the one before.
List<Shared<UserInfo::event_list_t>> AllEvents(const DateTime& now) {
    struct Fixed {
        u64 type;
        std::vector<u64> ids;
    };
    static const Fixed fixed[] = {
        {1, {1000001, 1000002, 1000005, 1000006, 1000007, 1000010, 1000011, 1000012, 1000022, 1000025}},
        {2, {2000001, 2000002}},
        {3, {3000001, 3000002}},
        {4, {4000001}},
        {5, {5000001}},
        {10, {10000001}},
        {26, {26000001}},
    };
    List<Shared<UserInfo::event_list_t>> events;
    auto add = [&](u64 id, u64 type) {
        for (auto& e : events)
            if (e->event_id == id) return;
        double days = 30 + static_cast<double>(events.size());
        AddRecord(events) = {id, type, now.AddDays(-1).ToNumber(), now.AddDays(days).ToNumber()};
    };
    for (auto& f : fixed)
        for (u64 id : f.ids) add(id, f.type);
    for (auto quest : GameDataMgr::I()->GetTable<DB::DBQuestHeadline>())
        if (quest->m_EventID >= 3000000 && quest->m_EventID <= 5999999) add(quest->m_EventID, 3);
    return events;
}

}  // namespace

// ---- common

void GameNetworkMgr::RequestGetTransaction() {
    if (IsOfflineMode()) NewAnswer(m_ResGetTransaction).transaction_id = 1;
    else Send(webif::common::get_transaction::Request(), m_ResGetTransaction);
}

void GameNetworkMgr::RequestDateLineUpdate() {
    if (IsOfflineMode()) return NewRecord(m_ResDateLineUpdate);
    Send(webif::common::date_line_update::Request(), m_ResDateLineUpdate);
    m_IsDateLineRequest = true;
}

void GameNetworkMgr::RequestGetBanner() {
    if (!IsOfflineMode()) return Send(webif::common::get_banner::Request(), m_ResGetBanner);
    NewRecord(m_ResGetBanner);
    for (u64 i = 0; i < 9; ++i) {
        auto& banner = AddRecord(m_ResGetBanner->result);
        u64 kind = i + 1;
        banner.banner_id = 10001 + i;
        banner.transition_kind = kind;
        banner.image_path = "UI/MainHome/Materials/img_ui_MainHome_Banner_00";
        if (kind <= 4) banner.event_id = kind * 1000000 + kind;
        else if (kind == Idx(TransitionKind::Browser)) banner.information_url = Settings::Get("information_site", "https://game.invalid/");
        else banner.information_url = "Information/news_04_001.html";
    }
}

void GameNetworkMgr::RequestSetMoveAccount(const std::string& pass) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResSetMoveAccount);
        result.player_code = 123456;
        result.password = pass;
        return;
    }
    webif::common::set_move_account::Request request;
    request.password = pass;
    using enum ::ResultCode;
    Send(request, m_ResSetMoveAccount, {E1301, E1302, E1306});
}

void GameNetworkMgr::RequestExecMoveAccount(u64 playerCode, const std::string& pass) {
    if (IsOfflineMode()) {
        NewAnswer(m_ResExecMoveAccount).user_key = "tupatupa";
        return;
    }
    webif::common::exec_move_account::Request request;
    request.player_code = playerCode;
    request.password = pass;
    request.platform_user_id = ZelkDevice::I()->getAndroidId();
    request.ad_id = AdvertisingId();
    using enum ::ResultCode;
    Send(request, m_ResExecMoveAccount, {E9000, E9010, E1305, E1306, E1307, E1308}, true, false);
}

// ---- account

void GameNetworkMgr::RequestUserInfo() {
    if (!IsOfflineMode()) return Send(webif::account::user_info::Request(), m_ResUserInfo);
    if (m_ResUserInfo) return;
    constexpr u32 Rank = 40;
    auto rank = GameDataMgr::I()->GetDBUserRank(Rank);
    DateTime now = GetDateTimeNow();
    auto& info = NewAnswer(m_ResUserInfo);
    NewRecord(info.user);
    info.user->user_rank = Rank;
    info.user->exp = rank ? rank->m_TotalExp : 0;
    info.user->user_name = User::UserParam::I()->UserName();  // those of a new player
    info.user->user_profile = User::UserParam::I()->UserProfile();
    info.user->game_start_date = info.user->last_login_date = now.ToNumber();
    info.user->total_login_count = info.user->continuous_login_count = 1;
    NewRecord(info.vitality);
    info.vitality->max_stamina = rank ? rank->m_MaxAP : 0;
    info.vitality->stamina = info.vitality->max_stamina - std::min<u64>(2, info.vitality->max_stamina);
    info.vitality->stamina_recovery_date = now.ToNumber();
    info.vitality->dna_quest_count = 1;
    info.vitality->max_dna_quest_count = 4;
    info.vitality->strengthen_factor_quest_count = 1;
    info.vitality->max_strengthen_factor_quest_count = 5;
    NewRecord(info.property);
    info.property->gold = 500000;
    info.property->free_currency = 10000;
    NewRecord(info.user_params);
    info.event_list = AllEvents(now);
}

void GameNetworkMgr::RequestNameEdit(const std::string& userName) {
    if (IsOfflineMode()) {
        if (m_ResUserInfo) m_ResUserInfo->result->user->user_name = userName;
        return;
    }
    webif::account::name_edit::Request request;
    request.user_name = userName;
    Send(request, m_ResUserEdit, {::ResultCode::E9003});
}

void GameNetworkMgr::RequestProfileEdit(const std::string& userProfile) {
    if (IsOfflineMode()) {
        if (m_ResUserInfo) m_ResUserInfo->result->user->user_profile = userProfile;
        return;
    }
    webif::account::profile_edit::Request request;
    request.user_profile = userProfile;
    Send(request, m_ResProfileEdit, {::ResultCode::E9003});
}

void GameNetworkMgr::RequestTutorialStep(TutorialStep step, u64 targetCount) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResTutorialStep);
        NewRecord(result.reward_list);
        return;
    }
    if (step == TutorialStep::None) return Log::Error("不正なチュートリアルステップ");
    u64 id = GameDataMgr::I()->GetDBTutorialId(step);
    if (id == 0) return Log::Error("チュートリアルデータが設定されていない:", step);
    User::UserParam::I()->OnEndTutorial(step);
    webif::account::tutorial_step::Request request;
    AddRecord(request.tutorial_list) = {id, targetCount};
    Send(request, m_ResTutorialStep);
}

void GameNetworkMgr::RequestPushNoticeSetting(const OrderedMap<PushSettingNo, bool>& settingList) {
    auto settings = List<Shared<webif::account::push_notice_setting_list_t>>::Empty();
    for (auto& [no, isOn] : settingList) AddRecord(settings) = {static_cast<u32>(Idx(no)), isOn ? 1u : 0u};
    if (IsOfflineMode()) {
        NewAnswer(m_ResPushNoticeSetting).push_notice_setting_list = settings;
        return;
    }
    webif::account::push_notice_setting::Request request;
    request.push_notice_setting_list = settings;
    Send(request, m_ResPushNoticeSetting);
}

void GameNetworkMgr::RequestWarningBrowsing() {
    if (IsOfflineMode()) NewRecord(m_ResWarningBrowsing);
    else Send(webif::account::warning_browsing::Request(), m_ResWarningBrowsing);
}
