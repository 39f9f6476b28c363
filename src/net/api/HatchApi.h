// The egg hatchery.
#pragma once
#include <optional>

#define API_FAMILY "net/api/hatch.inc"
#include "net/api/Family.inc"

enum class QuestKind : int;

class HatchApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestHatchSkillSeedList();
    void RequestHatchBlankEggList();
    void RequestHatchSetBlankEgg(std::optional<u64> userSkillSeedId, u64 skillSeedId, u64 blankEggId);
    void RequestHatchGenerate(const List<u64>& userSkillSeedIds);
    void RequestHatchBlankEggDropList(QuestKind questKind);

#include "net/api/Answers.inc"
};
