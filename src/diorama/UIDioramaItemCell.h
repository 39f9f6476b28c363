// The list of diorama parts. Its cell is also the icon of a reward.
#pragma once
#include "diorama/DioramaCellData.h"
#include "engine/Graphics.h"
#include "ui/lists/UIScrollListView.h"

namespace UICommon {
class UIIcon;
class UITextFraction;
}  // namespace UICommon

namespace OutGame {

class UIDioramaItemCell : public UICommon::UIDrawnListCell<DioramaItemCellData> {
    COMPONENT(UIDioramaItemCell, UICommon::UIDrawnListCell<DioramaItemCellData>)
    using DioramaItemCellData = OutGame::DioramaItemCellData;
    using DISP_TYPE = CellCountType;

    void Update_Disp() override;
    void SetDispLabel(bool flag);  // the count

    engine::Ref<UICommon::UIIcon> m_IconImage;
    engine::Ref<UICommon::UITextCtrl> m_ItemNameText, m_ItemNumText, m_NumInfoText, m_DisableText;
    engine::Ref<engine::SceneObject> m_DisableObj;

private:
    void ShowPlaced();
    void ShowCount();
};

class UIDioramaItemScrollListView : public UICommon::UIScrollListView<DioramaItemCellData> {
    COMPONENT(UIDioramaItemScrollListView, UICommon::UIScrollListView<DioramaItemCellData>)
    engine::Ref<UICommon::UITextFraction> m_UITextFraction;  // in the editor: how many are placed
};

}  // namespace OutGame
