// Three short games between two kaiju that a skill can start: stopping a gauge, tapping fast, choosing colours in secret. The
// player plays for his half of the field, the computer for the other one, and for both on auto play.
#pragma once
#include "battle/BattleTypes.h"
#include "engine/Routine.h"
#include "masterdata/enums/Skill.h"

class GRXQTE_Main {
public:
    MEMBER_ENUM(DIFFICULTY, NORMAL = 0, HARD, EXPERT, NUM)
    // Player: his half has won. chr1p may be none.
    static engine::Wait<PlayerSide> Play(Skill::GRXQteType type, DIFFICULTY difficulty, engine::Ref<engine::SceneObject> parent,
                                         engine::Ref<KaijuModel> chr1p, engine::Ref<KaijuModel> chr2p);
};
