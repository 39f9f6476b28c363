// Where a kept player's quests and towers differ from those for trying things out.
#include <set>

#include "engine/Clock.h"
#include "masterdata/DBHpContinuationEvent.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/chara.h"
#include "net/api/quest.h"
#include "net/api/tower.h"
#include "net/kept/KeptServer.h"

using namespace webif;

// DNA is searched for where a kaiju is at home that he has had or beaten. The great enemies of some events keep their wounds; those
// that nobody has hurt are whole.
void KeptServer::Answer(const quest::progress::Request&) {
    auto* data = GameDataMgr::I();
    auto& result = *m_Answers.ResQuestProgress()->result;
    std::set<u64> met, homes;
    for (auto& entry : m_Answers.ResBookStatusList()->result->status_list) met.insert(entry->chara_param_id);
    for (auto quest : data->GetTable<DB::DBQuestHeadline>())
        if (DB::QuestNumbers(quest->m_QuestID).kind == QuestKind::Dna) homes.insert(quest->m_QuestID / 1000 % 1'000'000);
    result.dna_chara_list = decltype(result.dna_chara_list)::Empty();
    for (u64 kaiju : homes)
        if (met.contains(kaiju)) AddRecord(result.dna_chara_list) = {kaiju};

    auto& wounded = result.enemy_remain_hp_list;
    for (auto quest : data->GetTable<DB::DBHpContinuationEvent>())
        if (std::ranges::none_of(wounded, [&](auto& enemy) { return enemy->quest_id == quest->m_QuestId; }))
            AddRecord(wounded) = {quest->m_QuestId, static_cast<u64>(quest->m_InitialHp)};
}

// The next one comes whole, and never with what a skill had lent it.
void KeptServer::Answer(const quest::update_remain_hp::Request& request) {
    if (!m_Battle.isOn || request.battle_id != m_Battle.id) Refuse(ResultCode::E0603, EndedElsewhere);
    NewAnswer(m_Answers.ResQuestUpdateRemainHp());
    Answer(quest::progress::Request());
    auto event = GameDataMgr::I()->GetDBHpContinuationEvent(m_Battle.quest);
    u64 whole = event ? static_cast<u64>(event->m_InitialHp) : 0, left = request.enemy_remain_hp;
    for (auto& enemy : m_Answers.ResQuestProgress()->result->enemy_remain_hp_list)
        if (enemy->quest_id == m_Battle.quest && event) enemy->enemy_remain_hp = left > 0 ? std::min(left, whole) : whole;
}

// With their week ends what was reached in them, and the next ones begin below. A clock that was far ahead holds nothing up.
void KeptServer::Answer(const tower::home::Request&) {
    auto& slot = m_Answers.ResTowerHome();
    DateTime now = engine::Time::DeviceNow();
    auto isOver = [now](auto& tower) {
        DateTime end = DateTime::FromNumber(tower->end_date);
        return end < now || end > now.AddDays(8);
    };
    if (slot && (slot->result->tower_list.empty() || std::ranges::any_of(slot->result->tower_list, isOver))) {
        slot = nullptr;
        std::erase_if(m_Answers.ResQuestProgress()->result->quest_list,
                      [](auto& quest) { return quest->kind == static_cast<u64>(Idx(QuestKind::Tower)); });
        for (auto mission : GameDataMgr::I()->GetDBMissionList())
            if (mission->m_TowerId != 0) m_Missions[mission->m_Id] = {};
        m_PointRewards.clear();
    }
    DeviceServer::Answer(tower::home::Request());
    for (auto& tower : slot->result->tower_list) tower->start_date = std::min(tower->start_date, now.AddMinutes(-1).ToNumber());
}
