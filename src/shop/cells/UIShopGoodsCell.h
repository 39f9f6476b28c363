// The goods of any shop, with their prices.
#pragma once
#include "shop/ShopGoodsCellData.h"
#include "ui/lists/UIScrollListView.h"
#include "ui/widgets/RewardSlot.h"

namespace OutGame {

class UIShopBanner;

class UIShopGoodsCell : public UICommon::UIScrollListCellBase<ShopGoodsCellData> {
    COMPONENT(UIShopGoodsCell, UICommon::UIScrollListCellBase<ShopGoodsCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, DECIDE, DETAIL, NUM)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<ShopGoodsCellData>& data) override;

    engine::Ref<engine::SceneObject> m_IconPos, m_DisableObj;
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;
    engine::Ref<UICommon::UITextCtrl> m_GoodsName, m_RemainText, m_SoldOutText, m_UIPayBtnText;
    std::array<engine::Ref<UICommon::UIItemBoard>, 2> m_ItemBoards;  // the price

private:
    UICommon::RewardSlot m_Icon;
};

class UIShopGoodsScrollListView : public UICommon::UIScrollListView<ShopGoodsCellData> {
    COMPONENT(UIShopGoodsScrollListView, UICommon::UIScrollListView<ShopGoodsCellData>)
    engine::Ref<UIShopBanner> m_Banner;  // of the trade shop; none in the others
};

}  // namespace OutGame
