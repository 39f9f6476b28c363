// Five towers, open for a week.
#include "engine/Clock.h"
#include "masterdata/DBReward.h"
#include "masterdata/DBTower.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/account.h"
#include "net/api/tower.h"
#include "net/offline/OfflineServer.h"

using namespace webif::tower;

void OfflineServer::Answer(const home::Request&) {
    auto& slot = m_Answers.ResTowerHome();
    if (slot) return;
    auto& list = NewAnswer(slot).tower_list;
    auto& towers = GameDataMgr::I()->GetDBTowerList();
    DateTime now = engine::Time::DeviceNow();
    for (s64 i = 1; i <= 5; ++i)
        if (auto tower = towers.At(static_cast<s64>(towers.size()) - i))
            AddRecord(list) = {tower->m_Id, now.ToNumber(), now.AddDays(7).ToNumber(), 0};
}

void OfflineServer::Answer(const select_tower::Request& request) {
    auto& slot = m_Answers.ResTowerHome();
    if (!slot) return;
    auto& list = slot->result->tower_list;
    auto tower = std::find_if(list.begin(), list.end(), [&](auto& t) { return t->tower_id == request.tower_id; });
    if (tower != list.end()) (*tower)->status = 1;
}

void OfflineServer::Answer(const mission_point_progress::Request&) {
    auto& list = NewAnswer(m_Answers.ResTowerMissionPointProgress()).mission_point_reward_list;
    for (auto reward : GameDataMgr::I()->GetDBTowerMissionPointRewardList()) {
        bool isReached = list.size() < 3;
        AddRecord(list) = {reward->m_TowerId, reward->m_Id, reward->m_Id, isReached ? 2u : 1u};
    }
}

void OfflineServer::Answer(const get_mission_point_reward::Request& request) {
    auto& result = NewAnswer(m_Answers.ResTowerGetMissionPointReward());
    auto& shown = m_Answers.ResTowerMissionPointProgress();
    auto isShown = [&](u64 id) {
        if (!shown) return false;
        auto& list = shown->result->mission_point_reward_list;
        return std::any_of(list.begin(), list.end(), [id](auto& point) { return point->user_tower_mission_point_reward_id == id; });
    };
    for (auto& claim : request.reward_get_list) {
        u64 id = claim->user_tower_mission_point_reward_id;
        auto reward = isShown(id) ? GameDataMgr::I()->GetDBTowerMissionPointReward(id) : Row<DB::DBTowerMissionPointReward>();
        if (!reward) continue;
        auto details = GameDataMgr::I()->GetDBRewardDetailListFromRewardId(reward->m_RewardId);
        if (!details.empty()) result.reward_list = DebugCreateRewardInfo(*details[0]);
    }
    result.user_params = Storage();
    result.property = Purse();
    result.user_rank = Player().user->user_rank + 1;
}
