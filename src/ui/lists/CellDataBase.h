// The base of all records behind the cells of a list. The screen owns them; the cell that shows one holds the same record.
#pragma once
#include <string>

#include "engine/Values.h"

namespace UICommon {

struct CellDataBase {
    virtual ~CellDataBase() = default;
    // By which the player knows it again after a sort; 0: by its place in the list.
    virtual u64 Identity() const { return 0; }
    Prop<bool> DispUpdate;       // asks the cell to redraw, which clears it
    Prop<int> Index;             // in the list
    Prop<int> SelectInCell{-1};  // the button pressed inside the cell, as long as the list tells of it
    Prop<int> StencilIndex{-1};  // of the mask that its images are drawn through
    std::string m_SortedBy;      // "HP 1430": why it stands where it does, unless the cell shows that anyway
};

}  // namespace UICommon
