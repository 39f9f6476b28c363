#include "shop/ShopPopupCtrl.h"

#include "core/GameUtil.h"
#include "ui/base/CanvasCtrl.h"

namespace OutGame {

DESCRIBE(ShopPopupCtrl) {}

engine::Routine ShopPopupCtrl::Init(engine::Ref<engine::SceneObject> parent, std::shared_ptr<UIOutGameUnitCtrl>) {
    m_Parent = parent;
    co_return;
}

// Nothing is for sale until the shop has been built: says so and closes.
engine::Routine ShopPopupCtrl::OpenWindow(ShopPopupType popupType) {
    Log::Warning("the shop popup is not there yet: ", popupType);
    m_IsClosed = false;
    co_await GameUtil::I()->CommonOKWindow("現在、販売している商品はありません。", {}, m_Parent);
    m_IsClosed = true;
}
void ShopPopupCtrl::SetAsLastSibling() { Owner().SetAsLastSibling(); }

}  // namespace OutGame
