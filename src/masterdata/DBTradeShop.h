// The trade shops, and the goods that each of them gives for items or DNA. The server tells which are open.
#pragma once
#include <array>

#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Item.h"
#include "masterdata/enums/Rarity.h"

namespace DB {

struct DBTradeShop {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_DisplayOrder = 0;   // the highest comes first
    std::string m_ImagePath;  // its banner
    FIELDS(m_Id, m_Name, m_DisplayOrder, m_ImagePath)
};

struct DBTradeShopGoods {
    u64 m_Id = 0;
    std::string m_Name;  // "[LF]" breaks the line
    u64 m_TradeShopId = 0;
    u64 m_DisplayOrder = 0;  // the highest comes first
    // Both costs are paid; None: no cost.
    std::array<CostKind, 2> m_CostKind{};
    std::array<u64, 2> m_CostId{}, m_CostValue{};
    u64 m_TradeLimit = 0;  // 0: without limit
    RewardType m_Type = RewardType::None;
    u64 m_VariableId = 0;  // which one, in the table of its type
    u64 m_ItemNum = 0;
    // Of a kaiju. A level of 0 stands for 1, no rarity for the kaiju's own.
    u32 m_Level = 0;
    Rarity m_Rarity = Rarity::None;
    u32 m_SpAttackLevel = 0, m_UniqueSkillLevel = 0;
    std::array<u64, 6> m_CommonSkillId{};  // not read
    std::array<u32, 6> m_CommonSkillLevel{};
    FIELDS(m_Id, m_Name, m_TradeShopId, m_DisplayOrder, m_CostKind, m_CostId, m_CostValue, m_TradeLimit, m_Type, m_VariableId, m_ItemNum,
           m_Level, m_Rarity, m_SpAttackLevel, m_UniqueSkillLevel, m_CommonSkillId, m_CommonSkillLevel)
};

}  // namespace DB
