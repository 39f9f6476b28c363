// The screen of one lot: the kaiju, the ranking, and the player's bid; or what he has won, to pay for or to cancel. It decides
// nothing: the market asks once a frame what was pressed, and hands it new records.
#pragma once
#include "market/KaijuMarks.h"
#include "market/bid/UIBidRankList.h"
#include "market/bid/UIKaijuMarketProjection.h"
#include "market/bid/UIQuickBidBonusIcon.h"
#include "market/rules/Announcer.h"
#include "market/rules/Bid.h"
#include "market/rules/Ranking.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UIAnimOneShot.h"

namespace DB {
struct DBMarketWords;
}

namespace UIKaijuMarket {

class UIBidScreen : public UICommon::UIOutGameBase {
    COMPONENT(UIBidScreen, UICommon::UIOutGameBase)
    // QuickSlider is pressed when the player turns to a quick bid, by the slider or with the last step up.
    MEMBER_ENUM(BtnKind, Detail = 0, SpPreview, Favorite, Bid, QuickBidEnd, Payment, Cancel, QuickSlider, Num)
    using RankActionType = KaijuMarket::RankActionType;

    void OpenBidScreen(const KaijuMarket::BidScreenData& data, bool successfulBid);
    void UpdateBidScreen(const KaijuMarket::BidScreenData& data, bool isBid);  // isBid: after the player's own
    const KaijuMarket::BidScreenData& BidScreenData() const { return m_BidScreenData; }
    int BidNum() const { return m_BidNum.Num(); }
    bool IsFavorite() const { return m_BidScreenData.IsFavorite; }
    void ChangeWatch(bool isFavorite);
    bool IsTrigBtn(BtnKind kind) { return GetClickBtnIndex() == Idx(kind); }
    bool IsClickQuickBidBonus() const;

    // ---- No bid for some seconds
    void OnBtnLock(int seconds);
    void SetBtnLockTime(int seconds) { Write(m_BtnLockTime, seconds); }
    void OffBtnLock() { Show(m_BtnLockObj, false); }
    bool IsBtnLock() const { return m_BtnLockObj && m_BtnLockObj->ActiveSelf(); }

    // ---- What happens to the player's bid
    void ActiveRankAction(RankActionType type);
    void OtherQuickBidAction();
    void InQuickBid(const std::string& text);  // he has it; text: what the announcer says

    // ---- The announcer
    void SetSerif(Row<DB::DBMarketWords> words);  // none: he goes on with what he is saying
    void StopSerif();
    void SetSerifVolume(float volume, float fadeTime);
    void SetVisibleAnnouncer(bool isVisible);

    void SetVisibleProjection(bool isVisible);
    void DeleteKaijuProjection();

    // ---- In the tutorial, which holds the buttons
    bool IsQuickSlider() const { return m_BidNum.IsQuick(); }
    void SetQuickSliderEnabled(bool isEnabled);
    engine::Ref<engine::SceneObject> TutorialObj(std::string_view cursor);  // what its cursor of that name points at
    void OnClickTutorialPlus() { m_BidNum.Add(1), ShowNumber(); }
    void OnClickTutorialMinus() { m_BidNum.Add(-1), ShowNumber(); }

    void OnClickPlus() { Step(1); }
    void OnClickMinus() { Step(-1); }
    void OnRepeatPlus() { Step(KaijuMarket::BidStep(HeldTime())); }
    void OnRepeatMinus() { Step(-KaijuMarket::BidStep(HeldTime())); }
    void OnPress();
    void OnQuickSlider(float value);
    void OnClickTimeChange();
    void OnClickProjectionExpansion() { Enlarge(true); }
    void OnClickProjectionShrink() { Enlarge(false); }
    void OnCreate() override;
    void OnFrame() override;

    // The lot
    engine::Ref<engine::Label> m_KaijuName, m_AnotherName;
    engine::Ref<engine::Image> m_Rarity, m_Compatibility;
    engine::Ref<engine::SceneObject> m_LegendObj;
    engine::Ref<engine::Label> m_TimeTitelText, m_DateTimeText, m_LimitPrice, m_ListingNumber, m_NowBidNum, m_JoinNum, m_MineBidNum;
    engine::Ref<engine::Animator> m_BidStatusAnimObj;
    engine::Ref<UIBidRankList> m_UIBidRankList;
    engine::Ref<UIQuickBidBonusIcon> m_UIQuickBidBonusIcon;
    engine::Ref<engine::SceneObject> m_FavoriteOnObj;
    List<engine::Ref<engine::SceneObject>> m_QuickMarketOffObjList;  // what a market without bids doesn't need
    engine::Ref<UIKaijuMarketProjection> m_Projection;
    engine::Ref<engine::SceneObject> m_ProjectionObj, m_ProjectionBigObj;  // small and large
    engine::Ref<engine::Button> m_ProjectionExpansion, m_ProjectionShrink;

    // The bid
    engine::Ref<engine::SceneObject> m_BidObj;
    engine::Ref<ButtonEx> m_PlusBtn, m_MinusBtn;
    engine::Ref<engine::Slider> m_QuickBidSlider;
    engine::Ref<engine::SceneObject> m_QuickBidSliderLock, m_BtnLockObj;
    engine::Ref<engine::Label> m_BidBtnNum, m_BtnLockTime;

    // A won lot
    engine::Ref<engine::SceneObject> m_SuccessfulBidObj;
    engine::Ref<engine::Label> m_SuccessfulBidPrice, m_PaymentDate, m_PaymentBtnText;

    // What happens
    engine::Ref<engine::SceneObject> m_AnnouncerObj;
    engine::Ref<engine::Label> m_SerifText;
    engine::Ref<UICommon::UIAnimOneShot> m_RankUpActionObj, m_RankDownActionObj, m_OtherQuickBidAction;
    engine::Ref<engine::Label> m_RankUpActionText, m_RankDownActionText;
    engine::Ref<engine::SceneObject> m_QuickBidObj;
    engine::Ref<engine::Label> m_QuickBidText;

private:
    using BidStage = KaijuMarket::BidStage;
    static bool HasBtn(BtnKind kind, BidStage stage);
    void SetStage(BidStage stage);
    void ShowLot();
    void ShowTimes();
    void ShowNumber();
    TimeSpan HeldTime() const;
    void Step(int by);
    void OnQuickChange();
    void Enlarge(bool isLarge);
    engine::Routine Speak(std::string voice);
    static engine::Routine PlayOnce(engine::Ref<UICommon::UIAnimOneShot> action);

    KaijuMarket::BidScreenData m_BidScreenData;
    KaijuMarket::BidNumber m_BidNum;
    BidStage m_Stage = BidStage::Bid;
    bool m_IsLeftTime = true;  // else the date
    DateTime m_PressedAt;      // the step button that is held
    KaijuMarket::Hesitation m_Hesitation;
    int m_SeHandle_Slider = -1, m_SeHandle_RankAction = -1;
    float m_SerifVolume = 1;
    engine::RoutineHandle m_ActionWordsCoroutine, m_RankAction;
    KaijuMarket::KaijuMarks m_Marks;
    std::unique_ptr<UIAnimatorCtrl> m_BidStatusAnim;
};

}  // namespace UIKaijuMarket
