// The egg hatchery.
#include "engine/Random.h"
#include "masterdata/DBEgg.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/QuestKind.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/hatch.h"

void GameNetworkMgr::RequestHatchSkillSeedList() {
    if (!IsOfflineMode()) return Send(webif::hatch::skill_seed_list::Request(), m_ResHatchSkillSeedList);
    if (m_ResHatchSkillSeedList) return;
    auto& result = NewAnswer(m_ResHatchSkillSeedList);
    auto egg = GameDataMgr::I()->GetDBBlankEggList().At(0);
    for (auto seed : GameDataMgr::I()->GetDBSkillSeedList()) {
        AddRecord(result.skill_seed_count_list) = {seed->m_Id, static_cast<u64>(engine::Random::Range(1, 3))};
        AddRecord(result.skill_seed_list) = {seed->m_Id, seed->m_Id, egg ? std::optional<u64>(egg->m_Id) : std::nullopt, 140, 1};
    }
}

void GameNetworkMgr::RequestHatchBlankEggList() {
    if (!IsOfflineMode()) return Send(webif::hatch::blank_egg_list::Request(), m_ResHatchBlankEggList);
    if (m_ResHatchBlankEggList) return;
    auto& list = NewAnswer(m_ResHatchBlankEggList).blank_egg_list;
    for (auto egg : GameDataMgr::I()->GetDBBlankEggList()) AddRecord(list) = {egg->m_Id};
}

void GameNetworkMgr::RequestHatchSetBlankEgg(std::optional<u64> userSkillSeedId, u64 skillSeedId, u64 blankEggId) {
    if (IsOfflineMode()) {
        if (!m_ResHatchSetBlankEgg) NewRecord(m_ResHatchSetBlankEgg);
        return;
    }
    if (userSkillSeedId == 0u) userSkillSeedId.reset();
    webif::hatch::set_blank_egg::Request request;
    AddRecord(request.set_blank_egg_list) = {userSkillSeedId, skillSeedId, blankEggId};
    Send(request, m_ResHatchSetBlankEgg);
}

void GameNetworkMgr::RequestHatchGenerate(const List<u64>& userSkillSeedIds) {
    using Generated = webif::hatch::generate::Response::result_t::generated_info_list_t;
    if (!IsOfflineMode()) {
        webif::hatch::generate::Request request;
        request.generate_list = RecordsOf(userSkillSeedIds, &webif::hatch::generate::Request::generate_list_t::user_skill_seed_id);
        return Send(request, m_ResHatchGenerate);
    }
    if (m_ResHatchGenerate) return;
    auto& list = NewAnswer(m_ResHatchGenerate).generated_info_list = List<Shared<Generated>>::Empty();
    if (!m_ResHatchSkillSeedList) return;
    for (u64 id : userSkillSeedIds)
        for (auto& seed : m_ResHatchSkillSeedList->result->skill_seed_list)
            if (seed->user_skill_seed_id == id) AddRecord(list) = {id, seed->skill_seed_id, seed->blank_egg_id.value_or(0), 354};
}

void GameNetworkMgr::RequestHatchBlankEggDropList(QuestKind questKind) {
    if (IsOfflineMode()) {
        if (!m_ResHatchBlankEggDropList) NewAnswer(m_ResHatchBlankEggDropList);
        return;
    }
    webif::hatch::blank_egg_drop_list::Request request;
    request.kind = static_cast<u64>(Idx(questKind));
    Send(request, m_ResHatchBlankEggDropList);
}
