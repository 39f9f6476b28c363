// The picture book's list of works.
#pragma once
#include "collection/ObjectCell.h"
#include "collection/library/LibraryCellData.h"

namespace OutGame {

class UIKaijuLibraryLogoCell : public ObjectCell<LogoCellData, LibraryCellObject> {
    using Cell = ObjectCell<OutGame::LogoCellData, LibraryCellObject>;
    COMPONENT(UIKaijuLibraryLogoCell, Cell)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, SELECT, NUM)
    using Cell::SetUpCell;
    void SetUpCell(const Shared<LogoCellData>& data) override;
    void Update_Disp() override;
};

class UIKaijuLibraryLogoScrollView : public UICommon::UIScrollListView<LogoCellData> {
    COMPONENT(UIKaijuLibraryLogoScrollView, UICommon::UIScrollListView<LogoCellData>)
};

}  // namespace OutGame
