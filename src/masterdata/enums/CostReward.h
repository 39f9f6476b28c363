// What a cost is paid with, as a possession.
#pragma once
#include "masterdata/enums/Item.h"
#include "masterdata/enums/RewardType.h"

inline RewardType RewardOf(CostKind cost) {
    switch (cost) {
        case CostKind::Currency: return RewardType::Currency;
        case CostKind::Money: return RewardType::Gold;
        case CostKind::Item: return RewardType::Item;
        case CostKind::Dna: return RewardType::Dna;
        default: return RewardType::None;
    }
}
