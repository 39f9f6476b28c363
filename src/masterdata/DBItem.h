// The items: everything that the player's bag can hold.
#pragma once
#include "core/SerializableDateTime.h"
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Chara.h"
#include "masterdata/enums/Item.h"

namespace DB {

struct DBItem {
    u64 m_Id = 0;
    std::string m_Name;  // "[LF]" breaks the line
    ItemType m_Type = ItemType::None;
    CompatibilityType m_CompatibilityType = CompatibilityType::None;  // the kaiju that it serves best; None: all alike
    u32 m_VariableValue = 0;                                          // of an ExpCapsule: its ExpCapsuleSize
    ItemRarity m_ItemRarity = ItemRarity::None;
    std::string m_Info;  // "[LF]" breaks the line
    std::string m_TexturePath;
    std::string m_SmallTexturePath;               // empty or "0": m_TexturePath
    u16 m_Value = 0;                              // of StaminaRecovery: percent; of DnaQuestNumRecovery: plays
    u32 m_MaxNum = 0;                             // not read
    bool m_QuickFlag = false;                     // its stock is not shown
    bool m_OverFlag = false, m_SellFlag = false;  // not read
    u32 m_SellPrice = 0;                          // not read
    SerializableDateTime m_UseStartDate;          // not read
    SerializableDateTime m_UseEndDate;            // no date: without end
    FIELDS(m_Id, m_Name, m_Type, m_CompatibilityType, m_VariableValue, m_ItemRarity, m_Info, m_TexturePath, m_SmallTexturePath, m_Value,
           m_MaxNum, m_QuickFlag, m_OverFlag, m_SellFlag, m_SellPrice, m_UseStartDate, m_UseEndDate)
};

}  // namespace DB
