// What the market recommends: pictures side by side, in a window or as a banner.
#pragma once
#include "market/MarketTypes.h"
#include "ui/base/UIOutGameBase.h"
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

// The pages, with arrows that lead from the last one to the first, and back.
class UINewsPages : public engine::Component {
    COMPONENT(UINewsPages, engine::Component)
    void Init(const List<KaijuMarket::NewsData>& news);
    int CurrentPage() const;
    void OnClickLeft() { Turn(-1); }
    void OnClickRight() { Turn(1); }

    engine::Ref<UIKaijuMarketNews> m_NewsBaseObj;  // copied for each page
    engine::Ref<ScrollSnapSelector> m_ScrollSnapSelector;
    engine::Ref<engine::SceneObject> m_NoNewsText;

private:
    void Turn(int step);
    std::vector<engine::Ref<UIKaijuMarketNews>> m_NewsObjList;
};

class UIKaijuMarketNewsWindow : public UICommon::UIWindowBase {
    COMPONENT(UIKaijuMarketNewsWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, Close = 0, Num)
    void Init(const List<KaijuMarket::NewsData>& news) { Get<UINewsPages>()->Init(news); }
};

// A banner. Its owner asks which button was pressed, and acts on the page that is shown.
class UIKaijuMarketTop : public UICommon::UIOutGameBase {
    COMPONENT(UIKaijuMarketTop, UICommon::UIOutGameBase)
    MEMBER_ENUM(BtnKind, Detail = 0, SpPreview, Num)
    void OnStart() override { SetupButton(); }
    void Init(const List<KaijuMarket::NewsData>& news);
    const KaijuMarket::NewsData* CurtNewsData() const;  // none without news

private:
    List<KaijuMarket::NewsData> m_NewsDataList;
};

}  // namespace UIKaijuMarket
