// Quest battles, with the drops and rewards of the master data.
#include "core/Global.h"
#include "engine/Clock.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/QuestKind.h"
#include "net/Records.h"
#include "net/api/quest.h"
#include "net/offline/OfflineServer.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"
#include "system/SystemSetting.h"
#include "units/QuestParamLoader.h"
#include "units/QuestParamPfb.h"

using engine::Random;
using namespace webif::quest;
using webif::common::reward_info_t;

namespace {

// The things of one reward put to those of another; currencies are not.
void Join(reward_info_t& to, const reward_info_t& from) {
    to.get_item_list.insert(to.get_item_list.end(), from.get_item_list.begin(), from.get_item_list.end());
    to.get_dna_list.insert(to.get_dna_list.end(), from.get_dna_list.begin(), from.get_dna_list.end());
    to.get_chara_list.insert(to.get_chara_list.end(), from.get_chara_list.begin(), from.get_chara_list.end());
}

}  // namespace

// Every quest counts as cleared, and the DNA quests bring their kaiju.
void OfflineServer::Answer(const progress::Request&) {
    auto& slot = m_Answers.ResQuestProgress();
    if (!slot) {
        auto& result = NewAnswer(slot);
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
    slot->server_date_time = engine::Time::DeviceNow().ToNumber();
}

void OfflineServer::Answer(const support_list::Request&) {
    auto& slot = m_Answers.ResQuestSupportList();
    if (slot) return;
    auto& list = NewAnswer(slot).support_list;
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
    result.quest_id = request.quest_id;
    result.enemy_list = decltype(result.enemy_list)::Empty();
    auto quest = QuestParamLoader::DebugLoadQuestFile(request.quest_id);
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

void OfflineServer::Answer(const commit::Request&) { NewRecord(m_Answers.ResQuestCommit()); }

void OfflineServer::Answer(const end::Request& request) {
    auto& slot = m_Answers.ResQuestEnd();
    slot = nullptr;
    if (!m_Answers.ResQuestStart()) return;
    auto& result = NewAnswer(slot);
    auto& started = *m_Answers.ResQuestStart()->result;
    result.quest_challenge_reward = Shared<reward_info_t>::Make();
    result.quest_drop_reward = Shared<reward_info_t>::Make();
    if (auto pfb = QuestParamLoader::DebugLoadQuestFile(started.quest_id)) {
        const QuestParam& quest = pfb->GetElem(0);
        result.get_user_exp = static_cast<u64>(quest.m_RewardUserExp);
        result.property = Purse();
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
