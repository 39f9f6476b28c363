// How many times to trade: what it brings, and what is left of the price.
#pragma once
#include "engine/Widgets.h"
#include "shop/ShopGoodsCellData.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/RewardSlot.h"
#include "ui/widgets/UICounter.h"

namespace OutGame {

class UIShopTradeCost : public engine::Component {
    COMPONENT(UIShopTradeCost, engine::Component)
    engine::Ref<UICommon::UIItemBoard> m_ItemBoards;
    engine::Ref<UICommon::UITextCtrl> m_CostValues, m_CostAfters;
};

class UIShopTradeWindow : public UICommon::UIWindowBase {
    COMPONENT(UIShopTradeWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, Cancel, Ok, NUM)
    void SetupDisplay(const Shared<ShopGoodsCellData>& goods);
    int GetTradeNum() const { return m_CounterData->m_PlayCount; }
    void OnClickMax();
    void OnFrame() override;

    engine::Ref<UICommon::UITextCtrl> m_TradeName, m_RemainText, m_ItemNumBeforeText, m_ItemNumAfterText, m_ItemNumAddText;
    engine::Ref<engine::SceneObject> m_IconPos, m_TradeItemNumRoot;
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;
    engine::Ref<UICommon::UICounter> m_UICounter;
    engine::Ref<engine::Button> m_MaxBtn;
    std::array<engine::Ref<UIShopTradeCost>, 2> m_CostBoxs;

private:
    void UpdateDisplay();
    Shared<ShopGoodsCellData> m_Goods;
    Shared<UICommon::UICounter::Data> m_CounterData = Shared<UICommon::UICounter::Data>::Make();
    UICommon::RewardSlot m_Icon;
};

}  // namespace OutGame
