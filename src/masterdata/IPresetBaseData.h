// What every reward-like record tells about itself, so that one icon can show it.
#pragma once
#include "engine/Values.h"

enum class Rarity : int;
enum class RewardType : int;

namespace UICommon {

struct IPresetBaseData {
    virtual ~IPresetBaseData() = default;
    virtual ::RewardType RewardType() const = 0;
    virtual u64 VariableId() const = 0;  // in the master data
    virtual u64 Value() const = 0;       // how many
    virtual ::Rarity Rarity() const = 0;
    virtual u32 Level() const = 0;
};

}  // namespace UICommon
