// A product in the list of the diorama parts shop.
#pragma once
#include "diorama/DioramaCellData.h"
#include "engine/Graphics.h"
#include "ui/lists/UIScrollListView.h"

namespace UICommon {
class UIIcon;
}

namespace OutGame {

class UIDioramaShopCell : public UICommon::UIDrawnListCell<DioramaShopCellData> {
    COMPONENT(UIDioramaShopCell, UICommon::UIDrawnListCell<DioramaShopCellData>)
    void Update_Disp() override;
    engine::Ref<UICommon::UIIcon> m_IconImage;
    engine::Ref<engine::Label> m_ProductNameText, m_PriceText, m_DisableText;
    engine::Ref<engine::SceneObject> m_NewObj;
};

class UIDioramaShopScrollListView : public UICommon::UIScrollListView<DioramaShopCellData> {
    COMPONENT(UIDioramaShopScrollListView, UICommon::UIScrollListView<DioramaShopCellData>)
};

}  // namespace OutGame
