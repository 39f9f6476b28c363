// What a model's motions need: the speed at which its walk matches the ground, and how high it hovers.
#pragma once
#include "engine/Describe.h"

struct GroundingParam {
    std::string AnimName;
    float TimeLength = 0;  // seconds; below 0: as long as the motion that plays
    float StartLength = 0, EndLength = 0;
    float BaseSpeed = 0;  // of this motion; 0: the model's
    FIELDS(AnimName, TimeLength, StartLength, EndLength, BaseSpeed)
};

class KaijuMotionParam : public engine::Component {
    COMPONENT(KaijuMotionParam, engine::Component)
    float m_BaseSpeed = 1;
    std::vector<GroundingParam> m_GroundingParam;
};
