// The kaiju of a bid screen, which turns by itself.
#pragma once
#include "collection/preview/UIKaijuProjection.h"

namespace UIKaijuMarket {

class UIKaijuMarketProjection : public UICommon::UIKaijuProjection {
    COMPONENT(UIKaijuMarketProjection, UICommon::UIKaijuProjection)
    void OnCreate() override;
};

}  // namespace UIKaijuMarket
