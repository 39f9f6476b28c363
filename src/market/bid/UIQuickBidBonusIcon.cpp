#include "market/bid/UIQuickBidBonusIcon.h"

namespace UIKaijuMarket {

DESCRIBE(UIQuickBidBonusIcon) { METHOD(OnClickDetailButton).Button("Detail"); }

}  // namespace UIKaijuMarket
