// The collection: its kaiju, the teams, the picture book, and what changes a kaiju or turns it into something else.
#pragma once
#include "engine/OrderedMap.h"
#define API_FAMILY "net/api/chara.inc"
#include "net/api/Family.inc"

enum class LaboBoardCostType : int;
namespace User {
class TeamSet;
}

class CharaApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestCharaList();
    void RequestCharaLock(u64 userCharaId, bool isRegister);
    void RequestFavorite(u64 userCharaid);
    void RequestSupport(u64 userCharaid);
    void RequestCharaEditUserCharaName(u64 userCharaId, const std::string& nickName);
    void RequestBookStatusList();
    void RequestTeamList();
    void RequestTeamEdit(const User::TeamSet& teamSet);
    void RequestCompose(u64 targetUserCharaId, const List<u64>& materialUserCharaIdList, const OrderedMap<u64, u32>& materialItemIdList);
    void RequestSkillInherit(u64 targetCharaId, u64 inheritSkillId, u32 slotNo);
    void RequestSkillStrengthen(u64 userSkillId, u64 strengthenTargetLevel);
    void RequestSpAttackStrengthen(u64 userCharaId, u64 strengthenTargetLevel);
    void RequestEvolution(u64 userCharaId, bool isPriorityUniversal);
    void RequestLevelLimitBreak(u64 userCharaId);
    void RequestCharaBoardOpen(u64 userCharaId, u64 boardId, LaboBoardCostType costType);
    void RequestCharaElementOpen(u64 userCharaId, u64 elementId, u64 freeElementId, u32 facterPriority, u64 materialUserCharaId);
    void RequestCharaFreeElementSelect();
    void RequestCharaFreeElementReset(u64 userCharaId, u64 elementId, u64 freeElementId);
    void RequestDnaList();
    void RequestDnaExtraction(const List<u64>& userCharaIdList);
    void RequestDnaRestore(u64 dnaParams, u64 dnaValue);
    void RequestBuy(const List<u64>& userCharaIdList);

#include "net/api/Answers.inc"
};
