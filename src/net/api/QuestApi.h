// Quest battles: progress, support players, and the road from the start of a battle to its end.
#pragma once
#include <optional>

#define API_FAMILY "net/api/quest.inc"
#include "net/api/Family.inc"

struct QuestEndParam;

class QuestApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestQuestProgress(u64 kind);
    void RequestQuestSupportList();
    void RequestQuestStart(u64 useTeamNo, u64 supportUserId, u64 questId, u32 boostRate, bool isRechallenge, std::optional<u64> towerId);
    void RequestQuestCommit(u64 battleId);
    void RequestQuestEnd(u64 battleId, const List<u64>& enemyList, const List<u64>& challengeList,
                         const Shared<::QuestEndParam>& questEndParam);
    void RequestQuestUpdateRemainHp(u64 battleId, u64 remainHp);

#include "net/api/Answers.inc"
};
