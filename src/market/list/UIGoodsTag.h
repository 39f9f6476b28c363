// The lots of the market as a list: one tag for each.
#pragma once
#include "market/KaijuMarks.h"
#include "market/MarketTypes.h"
#include "ui/lists/UIScrollListView.h"

namespace UICommon {
class UIKaijuIcon;
}

namespace UIKaijuMarket {

class UIQuickBidBonusIcon;

class UIGoodsTag : public UICommon::UIDrawnListCell<KaijuMarket::GoodsTagData> {
    COMPONENT(UIGoodsTag, UICommon::UIDrawnListCell<KaijuMarket::GoodsTagData>)
    MEMBER_ENUM(BtnType, Bid = 0, Detail, Favorite, Num)
    MEMBER_ENUM(StatusAnimType, Nomarl = 0, InSide, OutSide, PaymentBefore, PaymentAfter, Cancel, CancelWait, SoldOut, SoldOut_CancelWait,
                Num)

    void Update_Disp() override;
    void OnFrame() override;
    void OnEnable() override;

    engine::Ref<engine::Label> m_KaijuName, m_AnotherName;
    engine::Ref<UICommon::UIKaijuIcon> m_KaijuImageNormal;
    engine::Ref<engine::Image> m_Rarity, m_Compatibility;
    engine::Ref<engine::Image> m_FrameTop, m_FrameBottom, m_FrameLeft, m_FrameRight;
    engine::Ref<engine::SceneObject> m_LegendObj, m_NewMark, m_Favorite;
    engine::Ref<engine::Animator> m_StatusAnimObj;
    engine::Ref<engine::Label> m_PriceText, m_BidPrice;  // what the price is, and the price
    engine::Ref<engine::Label> m_Time, m_PaymentDate;    // until the end of the auction; to pay
    engine::Ref<engine::Label> m_WaitingCount;           // how many wait for a cancelled one
    engine::Ref<UIQuickBidBonusIcon> m_UIQuickBidBonusIcon;

private:
    void ShowBidBtn();
    void ShowPrice();
    void ShowTimes();
    void ShowFrame();
    void ChangeVisual();
    KaijuMarket::KaijuMarks m_Marks;
    UICommon::SpriteCtrl<int> m_FrameSpriteCtrl;
    DateTime m_DataTimeBefore;  // when the times were last written
};

class UIGoodsTagScrollListView : public UICommon::UIScrollListView<KaijuMarket::GoodsTagData> {
    COMPONENT(UIGoodsTagScrollListView, UICommon::UIScrollListView<KaijuMarket::GoodsTagData>)
};

}  // namespace UIKaijuMarket
