// The record behind a cell that shows a stack of items or one skill seed.
#pragma once
#include <array>

#include "collection/CellStatus.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBItem.h"
#include "masterdata/enums/RewardType.h"
#include "ui/lists/CellDataBase.h"

namespace OutGame {

struct SkillSeedItem {
    u64 m_UniqueId = 0;  // the player's id of it; 0 for one that is kept as a count
    Row<DB::DBSkillSeed> m_SkillSeedParam;
    int m_UseCount = 0;  // that remain
    int m_ProgressValue = 0;
    bool m_IsOperation = false;   // set in a blank egg
    bool m_IsEdit = false;        // in a window that lists the player's seeds
    bool m_IsDispRemain = false;  // shows the remaining uses in place of a count

    bool IsCountInfinity() const { return m_SkillSeedParam && m_SkillSeedParam->m_UseNum == 0; }
    const char* GetDisableText() const { return m_IsOperation ? "使用中" : "使用途中あり"; }
};

struct ItemCellData : UICommon::CellDataBase {
    u64 Identity() const override { return m_SkillSeedItem ? m_SkillSeedItem->m_UniqueId : m_ItemParam ? m_ItemParam->m_Id : 0; }
    MEMBER_ENUM(IconPartsKind, NewMark = 0, Remove, Count, Num)
    Row<DB::DBItem> m_ItemParam;
    Shared<SkillSeedItem> m_SkillSeedItem;                    // of a seed only
    bool m_IsInputWhenDisable = false;                        // its buttons work while it is disabled
    std::array<bool, 3> m_IconPartsView{false, false, true};  // by IconPartsKind
    CellCountType m_TextDispType = CellCountType::POSSESSION;
    CellStatus m_Status = CellStatus::NORMAL;
    u64 m_Count = 0;
    ::RewardType m_RewardType = ::RewardType::None;

    bool IsSkillSeed() const { return bool(m_SkillSeedItem); }
    void SetPartsView(IconPartsKind kind, bool isShown) { m_IconPartsView[static_cast<size_t>(kind)] = isShown; }
};

}  // namespace OutGame
