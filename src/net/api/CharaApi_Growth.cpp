// What changes a kaiju or turns it into something else: growth, boards, DNA and sale.
#include "net/ApiFamily_Send.h"
#include "net/LaboBoardCostType.h"
#include "net/Records.h"
#include "net/api/CharaApi.h"
#include "net/api/chara.h"

using namespace webif::chara;

namespace {

constexpr size_t CharaSelectMax = 10;

// Only noticed: the server decides.
void CheckSelection(const List<u64>& ids, const char* message) {
    if (ids.size() > CharaSelectMax) Log::Error(message);
}

}  // namespace

void CharaApi::RequestCompose(u64 targetUserCharaId, const List<u64>& materialUserCharaIdList,
                              const OrderedMap<u64, u32>& materialItemIdList) {
    compose::Request request;
    request.user_chara_id = targetUserCharaId;
    request.material_chara = RecordsOf(materialUserCharaIdList, &compose::Request::material_chara_t::user_chara_id);
    for (auto& [id, num] : materialItemIdList) AddRecord(request.material_item) = {id, num};
    Send(request);
}

void CharaApi::RequestSkillInherit(u64 targetCharaId, u64 inheritSkillId, u32 slotNo) {
    skill_inherit::Request request;
    request.user_chara_id = targetCharaId;
    request.inherit_user_skill_id = inheritSkillId;
    request.slot_no = slotNo;
    Send(request);
}

void CharaApi::RequestSkillStrengthen(u64 userSkillId, u64 strengthenTargetLevel) {
    skill_strengthen::Request request;
    request.user_skill_id = userSkillId;
    request.strengthen_target_level = strengthenTargetLevel;
    Send(request);
}

void CharaApi::RequestSpAttackStrengthen(u64 userCharaId, u64 strengthenTargetLevel) {
    sp_attack_strengthen::Request request;
    request.user_chara_id = userCharaId;
    request.strengthen_target_level = strengthenTargetLevel;
    Send(request);
}

void CharaApi::RequestEvolution(u64 userCharaId, bool isPriorityUniversal) {
    evolution::Request request;
    request.user_chara_id = userCharaId;
    request.use_order_type = isPriorityUniversal ? 2 : 1;
    Send(request);
}

void CharaApi::RequestLevelLimitBreak(u64 userCharaId) {
    level_limit_break::Request request;
    request.user_chara_id = userCharaId;
    Send(request);
}

// ---- Parameter boards

void CharaApi::RequestCharaBoardOpen(u64 userCharaId, u64 boardId, LaboBoardCostType costType) {
    board_open::Request request;
    request.user_chara_id = userCharaId;
    request.parameter_board_id = boardId;
    request.cost_type = costType == LaboBoardCostType::Cost ? 1 : 2;
    Send(request);
}

void CharaApi::RequestCharaElementOpen(u64 userCharaId, u64 elementId, u64 freeElementId, u32 facterPriority, u64 materialUserCharaId) {
    element_open::Request request;
    request.user_chara_id = userCharaId;
    request.element_id = elementId;
    request.free_element_id = freeElementId;
    request.use_order_type = facterPriority;
    request.material_user_chara_id = materialUserCharaId;
    Send(request);
}

void CharaApi::RequestCharaFreeElementSelect() { Send(free_element_select::Request()); }

void CharaApi::RequestCharaFreeElementReset(u64 userCharaId, u64 elementId, u64 freeElementId) {
    free_element_reset::Request request;
    request.user_chara_id = userCharaId;
    request.element_id = elementId;
    request.free_element_id = freeElementId;
    Send(request);
}

// ---- DNA and sale

void CharaApi::RequestDnaList() { Send(dna_list::Request()); }

void CharaApi::RequestDnaExtraction(const List<u64>& userCharaIdList) {
    CheckSelection(userCharaIdList, "DNA抽出:同時選択可能数が不正");
    dna_extraction::Request request;
    request.user_chara_info = RecordsOf(userCharaIdList, &dna_extraction::Request::user_chara_info_t::user_chara_id);
    Send(request);
}

void CharaApi::RequestDnaRestore(u64 dnaParams, u64 dnaValue) {
    dna_restore::Request request;
    request.dna_params = dnaParams;
    request.dna_value = dnaValue;
    Send(request, {.codes = {::ResultCode::E0407}});
}

void CharaApi::RequestBuy(const List<u64>& userCharaIdList) {
    CheckSelection(userCharaIdList, "売却:同時選択可能数が不正");
    buy::Request request;
    request.buy_chara_list = RecordsOf(userCharaIdList, &buy::Request::buy_chara_list_t::user_chara_id);
    Send(request);
}
