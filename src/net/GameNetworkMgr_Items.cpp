// The present box, the item bag and the missions.
#include "engine/Clock.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/account.h"
#include "net/api/item.h"
#include "net/api/mission.h"
#include "net/api/present.h"
#include "player/UserParam.h"

using engine::Random;

namespace {

using Present = webif::present::present_list::Response::result_t::present_list_t;
using Mission = webif::mission::progress::Response::result_t::mission_list_t;

// Any but the first row, which some tables keep for "nothing". 0 when there is no such row.
template <class T>
u64 AnyId(const Table<T>& table) {
    auto row = table.At(Random::Range(1, static_cast<int>(table.size())));
    return row ? row->m_Id : 0;
}

DateTime SomeTimeSoon() {
    DateTime now = engine::Time::DeviceNow();
    switch (Random::Range(1, 5)) {
        case 1: return now.AddSeconds(Random::Range(10, 60));
        case 2: return now.AddMinutes(Random::Range(5, 15));
        case 3: return now.AddHours(Random::Range(1, 10));
        default: return now.AddDays(Random::Range(0, 10));
    }
}

u64 FirstDigit(u64 n) {
    while (n >= 10) n /= 10;
    return n;
}

}  // namespace

// ---- Presents

void GameNetworkMgr::RequestPresentList() {
    if (IsOfflineMode()) DebugCreatePresentList();
    else Send(webif::present::present_list::Request(), m_ResPresentList);
}

void GameNetworkMgr::RequestGetPresent(const List<u64>& getPresentIdList) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResGetPresent);
        result.property = DebugCreateProperty();
        result.user_params = DebugCreateUserParam();
        if (m_ResUserInfo) result.user_rank = m_ResUserInfo->result->user->user_rank;
        return;
    }
    if (getPresentIdList.empty()) return Log::Error("getPresentIdList==null or getPresentIdList.Count <= 0");
    webif::present::get_present::Request request;
    request.present_get_list = RecordsOf(getPresentIdList, &webif::present::get_present::Request::present_get_list_t::present_id);
    Send(request, m_ResGetPresent, {::ResultCode::E0301});
}

// ---- Items

void GameNetworkMgr::RequestItemList() {
    if (IsOfflineMode()) DebugItemList();
    else Send(webif::item::item_list::Request(), m_ResItemList);
}

void GameNetworkMgr::RequestItemUse(u64 item_id) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResItemUse);
        NewRecord(result.user_params);
        NewRecord(result.vitality);
        return;
    }
    webif::item::item_use::Request request;
    request.item_id = item_id;
    request.item_num = 1;
    Send(request, m_ResItemUse, {::ResultCode::E9005});
}

// ---- Missions

void GameNetworkMgr::RequestMissionProgress(MissionType missionType) {
    if (IsOfflineMode()) return DebugMissionProgress(missionType);
    webif::mission::progress::Request request;
    if (missionType != MissionType::None) request.mission_type = static_cast<u64>(Idx(missionType));
    Send(request, m_ResMissionProgress);
}

void GameNetworkMgr::RequestMissionGetReward(const List<u64>& getUserMissonId) {
    if (IsOfflineMode()) return DebugMissionGetReward(getUserMissonId);
    if (getUserMissonId.empty()) return Log::Error("getUserMissonId==null or getUserMissonId.Count <= 0");
    webif::mission::get_reward::Request request;
    request.reward_get_list = RecordsOf(getUserMissonId, &webif::mission::get_reward::Request::reward_get_list_t::user_mission_id);
    Send(request, m_ResMissionGetReward, {::ResultCode::E0701});
}

// ---- Offline

Shared<webif::common::property_t> GameNetworkMgr::DebugCreateProperty() const {
    auto property = Shared<webif::common::property_t>::Make();
    property->gold = 123456789;
    property->free_currency = 7777;
    property->pay_currency = 1234;
    return property;
}

Shared<webif::common::user_param_t> GameNetworkMgr::DebugCreateUserParam() const {
    return Shared<webif::common::user_param_t>::Make(webif::common::user_param_t{10, 50, 10, 50});
}

