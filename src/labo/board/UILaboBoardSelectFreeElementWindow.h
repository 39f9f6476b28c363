// Chooses what a free element raises.
#pragma once
#include "labo/board/UILaboBoardWindow.h"
#include "ui/lists/UIScrollListView.h"

namespace DB {
struct DBFreeElement;
}

namespace OutGame {

struct LaboBoardFreeElementCellData : UICommon::CellDataBase {
    Row<DB::DBFreeElement> m_Element;
    bool m_IsSelect = false;
    bool m_IsDisable = false;  // chosen already
};

class UILaboBoardFreeElementCell : public UICommon::UIDrawnListCell<LaboBoardFreeElementCellData> {
    COMPONENT(UILaboBoardFreeElementCell, UICommon::UIDrawnListCell<LaboBoardFreeElementCellData>)
    void Update_Disp() override;
    engine::Ref<UICommon::UITextCtrl> m_TextTitle, m_TextValue;
    engine::Ref<engine::SceneObject> m_SelectObj, m_DisableObj;
};

class UILaboBoardFreeElementScrollListView : public UICommon::UIScrollListView<LaboBoardFreeElementCellData> {
    COMPONENT(UILaboBoardFreeElementScrollListView, UICommon::UIScrollListView<LaboBoardFreeElementCellData>)
};

class UILaboBoardSelectFreeElementWindow : public UILaboBoardWindow {
    COMPONENT(UILaboBoardSelectFreeElementWindow, UILaboBoardWindow)
    void SetupDisplay(u64 freeElementGroupId, u64 chosenId);
    bool IsSelectParam() const { return m_IsSelectParam; }  // another one was tapped in this frame
    Row<DB::DBFreeElement> SelectFreeElement() const { return m_Select ? m_Select->m_Element : nullptr; }
    void OnFrame() override;
    engine::Ref<UILaboBoardFreeElementScrollListView> m_ScrollView;

private:
    List<Shared<LaboBoardFreeElementCellData>> m_DataList;
    Shared<LaboBoardFreeElementCellData> m_Select;
    bool m_IsSelectParam = false;
};

}  // namespace OutGame
