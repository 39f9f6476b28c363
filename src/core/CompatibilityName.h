// The type of a kaiju in words.
#pragma once
#include "masterdata/enums/Chara.h"

inline const char* CompatibilityName(CompatibilityType type) {
    static constexpr const char* Names[] = {"", "パワー", "テクニック", "スピード", "タイプなし"};
    return Idx(type) >= 0 && type < CompatibilityType::Num ? Names[Idx(type)] : "";
}
