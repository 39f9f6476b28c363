// The arena: rankings, opponents, and the road from the start of a battle to its end.
#include "engine/Random.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "net/BattleCounters.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/QuestEndParam.h"
#include "net/Records.h"
#include "net/api/arena.h"

using engine::Random;
using enum ResultCode;

void GameNetworkMgr::RequestArenaHome() {
    if (!IsOfflineMode()) return Send(webif::arena::home::Request(), m_ResArenaHome);
    auto& home = NewAnswer(m_ResArenaHome);
    home.self_ranking = 5;
    home.best_ranking = 3;
    home.remaining_challenge = 3;
    // A roll of 50 or more gives a cool time ending one minute from now. A lower roll leaves the
    // field as NewAnswer made it.
    if (Random::Range(0, 100) > 49) home.cool_time = GetDateTimeNow().AddMinutes(1).ToNumber();
    for (int i = 0; i < 3; ++i) {
        // The reward is a shared object inside the record, so it has to be made before its coin
        // and items can be filled in. The reference then points at the member of the new record.
        auto& reward = AddRecord(home.defense_reward).reward = Shared<webif::common::reward_info_t>::Make();
        reward->get_coin = 1000;
        AddRecord(reward->get_item_list) = {101000301, 2};
        AddRecord(reward->get_item_list) = {301000001, 3};
    }
}

void GameNetworkMgr::RequestArenaRanking() {
    if (IsOfflineMode()) DebugArenaRanking();
    else Send(webif::arena::ranking::Request(), m_ResArenaRanking, {E1404});
}

void GameNetworkMgr::RequestArenaRewardInfo() {
    if (IsOfflineMode()) DebugArenaRankingReward();
    else Send(webif::arena::reward_info::Request(), m_ResArenaRewardInfo, {E1404});
}

// Offline nothing happens, and m_ResArenaMatchPvp keeps whatever it held before.
void GameNetworkMgr::RequestArenaMatchPvp() {
    if (!IsOfflineMode()) Send(webif::arena::match_pvp::Request(), m_ResArenaMatchPvp, {E1404});
}

// Offline the check gives a plain new answer without looking at the opponent or the match number.
void GameNetworkMgr::RequestArenaCheckMatching(u64 matchingUserId, u64 matchNo) {
    if (IsOfflineMode()) {
        NewAnswer(m_ResArenaCheckMatching);
        return;
    }
    webif::arena::check_matching::Request request;
    request.matching_user_id = matchingUserId;
    request.match_no = matchNo;
    Send(request, m_ResArenaCheckMatching, {E1404});
}

// The opponent is named by user id and match number here, while commit, end and giveup name the
// battle by battleId alone. Offline these four return at once and leave their answers untouched.
void GameNetworkMgr::RequestArenaStart(u64 matchingUserId, u64 matchNo) {
    if (IsOfflineMode()) return;
    webif::arena::start::Request request;
    request.matching_user_id = matchingUserId;
    request.match_no = matchNo;
    Send(request, m_ResArenaStart, {E1401, E1404});
}

void GameNetworkMgr::RequestArenaCommit(u64 battleId) {
    if (IsOfflineMode()) return;
    webif::arena::commit::Request request;
    request.battle_id = battleId;
    Send(request, m_ResArenaCommit);
}

// questEndParam may be null. The request then goes out with the battle id alone, and the result
// fields keep their defaults.
void GameNetworkMgr::RequestArenaEnd(u64 battleId, const Shared<::QuestEndParam>& questEndParam) {
    if (IsOfflineMode()) return;
    webif::arena::end::Request request;
    request.battle_id = battleId;
    if (questEndParam) {
        request.mission_info = CountersOf(*questEndParam, false);
        request.clear_time = questEndParam->m_ClearTime;
        request.total_damage_score = questEndParam->m_TotalDamage;
        request.sp_use_count = questEndParam->m_SpAttackNum;
        request.is_auto_clear = questEndParam->m_IsAutoEnd;
    }
    Send(request, m_ResArenaEnd, {E1406});
}

// A battle given up reports only the special attack count and the auto flag. Clear time, damage
// and mission counters belong to RequestArenaEnd. As there, a null questEndParam leaves just the
// battle id.
void GameNetworkMgr::RequestArenaGiveup(u64 battleId, const Shared<::QuestEndParam>& questEndParam) {
    if (IsOfflineMode()) return;
    webif::arena::giveup::Request request;
    request.battle_id = battleId;
    if (questEndParam) {
        request.sp_use_count = questEndParam->m_SpAttackNum;
        request.is_auto_clear = questEndParam->m_IsAutoEnd;
    }
    Send(request, m_ResArenaGiveup, {E0603, E1406});
}

// ---- Offline

void GameNetworkMgr::DebugArenaRanking() {
    // An existing answer is kept, so the random players and kaiju stay the same when the ranking
    // is opened again.
    if (m_ResArenaRanking) return;
    using Rank = webif::arena::ranking::Response::result_t::ranking_t;
    // Ids drawn here need not exist in the master data, because DebugCreateChara falls back to
    // another parameter row for an unknown id.
    auto someKaiju = [this] { return DebugCreateChara(static_cast<u64>(Random::Range(101, 150))); };
    // Both lists are filled the same way, with ranks counted from 1. An entry takes five random
    // kaiju: one favourite and four team members, whose order runs from 1 to 4, so leader number 1
    // is the first of them.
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
    auto& result = NewAnswer(m_ResArenaRanking);
    result.self_ranking = 41;
    result.best_ranking = 5;
    // With 61 entries this list covers ranks 1 to 61, so the player's own rank of 41 lies inside
    // it. The top list stops at rank 50.
    fill(result.around_ranking, 61);
    fill(result.top_ranking, 50);
}

void GameNetworkMgr::DebugArenaRankingReward() {
    if (m_ResArenaRewardInfo) return;
    using Bracket = webif::arena::reward_info::Response::result_t::best_ranking_reward_t;
    // Brackets are 100 ranks wide and join without gaps: i = 0 gives 1 to 100, i = 1 gives 101 to
    // 200. The reward id moves along with the bracket, so the third one looks up firstReward + 2.
    auto fill = [](List<Shared<Bracket>>& list, u64 count, u64 firstReward) {
        for (u64 i = 0; i < count; ++i) {
            Bracket& bracket = AddRecord(list);
            bracket.ranking_top = 100 * i + 1;
            bracket.ranking_bottom = 100 * (i + 1);
            for (auto detail : GameDataMgr::I()->GetDBRewardDetailListFromRewardId(firstReward + i))
                AddRecord(bracket.reward_list) = {detail->m_Id};
        }
    };
    auto& result = NewAnswer(m_ResArenaRewardInfo);
    // Ten brackets reach down to rank 1000, while the five for the best ranking stop at 500.
    fill(result.daily_ranking_reward, 10, 70100000000001);
    fill(result.best_ranking_reward, 5, 70200000000001);
    // The defense reward is a single shared record, not a list, so it must exist before its
    // reward_list is used.
    NewRecord(result.defense_reward);
    AddRecord(result.defense_reward->reward_list) = {7030000000000101};
}
