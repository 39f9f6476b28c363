// An arena whose opponents the battles make up themselves.
#include "engine/Clock.h"
#include "engine/Random.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/arena.h"
#include "net/offline/OfflineServer.h"

using engine::Random;
using namespace webif::arena;

void OfflineServer::Answer(const home::Request&) {
    auto& home = NewAnswer(m_Answers.ResArenaHome());
    home.self_ranking = 5;
    home.best_ranking = 3;
    home.remaining_challenge = 3;
    if (Random::Range(0, 100) > 49) home.cool_time = engine::Time::DeviceNow().AddMinutes(1).ToNumber();
    for (int i = 0; i < 3; ++i) {
        auto& reward = AddRecord(home.defense_reward).reward = Shared<webif::common::reward_info_t>::Make();
        reward->get_coin = 1000;
        AddRecord(reward->get_item_list) = {101000301, 2};
        AddRecord(reward->get_item_list) = {301000001, 3};
    }
}

void OfflineServer::Answer(const check_matching::Request&) { NewAnswer(m_Answers.ResArenaCheckMatching()); }

void OfflineServer::Answer(const ranking::Request&) {
    auto& slot = m_Answers.ResArenaRanking();
    if (slot) return;
    using Rank = ranking::result_t::ranking_t;
    auto someKaiju = [] { return DebugCreateChara(static_cast<u64>(Random::Range(101, 150))); };
    auto fill = [&](List<Shared<Rank>>& list, u64 count) {
        for (u64 i = 1; i <= count; ++i) {
            Rank& rank = AddRecord(list);
            rank.user = DebugUserInfo();
            rank.ranking = i;
            rank.favorite_chara_info = someKaiju();
            NewRecord(rank.team_info);
            rank.team_info->leader_chara_no = 1;
            for (u32 order = 1; order <= 4; ++order) AddRecord(rank.team_info->team_chara_list) = {order, someKaiju()};
        }
    };
    auto& result = NewAnswer(slot);
    result.self_ranking = 41;
    result.best_ranking = 5;
    fill(result.around_ranking, 61);
    fill(result.top_ranking, 50);
}

void OfflineServer::Answer(const reward_info::Request&) {
    auto& slot = m_Answers.ResArenaRewardInfo();
    if (slot) return;
    using Bracket = reward_info::result_t::best_ranking_reward_t;
    auto fill = [](List<Shared<Bracket>>& list, u64 count, u64 firstReward) {
        for (u64 i = 0; i < count; ++i) {
            Bracket& bracket = AddRecord(list);
            bracket.ranking_top = 100 * i + 1;
            bracket.ranking_bottom = 100 * (i + 1);
            for (auto detail : GameDataMgr::I()->GetDBRewardDetailListFromRewardId(firstReward + i))
                AddRecord(bracket.reward_list) = {detail->m_Id};
        }
    };
    auto& result = NewAnswer(slot);
    fill(result.daily_ranking_reward, 10, 70100000000001);
    fill(result.best_ranking_reward, 5, 70200000000001);
    NewRecord(result.defense_reward);
    AddRecord(result.defense_reward->reward_list) = {7030000000000101};
}
