// Lists what a quick bid brings, with a page for each item:
//
//     co_await window->Init(canvas);                  // once
//     co_await window->Open(goods, isPaymentAfter);   // until it is closed
#pragma once
#include "market/bid/UIQuickBidBonusCell.h"
#include "ui/base/UIWindowBase.h"

namespace OutGame {
class OutGameCharaDetailUnit;
class OutGameItemDetailUnit;
}  // namespace OutGame
namespace UICommon {
class CanvasCtrl;
}
namespace UIKaijuMarket {

class UIQuickBidBonusWindow : public UICommon::UIWindowBase {
    COMPONENT(UIQuickBidBonusWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)
    UIQuickBidBonusWindow();
    ~UIQuickBidBonusWindow() override;
    engine::Routine Init(engine::Ref<UICommon::CanvasCtrl> canvas);
    engine::Routine Open(Shared<KaijuMarket::IQuickBidBonusGoods> goods, bool paymentAfter);

    engine::Ref<UIQuickBidBonusScrollListView> m_ScrollList;
    engine::Ref<engine::Label> m_InfoText;  // only before the payment

private:
    engine::Routine OpenItemDetail(Shared<QuickBidBonusCellData> cell);
    engine::Routine OpenCharaDetail(u64 charaParamId);
    std::shared_ptr<OutGame::OutGameCharaDetailUnit> m_CharaDetail;
    std::shared_ptr<OutGame::OutGameItemDetailUnit> m_ItemDetail;
};

}  // namespace UIKaijuMarket
