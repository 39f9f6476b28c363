// Quest battles: progress, support players, and the road from the start of a battle to its end.
#include "core/Global.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "net/BattleCounters.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/QuestEndParam.h"
#include "net/Records.h"
#include "net/api/quest.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"
#include "system/SystemSetting.h"
#include "units/QuestParamLoader.h"
#include "units/QuestParamPfb.h"

using engine::Random;
using webif::common::reward_info_t;

void GameNetworkMgr::RequestQuestProgress(u64 kind) {
    if (IsOfflineMode()) return DebugCreateQuestProgress();
    webif::quest::progress::Request request;
    request.kind = kind;
    Send(request, m_ResQuestProgress);
}

void GameNetworkMgr::RequestQuestSupportList() {
    Log::Info("RequestQuestSupportList");
    if (IsOfflineMode()) DebugQuestSupportList();
    else Send(webif::quest::support_list::Request(), m_ResQuestSupportList);
}

void GameNetworkMgr::RequestQuestStart(u64 useTeamNo, u64 supportUserId, u64 questId, u32 boostRate, bool isRechallenge,
                                       std::optional<u64> towerId) {
    if (IsOfflineMode()) return DebugQuestStart(questId);
    if (boostRate == 0) Log::Error("error: boostRate > 0 now=", boostRate);
    webif::quest::start::Request request;
    request.use_team_no = useTeamNo;
    if (supportUserId != 0) request.support_user_id = supportUserId;
    request.quest_id = questId;
    request.boost_rate = std::max(1u, boostRate);
    request.is_rechallenge = isRechallenge;
    request.tower_id = towerId;
    Send(request, m_ResQuestStart, {::ResultCode::E0601});
}

void GameNetworkMgr::RequestQuestCommit(u64 battleId) {
    if (IsOfflineMode()) return NewRecord(m_ResQuestCommit);
    webif::quest::commit::Request request;
    request.battle_id = battleId;
    Send(request, m_ResQuestCommit, {::ResultCode::E0603});
}

void GameNetworkMgr::RequestQuestEnd(u64 battleId, const List<u64>& enemyList, const List<u64>& challengeList,
                                     const Shared<::QuestEndParam>& questEndParam) {
    using Request = webif::quest::end::Request;
    Request request;
    request.battle_id = battleId;
    request.enemy_list = RecordsOf(enemyList, &Request::enemy_list_t::enemy_id);
    request.challenge_list = RecordsOf(challengeList, &Request::challenge_list_t::quest_challenge_id);
    if (questEndParam) {
        request.mission_info = CountersOf(*questEndParam, true);
        request.clear_time = questEndParam->m_ClearTime;
        request.total_damage_score = questEndParam->m_TotalDamage;
        request.event_damage_score = questEndParam->m_EventDamege;
    }
    if (IsOfflineMode()) DebugQuestEnd(request);
    else Send(request, m_ResQuestEnd);
}

void GameNetworkMgr::RequestQuestUpdateRemainHp(u64 battleId, u64 remainHp) {
    if (IsOfflineMode()) return;
    webif::quest::update_remain_hp::Request request;
    request.battle_id = battleId;
    request.enemy_remain_hp = remainHp;
    Send(request, m_ResQuestUpdateRemainHp);
}

// ---- Offline

u64 GameNetworkMgr::DebugCreateServerDateTime() const { return GetDateTimeNow().ToNumber(); }

// Every quest counts as cleared, and the DNA quests bring their kaiju.
void GameNetworkMgr::DebugCreateQuestProgress() {
    if (!m_ResQuestProgress) {
        auto& result = NewAnswer(m_ResQuestProgress);
        std::vector<u64> dnaCharas;
        for (auto quest : GameDataMgr::I()->GetTable<DB::DBQuestHeadline>()) {
            std::string digits = PadLeft(quest->m_QuestID, 11);
            u64 kind = ParseNumber<u64>(digits.substr(0, 2)).value_or(0);
            AddRecord(result.quest_list) = {kind, quest->m_QuestID, {}};
            if (kind == static_cast<u64>(Idx(QuestKind::Dna))) dnaCharas.push_back(ParseNumber<u64>(digits.substr(2, 6)).value_or(0));
        }
        for (auto chara : GameDataMgr::I()->GetDBCharaParamList())
            if (chara->m_Id >= 100 && chara->m_Id <= 9999 && std::find(dnaCharas.begin(), dnaCharas.end(), chara->m_Id) != dnaCharas.end())
                AddRecord(result.dna_chara_list) = {chara->m_Id};
    }
    m_ResQuestProgress->server_date_time = DebugCreateServerDateTime();
}

void GameNetworkMgr::DebugQuestSupportList() {
    if (m_ResQuestSupportList) return;
    auto& list = NewAnswer(m_ResQuestSupportList).support_list;
    for (int i = 50; i < 55; ++i) {
        auto param = GameDataMgr::I()->GetDBCharaParamFromIdx(i);
        if (!param) break;
        auto& support = AddRecord(list);
        support.user = DebugUserInfo();
        support.support_chara_info = DebugCreateChara(param->m_Id);
    }
}

