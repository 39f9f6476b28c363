// The play guide's first page, and the illustrated guide in three pages.
#pragma once
#include "ui/base/UITabBar.h"

namespace UICommon {
class UIObjResizeContent;
}

namespace UIKaijuMarket {

class UIKaijuMarketPlayGuideTop : public UICommon::UIOutGameBase {
    COMPONENT(UIKaijuMarketPlayGuideTop, UICommon::UIOutGameBase)
    MEMBER_ENUM(BtnKind, EasyGuide = 0, HowToPlay, QA, Num)
    void OnStart() override { SetupButton(); }
};

// How to find a kaiju, to bid for it, and to get it.
ENUM(GuideKind, Search = 0, Bid, Get, Num)
class UIKaijuMarketEasyGuide : public UICommon::UITabBar<GuideKind> {
    COMPONENT(UIKaijuMarketEasyGuide, UICommon::UITabBar<GuideKind>)
    void OpneGuide(GuideKind kind);
    void OnFrame() override;

    std::array<engine::Ref<engine::SceneObject>, static_cast<size_t>(GuideKind::Num)> m_GuideObj;  // the pages
    engine::Ref<UICommon::UIObjResizeContent> m_ResizeContent;
};

}  // namespace UIKaijuMarket
