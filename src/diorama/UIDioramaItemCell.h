// The list cell of a diorama part, also as the icon of a reward.
#pragma once
#include "diorama/DioramaCellData.h"
#include "engine/Graphics.h"
#include "ui/lists/UIScrollListCellBase.h"

namespace UICommon {
class UIIcon;
}

namespace OutGame {

class UIDioramaItemCell : public UICommon::UIScrollListCellBase<DioramaItemCellData> {
    COMPONENT(UIDioramaItemCell, UICommon::UIScrollListCellBase<DioramaItemCellData>)
    using DioramaItemCellData = OutGame::DioramaItemCellData;
    using DISP_TYPE = CellCountType;

    void SetUpCell(const Shared<DioramaItemCellData>& data) override;
    void Update_Disp() override;
    void SetDispLabel(bool flag);  // the count

    engine::Ref<UICommon::UIIcon> m_IconImage;
    engine::Ref<UICommon::UITextCtrl> m_ItemNameText, m_ItemNumText, m_NumInfoText, m_DisableText;
    engine::Ref<engine::SceneObject> m_DisableObj;

private:
    void ShowPlaced();
    void ShowCount();
};

}  // namespace OutGame
