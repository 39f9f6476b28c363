#include "market/bid/UIKaijuMarketProjection.h"

namespace UIKaijuMarket {

DESCRIBE(UIKaijuMarketProjection) {}

void UIKaijuMarketProjection::OnCreate() {
    Base::OnCreate();
    IsInputActive = false;
    SetPosition(0, 0, -0.25f);
    SetRotation(0, 200, 0);
}

}  // namespace UIKaijuMarket
