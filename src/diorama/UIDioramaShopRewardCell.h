// The icon of a reward that is a product of the diorama parts shop.
#pragma once
#include "diorama/DioramaCellData.h"
#include "engine/Graphics.h"
#include "ui/lists/UIScrollListCellBase.h"

namespace UICommon {
class UIIcon;
}

namespace OutGame {

class UIDioramaShopRewardCell : public UICommon::UIDrawnListCell<DioramaShopRewardCellData> {
    COMPONENT(UIDioramaShopRewardCell, UICommon::UIDrawnListCell<DioramaShopRewardCellData>)
    using DioramaShopRewardCellData = OutGame::DioramaShopRewardCellData;

    void Update_Disp() override;

    engine::Ref<UICommon::UIIcon> m_IconImage;
    engine::Ref<engine::Label> m_ProductNameText, m_CountText, m_CountNum;
};

}  // namespace OutGame
