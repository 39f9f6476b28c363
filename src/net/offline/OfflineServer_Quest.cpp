// Quest battles, with the drops and rewards of the master data.
#include "core/GameUtil.h"
#include "core/Global.h"
#include "engine/Clock.h"
#include "engine/Random.h"
#include "labo/rules/Growth.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/DBReward.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/MissionCategory.h"
#include "masterdata/enums/QuestKind.h"
#include "net/Records.h"
#include "net/api/account.h"
#include "net/api/friend.h"
#include "net/api/quest.h"
#include "net/offline/OfflineServer.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"
#include "system/SystemSetting.h"
#include "units/QuestParamLoader.h"
#include "units/QuestParamPfb.h"

using engine::Random;
using namespace webif::quest;

namespace {

// What the progress of a quest remembers. Its first challenge is to win, and stands there as 0.
void Achieve(progress::result_t& progress, const QuestParam& quest, const end::Request& request) {
    for (auto& cleared : progress.quest_list) {
        if (cleared->quest_id != quest.m_QuestID) continue;
        for (auto& challenge : request.challenge_list) {
            u64 id = challenge->quest_challenge_id == quest.m_Challenge1ConditionID ? 0 : challenge->quest_challenge_id;
            auto& achieved = cleared->quest_challenge_list;
            if (std::ranges::none_of(achieved, [id](auto& c) { return c->quest_challenge_id == id; })) AddRecord(achieved) = {id};
        }
    }
}

}  // namespace

// Every quest counts as cleared except those of the towers, and the DNA quests bring their kaiju.
void OfflineServer::Answer(const progress::Request&) {
    auto& slot = m_Answers.ResQuestProgress();
    if (!slot) {
        auto& result = NewAnswer(slot);
        std::vector<u64> dnaCharas;
        for (auto quest : GameDataMgr::I()->GetTable<DB::DBQuestHeadline>()) {
            std::string digits = PadLeft(quest->m_QuestID, 11);
            u64 kind = ParseNumber<u64>(digits.substr(0, 2)).value_or(0);
            if (kind != static_cast<u64>(Idx(QuestKind::Tower)))
                AddRecord((AddRecord(result.quest_list) = {kind, quest->m_QuestID, {}}).quest_challenge_list) = {0};
            if (kind == static_cast<u64>(Idx(QuestKind::Dna))) dnaCharas.push_back(ParseNumber<u64>(digits.substr(2, 6)).value_or(0));
        }
        for (auto chara : GameDataMgr::I()->GetDBCharaParamList())
            if (chara->m_Id >= 100 && chara->m_Id <= 9999 && std::find(dnaCharas.begin(), dnaCharas.end(), chara->m_Id) != dnaCharas.end())
                AddRecord(result.dna_chara_list) = {chara->m_Id};
    }
    slot->server_date_time = engine::Time::DeviceNow().ToNumber();
}

// Two friends, and five others.
void OfflineServer::Answer(const support_list::Request&) {
    auto& list = NewAnswer(m_Answers.ResQuestSupportList()).support_list;
    for (auto& player : Friends()) {
        if (list.size() == 2) break;
        auto& support = AddRecord(list);
        static_cast<webif::common::friend_t&>(support) = *player;
        support.is_friend = 1;
    }
    for (int i = 50; i < 55; ++i) {
        auto param = GameDataMgr::I()->GetDBCharaParamFromIdx(i);
        if (!param) break;
        auto& support = AddRecord(list);
        support.user = DebugUserInfo();
        support.support_chara_info = DebugCreateChara(param->m_Id);
    }
}

