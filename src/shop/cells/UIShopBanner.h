// The banner of a trade shop, and the list of those that are open.
#pragma once
#include "shop/ShopGoodsCellData.h"
#include "ui/lists/UIScrollListView.h"

namespace OutGame {

class UIShopBanner : public engine::Component {
    COMPONENT(UIShopBanner, engine::Component)
    void SetTopBanner(const ShopBannerCellData& shop);

    List<engine::Ref<engine::Image>> m_Images;
    engine::Ref<UICommon::UITextCtrl> m_DateText;

private:
    engine::Routine LoadAsyncSpritePath(std::string path);
    engine::RoutineHandle m_Load;
};

class UIShopBannerCell : public UICommon::UIScrollListCellBase<ShopBannerCellData> {
    COMPONENT(UIShopBannerCell, UICommon::UIScrollListCellBase<ShopBannerCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, DECIDE, NUM)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<ShopBannerCellData>& data) override;

    engine::Ref<UIShopBanner> m_Banner;
    std::array<engine::Ref<UICommon::UIItemBoard>, 3> m_ItemBoards;  // what the shop takes
};

class UIShopBannerScrollListView : public UICommon::UIScrollListView<ShopBannerCellData> {
    COMPONENT(UIShopBannerScrollListView, UICommon::UIScrollListView<ShopBannerCellData>)
};

}  // namespace OutGame
