// What the player does to his kaiju.
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/chara.h"
#include "net/offline/OfflineServer.h"

using namespace webif::chara;

void OfflineServer::Answer(const compose::Request& request) {
    auto& result = NewAnswer(m_Answers.ResCompose());
    m_Answers.ResCompose()->result_code = "S0000";
    result.is_levelup = 1;
    result.get_exp = 1000;
    result.compose_result_code = 3;
    result.chara_info = DebugFindChara(request.user_chara_id);
    result.property = DebugCreateProperty();
    result.user_params = DebugCreateUserParam();
    auto& collection = m_Answers.ResCharaList();
    if (!collection) return;
    for (auto& material : request.material_chara)
        std::erase_if(collection->result->chara_list, [&](auto& c) { return c->user_chara_id == material->user_chara_id; });
}

void OfflineServer::Answer(const skill_inherit::Request& request) {
    auto& result = NewAnswer(m_Answers.ResSkillInherit());
    if (auto target = DebugFindChara(request.user_chara_id)) {
        result.target_chara_info = DebugCreateChara(target->chara_param_id);
        result.target_chara_info->user_chara_id = request.user_chara_id;
    }
    result.property = Purse();
    result.user_params = DebugCreateUserParam();
}

void OfflineServer::Answer(const skill_strengthen::Request& request) {
    auto& result = NewAnswer(m_Answers.ResSkillStrengthen());
    result.property = DebugCreateProperty();
    if (auto& collection = m_Answers.ResCharaList())
        for (auto& chara : collection->result->chara_list)
            for (auto& skill : chara->skill_list)
                if (skill->user_skill_id == request.user_skill_id) {
                    skill->level = static_cast<s32>(request.strengthen_target_level);
                    result.after_chara_info = chara;
                    return;
                }
}

void OfflineServer::Answer(const sp_attack_strengthen::Request& request) {
    auto& result = NewAnswer(m_Answers.ResSpAttackStrengthen());
    result.after_chara_info = DebugFindChara(request.user_chara_id);
    result.property = DebugCreateProperty();
}

void OfflineServer::Answer(const evolution::Request& request) {
    auto& result = NewAnswer(m_Answers.ResEvolution());
    if (auto chara = DebugFindChara(request.user_chara_id)) {
        result.chara_info = DebugCreateChara(chara->chara_param_id);
        result.chara_info->rarity++;
    }
    NewRecord(result.dna_info);
    result.property = DebugCreateProperty();
}

void OfflineServer::Answer(const board_open::Request& request) {
    auto& result = NewAnswer(m_Answers.ResCharaBoardOpen());
    result.chara_info = DebugGetChara(request.user_chara_id);
    AddRecord(result.chara_info->parameter_board_list) = {request.parameter_board_id};
    result.property = DebugCreateProperty();
}
void OfflineServer::Answer(const element_open::Request& request) {
    auto& result = NewAnswer(m_Answers.ResCharaElementOpen());
    result.chara_info = DebugGetChara(request.user_chara_id);
    AddRecord(result.chara_info->element_list) = {request.element_id};
    result.property = DebugCreateProperty();
}

// ---- DNA and sale

void OfflineServer::Answer(const dna_list::Request&) {
    auto& slot = m_Answers.ResDnaList();
    if (slot) return;
    auto& list = NewAnswer(slot).dna_list;
    u64 idx = 0;
    for (auto param : GameDataMgr::I()->GetDBCharaParamList()) {
        ++idx;
        if (param->m_Id >= 100 && param->m_Id <= 9999) AddRecord(list) = {param->m_Id, idx};
    }
}
void OfflineServer::Answer(const dna_extraction::Request&) { NewAnswer(m_Answers.ResDnaExtraction()).user_params = DebugCreateUserParam(); }
void OfflineServer::Answer(const dna_restore::Request& request) {
    auto& result = NewAnswer(m_Answers.ResDnaRestore());
    result.chara_info = DebugCreateChara(request.dna_params);
    result.user_params = DebugCreateUserParam();
}
void OfflineServer::Answer(const buy::Request&) {
    auto& result = NewAnswer(m_Answers.ResBuy());
    result.get_gold = 100;
    result.property = DebugCreateProperty();
    result.user_params = DebugCreateUserParam();
}