void OfflineServer::Answer(const start::Request& request) {
    auto& result = NewAnswer(m_Answers.ResQuestStart());
    result.quest_id = result.battle_id = request.quest_id;
    m_IsInBattle = true;
    m_BoostRate = std::max(1u, request.boost_rate);
    result.enemy_list = decltype(result.enemy_list)::Empty();
    auto quest = QuestParamLoader::DebugLoadQuestFile(request.quest_id);
    if (!quest) return;
    ChargeQuest(quest->GetElem(0));
    for (auto& player : Friends())
        if (player->user->user_id == request.support_user_id) Count(MissionCategory::FriendSupportPlayNum, 0, 0, 1);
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

// Stamina and limited plays, for each of the battles that a boost stands for.
void OfflineServer::ChargeQuest(const QuestParam& quest) {
    auto kind = static_cast<QuestKind>(quest.m_QuestKind);
    bool isHalf = std::ranges::any_of(User::UserParam::I()->GetQuestEventDataList(kind),
                                      [](auto& event) { return Global::IsEventTypeStamina(event.m_EventType); });
    int stamina = std::max(isHalf ? std::max(quest.m_NeedAP / 2, 1) : quest.m_NeedAP, 0);
    auto take = [this](u64& held, u64 count) { held -= std::min(held, count * m_BoostRate); };
    Player();
    auto& vitality = *m_Answers.ResUserInfo()->result->vitality;
    take(vitality.stamina, static_cast<u64>(stamina));
    if (kind == QuestKind::Factor) take(vitality.strengthen_factor_quest_count, 1);
    if (kind == QuestKind::Dna) take(vitality.dna_quest_count, 1);
}

void OfflineServer::Answer(const commit::Request&) { NewRecord(m_Answers.ResQuestCommit()); }

void OfflineServer::Answer(const end::Request& request) {
    auto& slot = m_Answers.ResQuestEnd();
    slot = nullptr;
    if (!m_IsInBattle && request.battle_id != 0) {  // begun before the client was started anew
        start::Request again;
        again.quest_id = request.battle_id;
        Answer(again);
    }
    if (!std::exchange(m_IsInBattle, false)) return;
    auto& result = NewAnswer(slot);
    auto& started = *m_Answers.ResQuestStart()->result;
    auto boosted = [this](int value) { return static_cast<u64>(std::max(value, 0)) * m_BoostRate; };
    NewRecord(result.quest_challenge_reward);
    NewRecord(result.quest_drop_reward);
    result.boost_rate = static_cast<u32>(m_BoostRate);
    ClearArea(started.quest_id, result);
    u64 stamina = 0;
    if (auto pfb = QuestParamLoader::DebugLoadQuestFile(started.quest_id)) {
        CountTeam(started.quest_id);
        const QuestParam& quest = pfb->GetElem(0);
        Answer(progress::Request());
        Achieve(*m_Answers.ResQuestProgress()->result, quest, request);
        stamina = boosted(quest.m_NeedAP);
        Give(RewardType::Gold, 0, boosted(quest.m_RewardMoney));
        result.get_user_exp = boosted(quest.m_RewardUserExp);
        result.is_rankup = GrowPlayer(result.get_user_exp);
        for (int i = 0; i < Global::TeamMemberSupportIdx; ++i)
            if (auto unit = std::dynamic_pointer_cast<User::UserCharaData>(SystemSetting::GetCharaData(i))) {
                u64 exp = boosted(quest.m_RewardCharExp), factors = 0;
                if (quest.m_QuestKind == Idx(QuestKind::Factor)) factors = GiveFactors(unit->UserCharaId(), boosted(quest.m_Difficulty));
                AddRecord(result.chara_list) = {unit->UserCharaId(), GrowKaiju(unit->UserCharaId(), exp), exp, factors};
            }
        for (auto& challenge : request.challenge_list)
            for (auto [condition, reward] : {std::pair(quest.m_Challenge1ConditionID, quest.m_Challenge1RewardID),
                                             std::pair(quest.m_Challenge2ConditionID, quest.m_Challenge2RewardID),
                                             std::pair(quest.m_Challenge3ConditionID, quest.m_Challenge3RewardID)})
                if (condition == challenge->quest_challenge_id && reward != 0)
                    for (auto detail : GameDataMgr::I()->GetDBRewardDetailListFromRewardId(reward))
                        Give(*detail, *result.quest_challenge_reward);
        pfb->Owner().DestroyNow();
    }
    for (auto& defeated : request.enemy_list)
        for (auto& enemy : started.enemy_list) {
            if (enemy->enemy_id != defeated->enemy_id) continue;
            for (auto& drop : enemy->reward_list)
                if (auto detail = GameDataMgr::I()->GetDBRewardDetail(drop->reward_detail_id))
                    for (u64 i = 0; i < m_BoostRate; ++i) Give(*detail, *result.quest_drop_reward);
            break;
        }
    for (auto* reward : {&result.quest_challenge_reward, &result.quest_drop_reward})
        for (auto& chara : (*reward)->get_chara_list) result.is_new_encounter_chara |= chara->is_new_chara;
    result.skill_seed_progress_list = ChargeEggs(stamina);
    CountBattle(started.quest_id, request);
    result.property = Purse();
    result.vitality = Vitality();
    result.user_rank = Player().user->user_rank;
    result.user_exp = Player().user->exp;
}

// A new rank fills up his stamina.
bool OfflineServer::GrowPlayer(u64 exp) {
    auto& info = *m_Answers.ResUserInfo()->result;
    u64 before = info.user->user_rank;
    info.user->exp += exp;
    while (auto next = GameDataMgr::I()->GetDBUserRank(static_cast<u32>(info.user->user_rank + 1))) {
        if (info.user->exp < next->m_TotalExp) break;
        ++info.user->user_rank;
        info.vitality->max_stamina = next->m_MaxAP;
        info.vitality->stamina = std::max(info.vitality->stamina, next->m_MaxAP);
    }
    return info.user->user_rank > before;
}
// Only to who has grown up.
u64 OfflineServer::GiveFactors(u64 userCharaId, u64 times) {
    constexpr u64 Factors = 5;
    auto kaiju = DebugFindChara(userCharaId);
    int last = GameUtil::I()->GetLevelMax(Rarity::Star_6, SpAttackKind::Default);
    if (!kaiju || kaiju->level < last) return 0;
    kaiju->strengthen_factor += Factors * times;
    return Factors * times;
}
bool OfflineServer::GrowKaiju(u64 userCharaId, u64 exp) {
    auto kaiju = DebugFindChara(userCharaId);
    auto owned = Owned(userCharaId);
    if (!owned) return false;
    auto grown = Labo::ExpCalculation(*owned, exp);
    bool isLevelUp = grown.level > kaiju->level;
    kaiju->level = grown.level;
    kaiju->exp = grown.exp;
    return isLevelUp;
}

// For the missions: the victory itself, and what happened on the way to it.
void OfflineServer::CountBattle(u64 questId, const end::Request& request) {
    DB::QuestNumbers quest(questId);
    Count(MissionCategory::QuestClearNum, static_cast<u64>(Idx(quest.kind)), 0, 1);
    Count(MissionCategory::TargetDiffClearNum, 0, static_cast<u64>(quest.difficulty), 1);
    if (auto headline = GameDataMgr::I()->GetDBQuestHeadlineList().GetHeadlineByQuestID(questId); headline && headline->m_EventID != 0)
        Count(MissionCategory::QuestClearNum_Period, headline->m_EventID, 0, 1);
    Count(MissionCategory::TargetQuestClear, questId, 0, 1);
    Count(MissionCategory::ChallengeClearNum, 0, 0, request.challenge_list.size());
    for (auto& counted : request.mission_info)
        Count(static_cast<MissionCategory>(counted->category), questId, counted->reference_value, counted->value);
}
