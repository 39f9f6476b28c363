/*
 * Turns the steps of a quest battle into requests: a method copies its arguments into a record and
 * hands that to Send. The battle id ties commit, remaining HP and end to one battle. Start and
 * commit pass result codes of their own along, while the end and the HP update share the options
 * from OfABattle.
 */
#include "net/api/QuestApi.h"
#include "net/ApiFamily_Send.h"
#include "net/BattleCounters.h"
#include "net/QuestEndParam.h"
#include "net/Records.h"
#include "net/api/quest.h"

using namespace webif::quest;

void QuestApi::RequestQuestProgress(u64 kind) {
    progress::Request request;
    request.kind = kind;
    Send(request);
}

void QuestApi::RequestQuestSupportList() {
    Log::Info("RequestQuestSupportList");
    Send(support_list::Request());
}

void QuestApi::RequestQuestStart(u64 useTeamNo, u64 supportUserId, u64 questId, u32 boostRate, bool isRechallenge,
                                 std::optional<u64> towerId) {
    // Zero is only logged here; the request still goes out, raised to 1 below.
    if (boostRate == 0) Log::Error("error: boostRate > 0 now=", boostRate);
    start::Request request;
    request.use_team_no = useTeamNo;
    // Zero stands for no support player, so the field is left untouched instead of carrying an id
    // of 0.
    if (supportUserId != 0) request.support_user_id = supportUserId;
    request.quest_id = questId;
    // 0 becomes 1 and 3 stays 3; std::max needs both arguments of one type, hence 1u.
    request.boost_rate = std::max(1u, boostRate);
    request.is_rechallenge = isRechallenge;
    request.tower_id = towerId;
    Send(request, {.codes = {::ResultCode::E0601}});
}

void QuestApi::RequestQuestCommit(u64 battleId) {
    commit::Request request;
    request.battle_id = battleId;
    Send(request, {.codes = {::ResultCode::E0602, ::ResultCode::E0603}});
}

void QuestApi::RequestQuestEnd(u64 battleId, const List<u64>& enemyList, const List<u64>& challengeList,
                               const Shared<::QuestEndParam>& questEndParam) {
    using Request = end::Request;
    Request request;
    request.battle_id = battleId;
    request.enemy_list = RecordsOf(enemyList, &Request::enemy_list_t::enemy_id);
    request.challenge_list = RecordsOf(challengeList, &Request::challenge_list_t::quest_challenge_id);
    // Without a QuestEndParam the counters, time and damage keep their defaults, and the end is
    // still sent.
    if (questEndParam) {
        request.mission_info = CountersOf(*questEndParam, true);
        request.clear_time = questEndParam->m_ClearTime;
        request.total_damage_score = questEndParam->m_TotalDamage;
        request.event_damage_score = questEndParam->m_EventDamege;
    }
    Send(request, OfABattle());
}

void QuestApi::RequestQuestUpdateRemainHp(u64 battleId, u64 remainHp) {
    update_remain_hp::Request request;
    request.battle_id = battleId;
    request.enemy_remain_hp = remainHp;
    Send(request, OfABattle());
}
