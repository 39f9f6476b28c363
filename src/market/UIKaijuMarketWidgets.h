// The market's tabs, the notice of an empty list, and what the quick market says above its list.
#pragma once
#include "market/MarketTypes.h"
#include "ui/base/UITabBar.h"
#include "ui/widgets/UISwitchObjButton.h"

namespace UIKaijuMarket {

class UIKaijuMarketBtn : public UICommon::UISwitchObjButton {
    COMPONENT(UIKaijuMarketBtn, UICommon::UISwitchObjButton)
    void SetBadge(int num);  // none for 0
    engine::Ref<engine::SceneObject> m_BadgeObj;
    engine::Ref<engine::Label> m_BadgeText;
};

class UIKaijuMarketMenu : public UICommon::UITabBar<KaijuMarket::Scene> {
    COMPONENT(UIKaijuMarketMenu, UICommon::UITabBar<KaijuMarket::Scene>)
    void SetBadge(KaijuMarket::Scene scene, int num);
    void OnEnable() override;  // a tapped tab is lit only once it has opened
};

class UIKaijuMarketAnnounce : public engine::Component {
    COMPONENT(UIKaijuMarketAnnounce, engine::Component)
    MEMBER_ENUM(AnnounceType, Goods = 0, Favorite, History, CancelWait, Info, Filter, Num)
    void Init(AnnounceType type);
    engine::Ref<engine::Label> m_MsgText;
};

class UIKaijuMarketQuickMarketInfo : public engine::Component {
    COMPONENT(UIKaijuMarketQuickMarketInfo, engine::Component)
    void SetRamainNum(int num);  // purchases that the player has left
    engine::Ref<engine::Label> m_InfoText;

private:
    std::string m_BaseStr;  // as the template has it, with "[n]"
};

// The won lots, or those that wait for somebody's cancelling.
ENUM(HistoryTabType, History = 0, CancelWait, Num)
class UIKaijuMarketHistorySub : public UICommon::UITabBar<HistoryTabType> {
    COMPONENT(UIKaijuMarketHistorySub, UICommon::UITabBar<HistoryTabType>)
    using TabType = HistoryTabType;
};

}  // namespace UIKaijuMarket
