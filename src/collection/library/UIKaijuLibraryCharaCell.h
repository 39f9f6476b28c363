// The picture book's list of a work's kaiju.
#pragma once
#include "collection/ObjectCell.h"
#include "collection/library/LibraryCellData.h"

namespace UICommon {
class UIIconBase;
}

namespace OutGame {

class UIKaijuLibraryCharaCell : public ObjectCell<CharaCellData, LibraryCellObject> {
    using Cell = ObjectCell<OutGame::CharaCellData, LibraryCellObject>;
    COMPONENT(UIKaijuLibraryCharaCell, Cell)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, SELECT, NUM)
    using Cell::SetUpCell;
    void SetUpCell(const Shared<CharaCellData>& data) override;
    void Update_Disp() override;
};

class UIKaijuLibraryCharaScrollView : public UICommon::UIScrollListView<CharaCellData> {
    COMPONENT(UIKaijuLibraryCharaScrollView, UICommon::UIScrollListView<CharaCellData>)
    void SetWorkTitle(WorkKind work);
    engine::Ref<UICommon::UITextCtrl> m_Title;
    engine::Ref<UICommon::UIIconBase> m_TitleLogo;
};

}  // namespace OutGame
