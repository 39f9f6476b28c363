// The arena: rankings, opponents, and the road from the start of a battle to its end.
#pragma once
#define API_FAMILY "net/api/arena.inc"
#include "net/api/Family.inc"

struct QuestEndParam;

class ArenaApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestArenaHome();
    void RequestArenaRanking();
    void RequestArenaRewardInfo();
    void RequestArenaMatchPvp();
    void RequestArenaCheckMatching(u64 matchingUserId, u64 matchNo);
    void RequestArenaStart(u64 matchingUserId, u64 matchNo);
    void RequestArenaCommit(u64 battleId);
    void RequestArenaEnd(u64 battleId, const Shared<::QuestEndParam>& questEndParam);
    void RequestArenaGiveup(u64 battleId, const Shared<::QuestEndParam>& questEndParam);

#include "net/api/Answers.inc"
};
