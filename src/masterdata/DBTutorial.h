// What the server knows of a tutorial step: its id and its reward.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/TutorialStep.h"

namespace DB {

struct DBTutorial {
    u64 m_Id = 0;
    TutorialStep m_TutorialStep = TutorialStep::None;
    u64 m_RewardId = 0;
    FIELDS(m_Id, m_TutorialStep, m_RewardId)
};

}  // namespace DB
