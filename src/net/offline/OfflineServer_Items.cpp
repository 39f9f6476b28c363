// Presents, items and missions.
#include "engine/Clock.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/account.h"
#include "net/api/item.h"
#include "net/api/mission.h"
#include "net/api/present.h"
#include "net/offline/OfflineServer.h"
#include "player/UserParam.h"

using namespace webif;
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

void OfflineServer::Answer(const present::present_list::Request&) {
    auto& slot = m_Answers.ResPresentList();
    if (slot) return;
    auto& list = NewAnswer(slot).present_list = List<Shared<Present>>::Empty();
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

void OfflineServer::Answer(const present::get_present::Request&) {
    auto& result = NewAnswer(m_Answers.ResGetPresent());
    result.property = DebugCreateProperty();
    result.user_params = DebugCreateUserParam();
    result.user_rank = Player().user->user_rank;
}

// ---- Items

void OfflineServer::Answer(const item::item_list::Request&) {
    auto& slot = m_Answers.ResItemList();
    if (slot) return;
    auto& list = NewAnswer(slot).item_list;
    for (auto item : GameDataMgr::I()->GetDBItemList())
        if (!item->m_QuickFlag) AddRecord(list) = {item->m_Id, 1000000};
}
void OfflineServer::Answer(const item::item_use::Request&) { NewAnswer(m_Answers.ResItemUse()) = {Storage(), Vitality()}; }

// ---- Missions

void OfflineServer::Answer(const mission::progress::Request& request) {
    auto& list = NewAnswer(m_Answers.ResMissionProgress()).mission_list = List<Shared<Mission>>::Empty();
    bool isFirstBeginner = true;
    u64 k = 0;
    for (auto mission : GameDataMgr::I()->GetDBMissionList()) {
        u64 number = k++, type = FirstDigit(mission->m_Id);
        if (request.mission_type.value_or(type) != type) continue;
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

void OfflineServer::Answer(const mission::get_reward::Request& request) {
    auto& result = NewAnswer(m_Answers.ResMissionGetReward());
    auto& shown = m_Answers.ResMissionProgress();
    auto progress = shown ? shown->result->mission_list : List<Shared<Mission>>();
    for (auto& claim : request.reward_get_list)
        for (auto& m : progress) {
            auto mission =
                m->user_mission_id == claim->user_mission_id ? GameDataMgr::I()->GetDBMission(m->mission_id) : Row<DB::DBMission>();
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
