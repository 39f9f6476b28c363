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
        if (DB::QuestNumbers numbers(quest->m_QuestID); numbers.kind == QuestKind::Dna) homes.insert(numbers.kaijuId);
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

// With their week ends what was reached in them, and the next ones begin below. A clock that was far off holds nothing up, and ends
// nothing: the week before comes back.
void KeptServer::Answer(const tower::home::Request&) {
    auto& slot = m_Answers.ResTowerHome();
    auto& last = m_Own.lastTowers;
    DateTime now = engine::Time::DeviceNow();
    auto endOf = [](auto& towers) {
        return towers && !towers->tower_list.empty() ? DateTime::FromNumber(towers->tower_list[0]->end_date) : DateTime::MinValue();
    };
    auto isOver = [&](auto& towers) { return endOf(towers) < now || endOf(towers) > now.AddDays(8); };
    // Those that end first were opened by a clock that was behind.
    if (slot && (isOver(slot->result) || (!isOver(last.open) && endOf(last.open) > endOf(slot->result)))) {
        auto next = std::exchange(last, LeaveTowers());
        if (!isOver(next.open)) EnterTowers(next);
    }
    DeviceServer::Answer(tower::home::Request());
    for (auto& tower : slot->result->tower_list) tower->start_date = std::min(tower->start_date, now.AddMinutes(-1).ToNumber());
}
KeptMemory::Towers KeptServer::LeaveTowers() {
    KeptMemory::Towers week{std::exchange(m_Answers.ResTowerHome(), nullptr)->result, {}, {}, std::exchange(m_PointRewards, {})};
    std::erase_if(m_Answers.ResQuestProgress()->result->quest_list, [&](auto& quest) {
        bool isOfThem = quest->kind == static_cast<u64>(Idx(QuestKind::Tower));
        if (isOfThem) week.cleared.push_back(quest);
        return isOfThem;
    });
    for (auto mission : GameDataMgr::I()->GetDBMissionList())
        if (mission->m_TowerId != 0) week.missions[mission->m_Id] = std::exchange(m_Missions[mission->m_Id], {});
    return week;
}
void KeptServer::EnterTowers(const KeptMemory::Towers& week) {
    NewAnswer(m_Answers.ResTowerHome()) = *week.open;
    for (auto& quest : week.cleared) m_Answers.ResQuestProgress()->result->quest_list.push_back(quest);
    for (auto& [id, mission] : week.missions) m_Missions[id] = mission;
    m_PointRewards = week.pointRewards;
}
