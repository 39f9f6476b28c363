// Skill seeds and eggs: one of each kind.
#include "engine/Random.h"
#include "masterdata/DBEgg.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/hatch.h"
#include "net/offline/OfflineServer.h"

using namespace webif::hatch;

void OfflineServer::Answer(const skill_seed_list::Request&) {
    auto& slot = m_Answers.ResHatchSkillSeedList();
    if (slot) return;
    auto& result = NewAnswer(slot);
    auto egg = GameDataMgr::I()->GetDBBlankEggList().At(0);
    for (auto seed : GameDataMgr::I()->GetDBSkillSeedList()) {
        AddRecord(result.skill_seed_count_list) = {seed->m_Id, static_cast<u64>(engine::Random::Range(1, 3))};
        AddRecord(result.skill_seed_list) = {seed->m_Id, seed->m_Id, egg ? std::optional<u64>(egg->m_Id) : std::nullopt, 140, 1};
    }
}

void OfflineServer::Answer(const blank_egg_list::Request&) {
    auto& slot = m_Answers.ResHatchBlankEggList();
    if (slot) return;
    auto& list = NewAnswer(slot).blank_egg_list;
    for (auto egg : GameDataMgr::I()->GetDBBlankEggList()) AddRecord(list) = {egg->m_Id};
}

void OfflineServer::Answer(const set_blank_egg::Request&) {
    if (auto& slot = m_Answers.ResHatchSetBlankEgg(); !slot) NewRecord(slot);
}

void OfflineServer::Answer(const generate::Request& request) {
    auto& slot = m_Answers.ResHatchGenerate();
    if (slot) return;
    auto& list = NewAnswer(slot).generated_info_list = decltype(slot->result->generated_info_list)::Empty();
    auto& seeds = m_Answers.ResHatchSkillSeedList();
    if (!seeds) return;
    for (auto& wanted : request.generate_list)
        for (auto& seed : seeds->result->skill_seed_list)
            if (seed->user_skill_seed_id == wanted->user_skill_seed_id)
                AddRecord(list) = {seed->user_skill_seed_id, seed->skill_seed_id, seed->blank_egg_id.value_or(0), 354};
}

void OfflineServer::Answer(const blank_egg_drop_list::Request&) {
    if (auto& slot = m_Answers.ResHatchBlankEggDropList(); !slot) NewAnswer(slot);
}
