// The player's collection. The answer to /chara/chara_list is the collection itself: all others change it in place.
#include "core/Global.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/chara.h"
#include "net/offline/OfflineServer.h"

using namespace webif::chara;
using webif::common::chara_t;

void OfflineServer::Answer(const chara_list::Request&) { DebugCreateResCharaList(); }

void OfflineServer::DebugCreateResCharaList() {
    auto& slot = m_Answers.ResCharaList();
    if (slot) return;
    auto& list = NewAnswer(slot).chara_list = decltype(slot->result->chara_list)::Empty();
    slot->result_code = "S0000";
    std::vector<u64> members = {106, 107, 113};
    u64 idx = 0;
    for (auto param : GameDataMgr::I()->GetDBCharaParamList()) {
        u64 number = idx++, id = param->m_Id;
        if (id < 100 || id > 99999) continue;
        auto& chara = AddRecord(list);
        static_cast<chara_t&>(chara) = *DebugCreateChara(id);
        chara.user_chara_id = number;
        chara.is_lock = number > 160;
        if (id == 109) {
            chara.rarity = 6;
            chara.level = 90;
            chara.is_favorite = 1;
        }
        chara.is_belonging = std::erase(members, id);
    }
}

Shared<chara_t> OfflineServer::DebugCreateChara(u64 id) {
    auto chara = Shared<chara_t>::Make();
    auto param = GameDataMgr::I()->GetDBCharaParam(id);
    if (!param) param = GameDataMgr::I()->GetDBCharaParamFromIdx(1);
    chara->user_chara_id = id + 1234;
    chara->chara_param_id = id;
    chara->name = Text::Empty();
    chara->exp = 1;
    chara->level = 1;
    chara->sp_attack_level = 1;
    chara->skill_list = List<Shared<chara_t::skill_t>>::Empty();
    if (!param) return chara;
    chara->rarity = Idx(param->m_Rarity);
    if (u64 unique = param->m_UniqueSkillId) AddRecord(chara->skill_list) = {unique + 10000, 2, unique, 0, 1};
    u64 slot = 0;
    for (u64 common : param->m_CommonSkillId) {
        ++slot;
        if (common != 0) AddRecord(chara->skill_list) = {common + 220000, 1, common, slot, 1};
    }
    return chara;
}

Shared<chara_t> OfflineServer::DebugFindChara(u64 userId) const {
    if (auto& slot = m_Answers.ResCharaList())
        for (auto& c : slot->result->chara_list)
            if (c->user_chara_id == userId) return c;
    return {};
}
Shared<chara_t> OfflineServer::DebugGetChara(u64 userId) const {
    auto chara = DebugFindChara(userId);
    return chara ? chara : DebugCreateChara(userId - 1234);
}

// ---- Flags, teams and the picture book

void OfflineServer::Answer(const chara_lock::Request& request) { NewAnswer(m_Answers.ResCharaLock()).is_register = request.is_register; }
void OfflineServer::Answer(const favorite::Request& request) {
    NewRecord(m_Answers.ResPartner());
    if (auto& slot = m_Answers.ResCharaList())
        for (auto& c : slot->result->chara_list) c->is_favorite = c->user_chara_id == request.user_chara_id;
}
void OfflineServer::Answer(const support::Request&) { NewRecord(m_Answers.ResSupport()); }

void OfflineServer::Answer(const book_status_list::Request&) {
    auto& slot = m_Answers.ResBookStatusList();
    if (slot) return;
    auto& list = NewAnswer(slot).status_list;
    for (auto param : GameDataMgr::I()->GetDBCharaParamList()) AddRecord(list) = {param->m_Id, 1};
}

void OfflineServer::Answer(const team_list::Request&) {
    auto& slot = m_Answers.ResTeamList();
    if (slot) return;
    DebugCreateResCharaList();
    std::vector<Shared<chara_t>> members;
    for (auto& c : m_Answers.ResCharaList()->result->chara_list)
        if (c->is_belonging == 1) members.push_back(c);
    members.resize(3);
    auto& result = NewAnswer(slot);
    result.current_team_no = 1;
    for (u32 no = 1; no <= Global::TeamMax; ++no) {
        auto& team = AddRecord(result.team_info);
        team.team_no = no;
        team.team_name = Text::Empty();
        team.leader_chara_no = 1;
        u32 order = 0;
        for (auto& member : members) AddRecord(team.team_chara_list) = {++order, member};
    }
}
