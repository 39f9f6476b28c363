// A kaiju's numbers after it has grown, each with what was won.
#pragma once
#include <array>
#include <optional>

#include "labo/parts/UILaboResultParam.h"
#include "units/CharaData.h"

namespace OutGame {

ENUM(GrowthValue, NONE = -1, LV, LV_MAX, HP, ATTACK, SP, SHORT_DEF, LONG_DEF, LUCK, HIT, AVOID, COMBAT_POW, NUM)

class UILaboGrowthResult : public UILaboResultParam {
    COMPONENT(UILaboGrowthResult, UILaboResultParam)
    using Values = std::array<std::optional<s64>, Idx(GrowthValue::NUM)>;  // none: the kaiju has no such number
    static Values ValuesOf(const CharaData& kaiju);
    void ShowValues(const Values& now, const Values& before);
};

}  // namespace OutGame
