#include "net/api/ArenaApi.h"
#include "net/ApiFamily_Send.h"
#include "net/BattleCounters.h"
#include "net/QuestEndParam.h"
#include "net/api/arena.h"

using namespace webif::arena;
using enum ResultCode;

void ArenaApi::RequestArenaHome() { Send(home::Request()); }

void ArenaApi::RequestArenaRanking() { Send(ranking::Request(), {.codes = {E1404}}); }

void ArenaApi::RequestArenaRewardInfo() { Send(reward_info::Request(), {.codes = {E1404}}); }

void ArenaApi::RequestArenaMatchPvp() { Send(match_pvp::Request(), {.codes = {E1404}}); }

void ArenaApi::RequestArenaCheckMatching(u64 matchingUserId, u64 matchNo) {
    check_matching::Request request;
    request.matching_user_id = matchingUserId;
    request.match_no = matchNo;
    Send(request, {.codes = {E1404}});
}

void ArenaApi::RequestArenaStart(u64 matchingUserId, u64 matchNo) {
    start::Request request;
    request.matching_user_id = matchingUserId;
    request.match_no = matchNo;
    Send(request, {.codes = {E1401, E1404}});
}

void ArenaApi::RequestArenaCommit(u64 battleId) {
    commit::Request request;
    request.battle_id = battleId;
    Send(request);
}

void ArenaApi::RequestArenaEnd(u64 battleId, const Shared<::QuestEndParam>& questEndParam) {
    end::Request request;
    request.battle_id = battleId;
    if (questEndParam) {
        request.mission_info = CountersOf(*questEndParam, false);
        request.clear_time = questEndParam->m_ClearTime;
        request.total_damage_score = questEndParam->m_TotalDamage;
        request.sp_use_count = questEndParam->m_SpAttackNum;
        request.is_auto_clear = questEndParam->m_IsAutoEnd;
    }
    Send(request, OfABattle({E1406}));
}

void ArenaApi::RequestArenaGiveup(u64 battleId, const Shared<::QuestEndParam>& questEndParam) {
    giveup::Request request;
    request.battle_id = battleId;
    if (questEndParam) {
        request.sp_use_count = questEndParam->m_SpAttackNum;
        request.is_auto_clear = questEndParam->m_IsAutoEnd;
    }
    Send(request, OfABattle({E0603, E1406}));
}
