// The parameter boards, by which a kaiju grows beyond its level. A kaiju names its group of boards; what it has opened,
// released and chosen on them is the player's (CharaParameterBoard).
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Board.h"

namespace DB {

struct DBParameterBoard {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_ParameterBoardGroupId = 0;
    u64 m_BoardNo = 0;  // within its group, from 1 without gaps and in table order
    BoardOpneCondition m_OpenAbleCondition = BoardOpneCondition::None;
    u64 m_OpenAbleConditionValue = 0;  // of BeforeBoardElement: how many must be released on m_BeforeParameterBoardId
    // Opening it costs the one or the other.
    BoardCostType m_CostType = BoardCostType::None;
    u64 m_ReferenceValue = 0;  // of Item: which one
    u64 m_NeedNum = 0;
    BoardCostType m_SubstituteCostType = BoardCostType::None;
    u64 m_SubstituteReferenceValue = 0, m_SubstituteNeedNum = 0;
    u64 m_BeforeParameterBoardId = 0;
    FIELDS(m_Id, m_Name, m_ParameterBoardGroupId, m_BoardNo, m_OpenAbleCondition, m_OpenAbleConditionValue, m_CostType, m_ReferenceValue,
           m_NeedNum, m_SubstituteCostType, m_SubstituteReferenceValue, m_SubstituteNeedNum, m_BeforeParameterBoardId)
};

struct DBBoardElement {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_ParameterBoardId = 0;
    s32 m_PosX = 0, m_PosY = 0;  // its cell on the board
    BoardElementType m_ElementType = BoardElementType::None;
    s32 m_RiseValue = 0;           // may be negative
    u64 m_FreeElementGroupId = 0;  // of Free: its choices
    // Releasing it costs both; the second is gold or none.
    BoardCostType m_CostType1 = BoardCostType::None;
    u64 m_ReferenceValue1 = 0;  // of Item: which one; of Chara: the lowest rarity
    u64 m_NeedNum1 = 0;
    BoardCostType m_CostType2 = BoardCostType::None;
    u64 m_ReferenceValue2 = 0, m_NeedNum2 = 0;
    u64 m_BeforeElementId = 0;  // must be released first; 0: none
    FIELDS(m_Id, m_Name, m_ParameterBoardId, m_PosX, m_PosY, m_ElementType, m_RiseValue, m_FreeElementGroupId, m_CostType1,
           m_ReferenceValue1, m_NeedNum1, m_CostType2, m_ReferenceValue2, m_NeedNum2, m_BeforeElementId)
};

// One choice of a Free element.
struct DBFreeElement {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_FreeElementGroupId = 0;
    BoardParameterType m_ParameterType = BoardParameterType::None;
    s32 m_RiseValue = 0;
    FIELDS(m_Id, m_Name, m_FreeElementGroupId, m_ParameterType, m_RiseValue)
};

}  // namespace DB
