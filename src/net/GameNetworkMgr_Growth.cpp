// What changes a kaiju or turns it into something else: growth, boards, DNA and sale.
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/LaboBoardCostType.h"
#include "net/Records.h"
#include "net/api/chara.h"

using webif::common::chara_t;

namespace {

// Ten kaiju pass without a message and eleven log an error. The selection is neither cut short nor
// held back in either case.
constexpr size_t CharaSelectMax = 10;

// Only noticed: the server decides.
void CheckSelection(const List<u64>& ids, const char* message) {
    if (ids.size() > CharaSelectMax) Log::Error(message);
}

}  // namespace

// Offline the gains are fixed numbers and the materials do not affect them. The kaiju used up do
// leave the collection, but the items are not counted down.
void GameNetworkMgr::RequestCompose(u64 targetUserCharaId, const List<u64>& materialUserCharaIdList,
                                    const OrderedMap<u64, u32>& materialItemIdList) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResCompose);
        m_ResCompose->result_code = "S0000";
        result.is_levelup = 1;
        result.get_exp = 1000;
        result.compose_result_code = 3;
        // This is the collection's own record, and it stays empty if the target is unknown. It is
        // fetched before the materials are erased, so the answer would keep it even if the target
        // were among them.
        result.chara_info = DebugFindChara(targetUserCharaId);
        result.property = DebugCreateProperty();
        result.user_params = DebugCreateUserParam();
        if (m_ResCharaList)
            std::erase_if(m_ResCharaList->result->chara_list, [&](auto& c) {
                return std::find(materialUserCharaIdList.begin(), materialUserCharaIdList.end(), c->user_chara_id) !=
                       materialUserCharaIdList.end();
            });
        return;
    }
    webif::chara::compose::Request request;
    request.user_chara_id = targetUserCharaId;
    // RecordsOf turns the plain ids into records by writing each one into the member named here.
    request.material_chara = RecordsOf(materialUserCharaIdList, &webif::chara::compose::Request::material_chara_t::user_chara_id);
    for (auto& [id, num] : materialItemIdList) AddRecord(request.material_item) = {id, num};
    Send(request, m_ResCompose);
}

// Offline the skill and the slot are not used. The answer shows a newly built kaiju of the same
// kind, and the collection stays as it is.
void GameNetworkMgr::RequestSkillInherit(u64 targetCharaId, u64 inheritSkillId, u32 slotNo) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResSkillInherit);
        if (auto target = DebugFindChara(targetCharaId)) {
            result.target_chara_info = DebugCreateChara(target->chara_param_id);
            // DebugCreateChara sets an id of its own, so the target's id is put back for the
            // answer to refer to the kaiju that was asked for.
            result.target_chara_info->user_chara_id = targetCharaId;
        }
        // An empty record is made here, whereas the other growth answers take theirs from
        // DebugCreateProperty.
        NewRecord(result.property);
        result.user_params = DebugCreateUserParam();
        return;
    }
    webif::chara::skill_inherit::Request request;
    request.user_chara_id = targetCharaId;
    request.inherit_user_skill_id = inheritSkillId;
    request.slot_no = slotNo;
    Send(request, m_ResSkillInherit);
}

// The request names a skill but not its owner, so offline every kaiju is searched for it. When
// nothing matches, the answer holds the property alone.
void GameNetworkMgr::RequestSkillStrengthen(u64 userSkillId, u64 strengthenTargetLevel) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResSkillStrengthen);
        result.property = DebugCreateProperty();
        if (!m_ResCharaList) return;
        for (auto& chara : m_ResCharaList->result->chara_list)
            for (auto& skill : chara->skill_list)
                if (skill->user_skill_id == userSkillId) {
                    // The level is written into the collection itself and stays. The search stops
                    // at the first match, so another kaiju with the same skill id keeps its old
                    // level.
                    skill->level = static_cast<s32>(strengthenTargetLevel);
                    result.after_chara_info = chara;
                    return;
                }
        return;
    }
    webif::chara::skill_strengthen::Request request;
    request.user_skill_id = userSkillId;
    request.strengthen_target_level = strengthenTargetLevel;
    Send(request, m_ResSkillStrengthen);
}

// Offline the kaiju comes back as it is in the collection, and the requested level is not applied.
void GameNetworkMgr::RequestSpAttackStrengthen(u64 userCharaId, u64 strengthenTargetLevel) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResSpAttackStrengthen);
        result.after_chara_info = DebugFindChara(userCharaId);
        result.property = DebugCreateProperty();
        return;
    }
    webif::chara::sp_attack_strengthen::Request request;
    request.user_chara_id = userCharaId;
    request.strengthen_target_level = strengthenTargetLevel;
    Send(request, m_ResSpAttackStrengthen);
}

void GameNetworkMgr::RequestEvolution(u64 userCharaId, bool isPriorityUniversal) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResEvolution);
        if (auto chara = DebugFindChara(userCharaId)) {
            result.chara_info = DebugCreateChara(chara->chara_param_id);
            // The raise is made on a new kaiju with the rarity from the master data, not on the
            // one in the collection. A kind of rarity 3 therefore shows 4 however often this is
            // called.
            result.chara_info->rarity++;
        }
        NewRecord(result.dna_info);
        result.property = DebugCreateProperty();
        return;
    }
    webif::chara::evolution::Request request;
    request.user_chara_id = userCharaId;
    // The order is sent as 2 when the universal kind is to be used first, and as 1 otherwise.
    request.use_order_type = isPriorityUniversal ? 2 : 1;
    Send(request, m_ResEvolution);
}

