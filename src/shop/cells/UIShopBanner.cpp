#include "shop/cells/UIShopBanner.h"

#include "assets/SpriteCtrl.h"
#include "core/TimeText.h"
#include "engine/AltText.h"
#include "masterdata/DBTradeShop.h"
#include "ui/base/Show.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

DESCRIBE(UIShopBanner) {
    FIELD(m_Images).Count(1);
    FIELD(m_DateText);
}

void UIShopBanner::SetTopBanner(const ShopBannerCellData& shop) {
    Show(m_DateText, !IsHiddenPeriod(shop.m_StartDate, shop.m_EndDate));
    Write(m_DateText, PeriodText(shop.m_StartDate, shop.m_EndDate, " ～ ") + "(予定)まで");
    for (auto& image : m_Images) engine::AltText::Set(image->Owner(), image == m_Images[0] ? shop.m_TradeShop->m_Name : "");
    m_Load.Stop();
    m_Load = StartRoutine(LoadAsyncSpritePath(shop.m_TradeShop->m_ImagePath));
}
engine::Routine UIShopBanner::LoadAsyncSpritePath(std::string path) {
    UICommon::SpriteCtrl<int> sprites;
    co_await sprites.LoadAsyncAllSprite(path);
    for (int i = 0; i < static_cast<int>(m_Images.size()); ++i) {
        sprites.AddDictionary(i, i);
        if (auto sprite = sprites.GetSprite(i)) m_Images[static_cast<size_t>(i)]->Sprite = sprite;
    }
}

DESCRIBE(UIShopBannerCell) {
    FIELD(ref_BtnList).Entries<UIShopBannerCell::CELL_BTN_KIND>();
    FIELD(m_Banner).Inside("DECIDE");
    FIELD(m_ItemBoards);
}
void UIShopBannerCell::SetUpCell(const Shared<ShopBannerCellData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    if (m_Banner) m_Banner->SetTopBanner(*m_CellData);
    auto& costs = m_CellData->m_CostList;
    for (size_t i = 0; i < m_ItemBoards.size(); ++i) {
        Show(m_ItemBoards[i], i < costs.size());
        if (m_ItemBoards[i] && i < costs.size()) m_ItemBoards[i]->Init(costs[i], true);
    }
}

DESCRIBE(UIShopBannerScrollListView) { FIELD(temp_CellPrefabList).Each<UIShopBannerCell>(); }

}  // namespace OutGame
