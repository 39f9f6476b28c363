#include "net/api/ArenaApi.h"
#include "net/ApiFamily_Send.h"
#include "net/BattleCounters.h"
#include "net/QuestEndParam.h"
#include "net/api/arena.h"

using namespace webif::arena;
using enum ResultCode;

void Api::RequestArenaHome() { Send(home::Request()); }

void Api::RequestArenaRanking() { Send(ranking::Request(), {.codes = {E1404}}); }

void Api::RequestArenaRewardInfo() { Send(reward_info::Request(), {.codes = {E1404}}); }

void Api::RequestArenaMatchPvp() { Send(match_pvp::Request(), {.codes = {E1404}}); }

void Api::RequestArenaCheckMatching(u64 matchingUserId, u64 matchNo) {
    check_matching::Request request;
    request.matching_user_id = matchingUserId;
    request.match_no = matchNo;
    Send(request, {.codes = {E1404}});
}

void Api::RequestArenaStart(u64 matchingUserId, u64 matchNo) {
    start::Request request;
    request.matching_user_id = matchingUserId;
    request.match_no = matchNo;
    Send(request, {.codes = {E1401, E1404}});
}

void Api::RequestArenaCommit(u64 battleId) {
    commit::Request request;
    request.battle_id = battleId;
    Send(request);
}

void Api::RequestArenaEnd(u64 battleId, const Shared<::QuestEndParam>& questEndParam) {
    end::Request request;
    request.battle_id = battleId;
    if (questEndParam) {
        request.mission_info = CountersOf(*questEndParam, false);
        request.clear_time = questEndParam->m_ClearTime;
        request.total_damage_score = questEndParam->m_TotalDamage;
        request.sp_use_count = questEndParam->m_SpAttackNum;
        request.is_auto_clear = questEndParam->m_IsAutoEnd;
    }
    Send(request, {.codes = {E1406}});
}

void Api::RequestArenaGiveup(u64 battleId, const Shared<::QuestEndParam>& questEndParam) {
    giveup::Request request;
    request.battle_id = battleId;
    if (questEndParam) {
        request.sp_use_count = questEndParam->m_SpAttackNum;
        request.is_auto_clear = questEndParam->m_IsAutoEnd;
    }
    Send(request, {.codes = {E0603, E1406}});
}
