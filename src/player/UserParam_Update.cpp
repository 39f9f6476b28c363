// What the server tells about the account, its events, banners and counters.
#include "core/ByName.h"
#include "core/Global.h"
#include "core/TimeText.h"
#include "core/enums/EventPos.h"
#include "engine/Sort.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/QuestKind.h"
#include "net/Server.h"
#include "net/api/account.h"
#include "net/api/common.h"
#include "net/api/item.h"
#include "player/UserParam.h"
#include "player/localsave/LocalSave.h"

namespace User {
namespace {
DateTime Date(u64 number) { return DateTime::FromNumber(number); }
}  // namespace

// ---- The account ---------------------------------------------------------------------------------

void UserParam::UpdateUserInfo(const Shared<webif::account::user_info::Response>& response) {
    if (!response || !response->result) return Log::Error("userInfo=null");
    auto& info = *response->result;
    UpdateProperty(info.property);
    if (info.user) UpdateUser(*info.user);
    UpdateVitality(info.vitality);
    UpdateUserParam(info.user_params);
    SetTutorialEnd(*response);
    SetPushSettingList(info.push_notice_setting_list);
    if (info.user) m_UserData->m_UserExp = info.user->exp;
    SetEvents(*response);
    m_IsMarketPenalty = info.is_penalty == 1;
    HomeBadgeMarketNew = LocalSave::I()->IsBadge_MarketBanner();
    HomeBadgeMarketUnPaid = info.successful_bid_unpaid_count != 0;
    HomeBadgeQuest = info.is_quest_mention == 1;
    HomeBadgePresentCount = info.present_unreceived_count;
    HomeBadgeMenuCount = info.friend_unapproved_count;
    HomeBadgeBeginnerMissionCount = info.beginner_mission_unreceived_count;
    HomeBadgeMissionCount = info.mission_unreceived_count;
    IsArenaOpen = info.arena_start_date != 0 && info.arena_end_date != 0;
    if (IsArenaOpen) {
        m_ArenaStartDate = Date(info.arena_start_date);
        m_ArenaEndDate = Date(info.arena_end_date);
    }
}

void UserParam::UpdateProperty(const Shared<webif::common::property_t>& property) {
    if (!property) return Log::Error("property=null");
    m_UserData->m_PayCurrency = property->pay_currency;
    m_UserData->m_FreeCurrency = property->free_currency;
    m_UserData->m_Gold = property->gold;
}
void UserParam::UpdateUser(const webif::common::user_t& user) {
    auto& to = *m_UserData;
    to.m_UserId = user.user_id;
    to.m_Profile = user.user_profile;
    to.m_UserName = user.user_name;
    to.m_UserRank = static_cast<int>(user.user_rank);
    to.m_PlayerCode = user.player_code;
    to.m_TotalLoginNum = static_cast<int>(user.total_login_count);
    to.m_ContinuousLoginNum = static_cast<int>(user.continuous_login_count);
    to.m_GameStartDate = Date(user.game_start_date);
    to.m_LastLoginDate = Date(user.last_login_date);
}
void UserParam::UpdateUserParam(const Shared<webif::common::user_param_t>& userParam) {
    if (!userParam) return Log::Error("userParam=null");
    m_UserData->m_CharaNum = static_cast<int>(userParam->use_chara_storage);
    m_UserData->m_CharaStorageMax = static_cast<int>(userParam->max_chara_storage);
    m_UserData->m_FriendNum = static_cast<int>(userParam->use_friend_storage);
    m_UserData->m_FriendStorageMax = static_cast<int>(userParam->max_friend_storage);
}

void UserParam::SetTutorialEnd(const webif::account::user_info::Response& response) {
    auto& list = response.result->tutorial_list;
    if (list.IsNone()) return;
    m_IsEndTutorialStep = {};
    for (auto& entry : list) SetTutorialEndLocal(GameDataMgr::I()->GetDBTutorialStep(entry->tutorial_id));
}
void UserParam::SetPushSettingList(const List<Shared<webif::account::push_notice_setting_list_t>>& list) {
    for (auto& entry : list) {
        if (entry->setting_no >= 1 && entry->setting_no < m_IsPushSetting.size()) m_IsPushSetting[entry->setting_no] = entry->is_send != 0;
        else Log::Error("想定していないPUSH設定番号");
    }
}

void UserParam::UpdateUserRank(u64 userRank) {
    if (m_UserData->m_UserRank > static_cast<int>(userRank)) return Log::Error("ユーザランクが減少:", userRank);
    m_UserData->m_UserRank = static_cast<int>(userRank);
}
void UserParam::UpdateUserExp(u64 userExp) {
    if (userExp < m_UserData->m_UserExp) return Log::Error("ユーザーEXPが減少:", userExp);
    m_UserData->m_UserExp = userExp;
}

void UserParam::SetUserItemData(const Shared<webif::item::item_list::Response>& response) {
    if (!response || !response->result || response->result->item_list.IsNone()) return Log::Error("itemList=null");
    m_UserData->m_UserItemList.clear();
    for (auto& item : response->result->item_list) m_UserData->m_UserItemList.push_back({item->item_id, item->item_num});
}

void UserParam::SetAchievedQuestChallengeId(const List<u64>& ids) {
    m_AchievedQuestChallengeId = {};
    std::copy_n(ids.begin(), std::min(ids.size(), m_AchievedQuestChallengeId.size()), m_AchievedQuestChallengeId.begin());
}
void UserParam::AddAchievedQuestChallengeId(const List<u64>& ids) {
    for (size_t i = 0; i < std::min(ids.size(), m_AchievedQuestChallengeId.size()); ++i)
        if (ids[i] != 0) m_AchievedQuestChallengeId[i] = ids[i];
}

// A kaiju that serves only as material for inheriting skills is no news.
void UserParam::OnHomeBadgeChara(const Shared<webif::common::reward_info_t>& rewardInfo) {
    if (!rewardInfo) return;
    for (auto& chara : rewardInfo->get_chara_list) {
        auto param = GameDataMgr::I()->GetDBCharaParam(chara->chara_param_id);
        if (param && param->m_Race != Race::SkillInherit && chara->is_new_chara == 1) return OnHomeBadgeChara();
    }
}

// ---- Counters ------------------------------------------------------------------------------------

void UserParam::UpdateVitality(const Shared<webif::common::vitality_t>& v) {
    if (!v) return Log::Error("vitality=null");
    auto count = [](u64 n) { return static_cast<u32>(n); };
    m_UserVitality = {count(v->stamina),
                      count(v->max_stamina),
                      Date(v->stamina_recovery_date),
                      count(v->arena_count),
                      count(v->max_arena_count),
                      Date(v->arena_count_recovery_date),
                      count(v->dna_quest_count),
                      count(v->max_dna_quest_count),
                      Date(v->dna_quest_count_recovery_date),
                      count(v->strengthen_factor_quest_count),
                      count(v->max_strengthen_factor_quest_count),
                      Date(v->strengthen_factor_count_recovery_date)};
}

void UserParam::UpdateStamina(u32 stamina) {
    auto& v = m_UserVitality;
    DateTime now = Server::Now();
    u64 back = UserVitality::RecoveredStamina(v.m_StaminaRecoveryDate, now);
    v.m_StaminaRecoveryDate =
        v.m_Stamina >= v.m_MaxStamina ? now : UserVitality::StaminaDate(v.m_StaminaRecoveryDate, static_cast<double>(back));
    v.m_Stamina = stamina;
}

u64 UserVitality::RecoveredStamina(const DateTime& since, const DateTime& now) {
    return static_cast<u64>(std::max<s64>((now - since).Ticks(), 0) / TimeSpan::PerMinute / Global::StaminaRecovaryMinute);
}
DateTime UserVitality::StaminaDate(const DateTime& since, double points) {
    return since.AddMinutes(points * Global::StaminaRecovaryMinute);
}
u32 UserVitality::GetaAssumedRecoveredStamina() const {
    if (m_Stamina >= m_MaxStamina || m_StaminaRecoveryDate == DateTime()) return m_Stamina;
    u64 back = RecoveredStamina(m_StaminaRecoveryDate, Server::Now());
    return static_cast<u32>(std::min<u64>(m_Stamina + back, m_MaxStamina));
}
TimeSpan UserVitality::NextStamina() const {
    constexpr s64 Each = Global::StaminaRecovaryMinute * TimeSpan::PerMinute;
    s64 since = (Server::Now() - m_StaminaRecoveryDate).Ticks() % Each;
    return TimeSpan((since < 0 ? 0 : Each) - since);
}

// ---- Events --------------------------------------------------------------------------------------

void UserParam::SetEvents(const webif::account::user_info::Response& response) {
    m_EventDataList.clear();
    for (auto& entry : response.result->event_list) {
        EventData event{entry->event_id, static_cast<EventType>(entry->event_type), Date(entry->start_date), Date(entry->end_date)};
        event.m_IsPeriodDisplay = !IsHiddenPeriod(event.m_StartDate, event.m_EndDate);
        m_EventDataList.push_back(event);
    }
}
std::vector<EventData> UserParam::GetEventDataList(EventPos pos) const {
    auto events = m_EventDataList;
    std::erase_if(events, [&](auto& e) { return Global::GetEventPos(e.m_EventType) != pos; });
    return events;
}
std::vector<EventData> UserParam::GetQuestEventDataList(QuestKind questKind) const {
    static constexpr ByName<QuestKind, EventPos> Positions = {{QuestKind::None, EventPos::None},
                                                              {QuestKind::Main, EventPos::MainQuest},
                                                              {QuestKind::Material, EventPos::MaterialQuest},
                                                              {QuestKind::Dna, EventPos::DnaQuest},
                                                              {QuestKind::Advent, EventPos::LimitedTimeQuest},
                                                              {QuestKind::NewCharacter, EventPos::LimitedTimeQuest},
                                                              {QuestKind::GrowthSupport, EventPos::LimitedTimeQuest},
                                                              {QuestKind::Tower, EventPos::None},
                                                              {QuestKind::Factor, EventPos::None}};
    if (questKind < QuestKind::None || questKind >= QuestKind::Num) return {};
    return GetEventDataList(Positions[questKind]);
}

// ---- Banners -------------------------------------------------------------------------------------

int CompareBanners(const BannerData& x, const BannerData& y) {
    auto rank = [](TransitionKind kind) {
        static constexpr TransitionKind Order[] = {TransitionKind::Market,      TransitionKind::Avoid,  TransitionKind::Quest,
                                                   TransitionKind::Arena,       TransitionKind::Tower,  TransitionKind::Labo,
                                                   TransitionKind::Information, TransitionKind::Browser};
        return std::find(std::begin(Order), std::end(Order), kind) - std::begin(Order);
    };
    auto minute = [](const DateTime& d) { return d.Ticks() / TimeSpan::PerMinute; };
    auto order = [](auto a, auto b) { return a < b ? -1 : a > b ? 1 : 0; };
    if (x.m_Priority != y.m_Priority) return order(y.m_Priority, x.m_Priority);
    if (minute(x.m_StartDate) != minute(y.m_StartDate)) return order(minute(y.m_StartDate), minute(x.m_StartDate));
    if (rank(x.m_TransitionKind) != rank(y.m_TransitionKind)) return order(rank(x.m_TransitionKind), rank(y.m_TransitionKind));
    return order(x.m_BannerId, y.m_BannerId);
}

void UserParam::UpdateBannerData(const Shared<webif::common::get_banner::Response>& response) {
    m_BannerDataList.clear();
    m_UnBannerDataList.clear();
    if (!response || response->result.IsNone()) return;
    std::vector<u64> marketBanners;
    for (auto& entry : response->result) {
        BannerData banner{entry->banner_id,        static_cast<TransitionKind>(entry->transition_kind),
                          entry->event_id,         entry->information_url,
                          entry->image_path,       entry->priority,
                          Date(entry->start_date), Date(entry->end_date)};
        bool isQuestionnaire = banner.m_Information_URL.find("?uid=") != std::string::npos;
        if (!isQuestionnaire && banner.m_TransitionKind == TransitionKind::Market) marketBanners.push_back(banner.m_BannerId);
        (isQuestionnaire ? m_UnBannerDataList : m_BannerDataList).push_back(std::move(banner));
    }
    engine::StableSort(m_BannerDataList, CompareBanners);
    LocalSave::I()->UpdateBadge_MarketBanner(marketBanners);
    HomeBadgeMarketNew = LocalSave::I()->IsBadge_MarketBanner();
}

}  // namespace User
