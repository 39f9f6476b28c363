// What the market has to tell the player about his bids: a list, and one notice opened from it.
#pragma once
#include "market/MarketTypes.h"
#include "ui/lists/UIScrollListView.h"

namespace UIKaijuMarket {

// Title, age and mark of a notice, as the list and the window show them; the list also says which kaiju it is about.
class UIKaijuMarketInfoCell : public UICommon::UIScrollListCellBase<KaijuMarket::InfoData> {
    COMPONENT(UIKaijuMarketInfoCell, UICommon::UIScrollListCellBase<KaijuMarket::InfoData>)
    MEMBER_ENUM(BtnKind, Cell = 0, Num)
    void SetUpCell(const Shared<KaijuMarket::InfoData>& data) override;
    engine::Ref<engine::Label> m_TitleText, m_KaijuText, m_TimeText;
    engine::Ref<engine::SceneObject> m_NewMark;
};
class UIKaijuMarketInfoList : public UICommon::UIScrollListView<KaijuMarket::InfoData> {
    COMPONENT(UIKaijuMarketInfoList, UICommon::UIScrollListView<KaijuMarket::InfoData>)
};
class UIKaijuMarketInfoWindow : public engine::Component {
    COMPONENT(UIKaijuMarketInfoWindow, engine::Component)
    void Init(const KaijuMarket::InfoData& info);
    engine::Ref<engine::Label> m_TitleText, m_TimeText, m_MainText;
    engine::Ref<engine::SceneObject> m_NewMark;
};

class UIKaijuMarketInfo : public engine::Component {
    COMPONENT(UIKaijuMarketInfo, engine::Component)
    void SetInformationDataList(const List<Shared<KaijuMarket::InfoData>>& list);
    void OpenInfoWindow(const KaijuMarket::InfoData& info);  // in place of the list
    void CloseInfoWindow();
    engine::Ref<UIKaijuMarketInfoList> m_InfoListObj;
    engine::Ref<UIKaijuMarketInfoWindow> m_InfoWindow;
};

}  // namespace UIKaijuMarket