void GameNetworkMgr::DebugCreatePresentList() {
    if (m_ResPresentList) return;
    auto& list = NewAnswer(m_ResPresentList).present_list = List<Shared<Present>>::Empty();
    auto* data = GameDataMgr::I();
    for (u32 i = 1, n = static_cast<u32>(Random::Range(1, 300)); i <= n; ++i) {
        auto type = static_cast<RewardType>(Random::Range(0, Idx(RewardType::Num)));
        Present p;
        switch (type) {
            case RewardType::Currency: p.reward_num = i * 100; break;
            case RewardType::Gold: p.reward_num = i * 10000; break;
            case RewardType::Item:
                p.variable_id = AnyId(data->GetDBItemList());
                p.reward_num = i + 5;
                break;
            case RewardType::Character:
                p.variable_id = AnyId(data->GetDBCharaParamList());
                p.reward_num = 1;
                p.rarity = static_cast<u32>(Random::Range(0, 6));
                p.level = static_cast<u32>(Random::Range(1, 40));
                break;
            case RewardType::Dna:
                p.variable_id = AnyId(data->GetDBCharaParamList());
                p.reward_num = i + 50;
                break;
            case RewardType::DioramaItem:
                p.variable_id = AnyId(data->GetDBDioramaItemList());
                p.reward_num = i + 60;
                break;
            case RewardType::DioramaProduct:
                p.variable_id = AnyId(data->GetDBDioramaProductList());
                p.reward_num = i + 60;
                break;
            default: continue;
        }
        bool isMoney = type == RewardType::Currency || type == RewardType::Gold;
        if (!isMoney && p.variable_id == 0) continue;
        p.present_id = i;
        p.reward_type = static_cast<u64>(Idx(type));
        p.comment_type = static_cast<u32>(Random::Range(1, 6));
        p.comment_replace = std::to_string(Random::Range(1, 10));
        p.receipt_date = SomeTimeSoon().ToNumber();
        AddRecord(list) = p;
    }
}

void GameNetworkMgr::DebugItemList() {
    if (m_ResItemList) return;
    auto& list = NewAnswer(m_ResItemList).item_list;
    for (auto item : GameDataMgr::I()->GetDBItemList())
        if (!item->m_QuickFlag) AddRecord(list) = {item->m_Id, 1000000};
}

void GameNetworkMgr::DebugMissionProgress(MissionType missionType) {
    auto& list = NewAnswer(m_ResMissionProgress).mission_list = List<Shared<Mission>>::Empty();
    bool isFirstBeginner = true;
    u64 k = 0;
    for (auto mission : GameDataMgr::I()->GetDBMissionList()) {
        u64 number = k++, type = FirstDigit(mission->m_Id);
        if (missionType != MissionType::None && type != static_cast<u64>(Idx(missionType))) continue;
        Mission& m = AddRecord(list);
        m.mission_type = type;
        m.user_mission_id = number;
        m.mission_id = mission->m_Id;
        bool isBeginner = type == static_cast<u64>(Idx(MissionType::Beginner));
        m.mission_status = isBeginner && std::exchange(isFirstBeginner, false) ? 2 : static_cast<u64>(Random::Range(1, 3));
        m.mission_progress_value = m.mission_status == 2
                                       ? mission->m_TargetValue
                                       : static_cast<u64>(ToInt(Random::Range(0.0f, static_cast<float>(mission->m_TargetValue))));
    }
}

void GameNetworkMgr::DebugMissionGetReward(const List<u64>& ids) {
    auto& result = NewAnswer(m_ResMissionGetReward);
    auto progress = m_ResMissionProgress ? m_ResMissionProgress->result->mission_list : List<Shared<Mission>>();
    for (u64 id : ids)
        for (auto& m : progress) {
            auto mission = m->user_mission_id == id ? GameDataMgr::I()->GetDBMission(m->mission_id) : Row<DB::DBMission>();
            if (!mission) continue;
            auto details = GameDataMgr::I()->GetDBRewardDetailListFromRewardId(mission->m_RewardId);
            if (details.empty()) continue;
            result.reward_list = DebugCreateRewardInfo(*details[0]);
            break;
        }
    result.property = DebugCreateProperty();
    result.user_params = DebugCreateUserParam();
    result.user_rank = static_cast<u64>(User::UserParam::I()->UserRank());
}
