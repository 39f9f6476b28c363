// The trade shops: one banner for each, behind it what it gives for which items.
#pragma once
#include "outgame/OutGameBase.h"
#include "shop/ShopGoodsCellData.h"
#include "shop/ShopSubUnitBase.h"
#include "shop/windows/UIShopTradeWindow.h"

namespace OutGame {

class UIShopBannerScrollListView;
class UIShopGoodsScrollListView;

class ShopTradeUnit : public ShopSubUnitBase {
public:
    ShopTradeUnit();
    engine::Routine Init(ShopHost host) override;
    engine::Routine ExecUnit() override;
    void Stop() override;
    void Dispose() override;
    engine::Routine Update() override;
    bool IsUniquReturn() const override { return bool(m_Shop); }

private:
    void ShowShops();
    engine::Routine OpenShop(Shared<ShopBannerCellData> shop);
    engine::Wait<bool> RequestTradeGoodsList();
    void ShowGoods(float scrollPos);  // 0: from the top
    engine::Routine OpenDetielWindow(Shared<ShopGoodsCellData> goods) const;
    engine::Routine RequestTrade(Shared<ShopGoodsCellData> goods);

    std::shared_ptr<SimpleComponent<UIShopBannerScrollListView>> m_BannerList;
    std::shared_ptr<SimpleComponent<UIShopGoodsScrollListView>> m_GoodsList;
    PartOf<UIShopTradeWindow> m_TradeWindow;
    List<Shared<ShopBannerCellData>> m_BannerDataList;
    List<Shared<ShopGoodsCellData>> m_GoodsDataList;
    Shared<ShopBannerCellData> m_Shop;  // that is open
};

}  // namespace OutGame
