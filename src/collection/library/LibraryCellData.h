// The records behind the picture book's cells.
#pragma once
#include "engine/Enum.h"
#include "masterdata/enums/WorkKind.h"
#include "ui/lists/CellDataBase.h"

namespace DB {
struct DBCharaParam;
struct DBDictionary;
}  // namespace DB

namespace OutGame {

// How far the player knows a kaiju.
ENUM(LibraryStatus, None = 0, Met, Got)

// A work, and how many of its kaiju are new.
struct LogoCellData : UICommon::CellDataBase {
    WorkKind m_WorkKind = WorkKind::None;
    int m_NewCount = 0;
};

struct CharaCellData : UICommon::CellDataBase {
    u64 Identity() const override;
    Row<DB::DBDictionary> m_Dictionary;
    Row<DB::DBCharaParam> m_CharaParam;
    LibraryStatus m_Status = LibraryStatus::None;
    bool m_IsNew = false;
};

ENUM(LibraryCellObject, NONE = -1, ICON, NEW_MARK, NUM)

}  // namespace OutGame