Shared<webif::common::user_t> GameNetworkMgr::DebugUserInfo() const {
    auto user = Shared<webif::common::user_t>::Make();
    user->user_id = static_cast<u64>(Random::Range(1, 10000));
    user->user_name = Str("test:", user->user_id);
    user->user_profile = "よろしく";
    user->user_rank = static_cast<u64>(Random::Range(1, 50));
    user->player_code = static_cast<u64>(Random::Range(1, 10000));
    user->last_login_date = DebugCreateServerDateTime();
    return user;
}

void GameNetworkMgr::DebugQuestStart(u64 questId) {
    auto& result = NewAnswer(m_ResQuestStart);
    result.quest_id = questId;
    result.enemy_list = decltype(result.enemy_list)::Empty();
    auto quest = QuestParamLoader::DebugLoadQuestFile(questId);
    if (!quest) return;
    for (auto& pop : quest->GetQuestPopList()) {
        auto reward = GameDataMgr::I()->GetDBReward(pop.m_RewardID);
        if (!reward) continue;
        auto& enemy = AddRecord(result.enemy_list);
        enemy.enemy_id = pop.m_PopID;
        enemy.reward_list = decltype(enemy.reward_list)::Empty();
        auto details = GameDataMgr::I()->GetDBRewardDetailListFromRewardId(reward->m_Id);
        for (u64 draw = 0; draw < reward->m_RewardNum; ++draw) {
            u64 roll = static_cast<u64>(Random::Range(0, 10000)), sum = 0;
            for (auto detail : details)
                if ((sum += detail->m_Weight) > roll) {
                    AddRecord(enemy.reward_list) = {detail->m_Id};
                    break;
                }
        }
    }
    quest->Owner().DestroyNow();
}

namespace {

// The things of one reward put to those of another; currencies are not.
void Join(reward_info_t& to, const reward_info_t& from) {
    to.get_item_list.insert(to.get_item_list.end(), from.get_item_list.begin(), from.get_item_list.end());
    to.get_dna_list.insert(to.get_dna_list.end(), from.get_dna_list.begin(), from.get_dna_list.end());
    to.get_chara_list.insert(to.get_chara_list.end(), from.get_chara_list.begin(), from.get_chara_list.end());
}

}  // namespace

void GameNetworkMgr::DebugQuestEnd(const webif::quest::end::Request& request) {
    m_ResQuestEnd = nullptr;
    if (!m_ResQuestStart) return;
    auto& result = NewAnswer(m_ResQuestEnd);
    auto& started = *m_ResQuestStart->result;
    result.quest_challenge_reward = Shared<reward_info_t>::Make();
    result.quest_drop_reward = Shared<reward_info_t>::Make();
    if (auto pfb = QuestParamLoader::DebugLoadQuestFile(started.quest_id)) {
        const QuestParam& quest = pfb->GetElem(0);
        result.get_user_exp = static_cast<u64>(quest.m_RewardUserExp);
        result.property = Shared<webif::common::property_t>::Make();
        result.property->gold = User::UserParam::I()->Gold() + static_cast<u64>(quest.m_RewardMoney);
        result.boost_rate = 2;
        for (int i = 0; i < Global::TeamMemberSupportIdx; ++i)
            if (auto unit = SystemSetting::GetCharaData(i)) {
                auto owned = std::dynamic_pointer_cast<User::UserCharaData>(unit);
                AddRecord(result.chara_list) = {owned ? owned->UserCharaId() : 0, 0, static_cast<u64>(quest.m_RewardCharExp), 0};
            }
        for (auto& challenge : request.challenge_list)
            for (auto [condition, reward] : {std::pair(quest.m_Challenge1ConditionID, quest.m_Challenge1RewardID),
                                             std::pair(quest.m_Challenge2ConditionID, quest.m_Challenge2RewardID),
                                             std::pair(quest.m_Challenge3ConditionID, quest.m_Challenge3RewardID)})
                if (condition == challenge->quest_challenge_id && reward != 0)
                    for (auto detail : GameDataMgr::I()->GetDBRewardDetailListFromRewardId(reward))
                        Join(*result.quest_challenge_reward, *DebugCreateRewardInfo(*detail));
        pfb->Owner().DestroyNow();
    }
    for (auto& defeated : request.enemy_list)
        for (auto& enemy : started.enemy_list) {
            if (enemy->enemy_id != defeated->enemy_id) continue;
            for (auto& drop : enemy->reward_list)
                if (auto detail = GameDataMgr::I()->GetDBRewardDetail(drop->reward_detail_id))
                    Join(*result.quest_drop_reward, *DebugCreateRewardInfo(*detail));
            break;
        }
    auto egg = GameDataMgr::I()->GetDBBlankEggList().At(0);
    for (auto seed : GameDataMgr::I()->GetDBSkillSeedList())
        AddRecord(result.skill_seed_progress_list) = {seed->m_Id, seed->m_Id, egg ? std::optional<u64>(egg->m_Id) : std::nullopt, 60};
}
