// Cells and lists named after one kind of goods, for the templates of a service. They show it as those of all goods do.
#pragma once
#include "shop/cells/UIShopGoodsCell.h"

namespace OutGame {

class UIShopItemCell : public UIShopGoodsCell {
    COMPONENT(UIShopItemCell, UIShopGoodsCell)
};
class UIShopDnaCell : public UIShopGoodsCell {
    COMPONENT(UIShopDnaCell, UIShopGoodsCell)
};
class UIShopRecoveryCell : public UIShopGoodsCell {
    COMPONENT(UIShopRecoveryCell, UIShopGoodsCell)
};
class UIShopOtherCell : public UIShopGoodsCell {
    COMPONENT(UIShopOtherCell, UIShopGoodsCell)
};

class UIShopProductScrollListView : public UIShopGoodsScrollListView {
    COMPONENT(UIShopProductScrollListView, UIShopGoodsScrollListView)
};
class UIShopDnaScrollListView : public UIShopGoodsScrollListView {
    COMPONENT(UIShopDnaScrollListView, UIShopGoodsScrollListView)
};
class UIShopRecoveryScrollListView : public UIShopGoodsScrollListView {
    COMPONENT(UIShopRecoveryScrollListView, UIShopGoodsScrollListView)
};
class UIShopOtherScrollListView : public UIShopGoodsScrollListView {
    COMPONENT(UIShopOtherScrollListView, UIShopGoodsScrollListView)
};

}  // namespace OutGame