// Offline neither the kaiju nor the answer changes.
void GameNetworkMgr::RequestLevelLimitBreak(u64 userCharaId) {
    if (IsOfflineMode()) return;
    webif::chara::level_limit_break::Request request;
    request.user_chara_id = userCharaId;
    Send(request, m_ResLevelLimitBreak);
}

// ---- Parameter boards

void GameNetworkMgr::RequestCharaBoardOpen(u64 userCharaId, u64 boardId, LaboBoardCostType costType) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResCharaBoardOpen);
        // DebugGetChara is used because the next line needs a record to add to. For a kaiju in the
        // collection the opened board stays on it, and opening the same board again adds a second
        // entry.
        result.chara_info = DebugGetChara(userCharaId);
        AddRecord(result.chara_info->parameter_board_list) = {boardId};
        result.property = DebugCreateProperty();
        return;
    }
    webif::chara::board_open::Request request;
    request.user_chara_id = userCharaId;
    request.parameter_board_id = boardId;
    // Cost is sent as 1 and any other cost type as 2.
    request.cost_type = costType == LaboBoardCostType::Cost ? 1 : 2;
    Send(request, m_ResCharaBoardOpen);
}

void GameNetworkMgr::RequestCharaElementOpen(u64 userCharaId, u64 elementId, u64 freeElementId, u32 facterPriority,
                                             u64 materialUserCharaId) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResCharaElementOpen);
        // As with the boards, the element is added to the collection's record if there is one. The
        // free element, the priority and the material kaiju play no part offline, so the material
        // is not used up.
        result.chara_info = DebugGetChara(userCharaId);
        AddRecord(result.chara_info->element_list) = {elementId};
        result.property = DebugCreateProperty();
        return;
    }
    webif::chara::element_open::Request request;
    request.user_chara_id = userCharaId;
    request.element_id = elementId;
    request.free_element_id = freeElementId;
    request.use_order_type = facterPriority;
    request.material_user_chara_id = materialUserCharaId;
    Send(request, m_ResCharaElementOpen);
}

// Offline nothing is sent and no answer is made, so m_ResCharaFreeElementSelect may still be empty
// afterwards.
void GameNetworkMgr::RequestCharaFreeElementSelect() {
    if (!IsOfflineMode()) Send(webif::chara::free_element_select::Request(), m_ResCharaFreeElementSelect);
}

void GameNetworkMgr::RequestCharaFreeElementReset(u64 userCharaId, u64 elementId, u64 freeElementId) {
    if (IsOfflineMode()) return;
    webif::chara::free_element_reset::Request request;
    request.user_chara_id = userCharaId;
    request.element_id = elementId;
    request.free_element_id = freeElementId;
    Send(request, m_ResCharaFreeElementReset);
}

// ---- DNA and sale

void GameNetworkMgr::RequestDnaList() {
    if (!IsOfflineMode()) return Send(webif::chara::dna_list::Request(), m_ResDnaList);
    if (m_ResDnaList) return;
    auto& list = NewAnswer(m_ResDnaList).dna_list;
    u64 idx = 0;
    for (auto param : GameDataMgr::I()->GetDBCharaParamList()) {
        // The count goes up before the filter, so the second value is the position in the master
        // list from 1. If the first two rows are left out, the third still gets 3.
        ++idx;
        if (param->m_Id >= 100 && param->m_Id <= 9999) AddRecord(list) = {param->m_Id, idx};
    }
}

// Offline the answer holds only the player's parameters, and the extracted kaiju stay in
// m_ResCharaList.
void GameNetworkMgr::RequestDnaExtraction(const List<u64>& userCharaIdList) {
    CheckSelection(userCharaIdList, "DNA抽出:同時選択可能数が不正");
    if (IsOfflineMode()) {
        NewAnswer(m_ResDnaExtraction).user_params = DebugCreateUserParam();
        return;
    }
    webif::chara::dna_extraction::Request request;
    request.user_chara_info = RecordsOf(userCharaIdList, &webif::chara::dna_extraction::Request::user_chara_info_t::user_chara_id);
    Send(request, m_ResDnaExtraction);
}

void GameNetworkMgr::RequestDnaRestore(u64 dnaParams, u64 dnaValue) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResDnaRestore);
        // Offline dnaParams is read as a kaiju's parameter id, which is also the first value of
        // the entries RequestDnaList makes. The restored kaiju is only in the answer and does not
        // join the collection.
        result.chara_info = DebugCreateChara(dnaParams);
        result.user_params = DebugCreateUserParam();
        return;
    }
    webif::chara::dna_restore::Request request;
    request.dna_params = dnaParams;
    request.dna_value = dnaValue;
    Send(request, m_ResDnaRestore, {::ResultCode::E0407});
}

// Despite its name this sells the player's kaiju, as the logged message says. Offline it pays 100
// gold whatever the number of kaiju, and none of them leaves the collection.
void GameNetworkMgr::RequestBuy(const List<u64>& userCharaIdList) {
    CheckSelection(userCharaIdList, "売却:同時選択可能数が不正");
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResBuy);
        result.get_gold = 100;
        result.property = DebugCreateProperty();
        result.user_params = DebugCreateUserParam();
        return;
    }
    webif::chara::buy::Request request;
    request.buy_chara_list = RecordsOf(userCharaIdList, &webif::chara::buy::Request::buy_chara_list_t::user_chara_id);
    Send(request, m_ResBuy);
}
