// The kaiju that a player can reserve for auctions to come, four in a row.
#pragma once
#include "market/MarketTypes.h"
#include "ui/lists/UIScrollListView.h"

namespace UICommon {
class UIKaijuIcon;
}

namespace UIKaijuMarket {

class UIKaijuMarketReserveTag : public UICommon::UIScrollListCellBase<KaijuMarket::ReserveTagData> {
    COMPONENT(UIKaijuMarketReserveTag, UICommon::UIScrollListCellBase<KaijuMarket::ReserveTagData>)
    MEMBER_ENUM(BtnKind, Reserve = 0, Num)
    void SetUpCell(const Shared<KaijuMarket::ReserveTagData>& data) override;
    void Update_Disp() override;

    engine::Ref<engine::Label> m_KaijuName;
    engine::Ref<UICommon::UIKaijuIcon> m_KaijuImage;
    engine::Ref<engine::SceneObject> m_ReserveObj;  // the mark
};

class UIKaijuMarketReserve : public UICommon::UIScrollListView<KaijuMarket::ReserveTagData> {
    COMPONENT(UIKaijuMarketReserve, UICommon::UIScrollListView<KaijuMarket::ReserveTagData>)
    void OnCreate() override;
};

}  // namespace UIKaijuMarket
