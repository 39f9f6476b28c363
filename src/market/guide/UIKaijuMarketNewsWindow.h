// What the market recommends: pictures side by side.
#pragma once
#include "market/MarketTypes.h"
#include "ui/base/UIWindowBase.h"

class ScrollSnapSelector;
namespace UICommon {
class UIIcon;
}

namespace UIKaijuMarket {

class UIKaijuMarketNews : public engine::Component {
    COMPONENT(UIKaijuMarketNews, engine::Component)
    void Init(const KaijuMarket::NewsData& news);
    engine::Ref<UICommon::UIIcon> m_NewsImage;
    engine::Ref<engine::Label> m_DisplayDate;  // not on a general page
};

class UIKaijuMarketNewsWindow : public UICommon::UIWindowBase {
    COMPONENT(UIKaijuMarketNewsWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, Close = 0, Num)
    void Init(const List<KaijuMarket::NewsData>& news);
    void OnClickLeft() { Turn(-1); }
    void OnClickRight() { Turn(1); }

    engine::Ref<UIKaijuMarketNews> m_NewsBaseObj;  // copied for each page
    engine::Ref<ScrollSnapSelector> m_ScrollSnapSelector;
    engine::Ref<engine::SceneObject> m_NoNewsText;

private:
    void Turn(int step);  // from the last page to the first, and back
    std::vector<engine::Ref<UIKaijuMarketNews>> m_NewsObjList;
};

}  // namespace UIKaijuMarket
