// The record behind a cell that shows blank eggs of one kind.
#pragma once
#include <array>

#include "collection/CellStatus.h"
#include "masterdata/DBEgg.h"
#include "masterdata/enums/RewardType.h"
#include "ui/lists/CellDataBase.h"

namespace OutGame {

struct UIEggBlankCellData : UICommon::CellDataBase {
    MEMBER_ENUM(IconPartsKind, NewMark = 0, Remove, Count, ChargeLabel, Num)
    Row<DB::DBBlankEgg> m_BlankEggParam;
    std::array<bool, 4> m_IconPartsView{};  // by IconPartsKind
    CellCountType m_TextDispType = CellCountType::POSSESSION;
    CellStatus m_Status = CellStatus::NORMAL;
    u64 m_Count = 0;
    ::RewardType m_RewardType = ::RewardType::None;

    u64 Identity() const override { return m_BlankEggParam ? m_BlankEggParam->m_Id : 0; }
    void SetPartsView(IconPartsKind kind, bool isShown) { m_IconPartsView[static_cast<size_t>(kind)] = isShown; }
};

}  // namespace OutGame
