// What stands in the market whatever its tab, and what opens over it: popups, a kaiju's page, its special attack, the news
// and the bid screen. It shows; KaijuMarketMain decides.
//
//     if (co_await m_UICtrl->Ask({WindowType::CancelCheck}) != Answer::Yes) co_return;
//
// What opens over the market is a routine up to the player's answer, and goes with it.
#pragma once
#include <functional>

#include "market/MarketTypes.h"
#include "market/UIKaijuMarketCommonWindow.h"
#include "market/UIKaijuMarketWidgets.h"
#include "market/guide/UIKaijuMarketNewsWindow.h"
#include "outgame/OutGameBase.h"

namespace OutGame {
class OutGameCharaDetailUnit;
}
namespace UICommon {
class UICharaSpPreview;
class UISearchTopBtn;
}  // namespace UICommon

namespace UIKaijuMarket {

class UIBidScreen;

class UIKaijuMarketCtrl : public UICommon::UIOutGameBase {
    COMPONENT(UIKaijuMarketCtrl, UICommon::UIOutGameBase)
    using WindowType = KaijuMarket::WindowType;
    MEMBER_ENUM(BtnKind, Return = 0, Home, News, Num)
    using Answer = UIKaijuMarketCommonWindow::BtnKind;
    using Canvas = engine::Ref<UICommon::CanvasCtrl>;
    UIKaijuMarketCtrl();
    ~UIKaijuMarketCtrl() override;

    engine::Routine Load(Canvas canvas);
    void OnStart() override { SetupButton(); }

    // ---- Popups
    struct Popup {
        WindowType m_Type = WindowType::Num;
        Text m_Main = {}, m_Sub = {};  // for its texts; none: as the template has them
        bool m_HasMain = true, m_HasBonus = false;
        // What its further buttons open above it, before it goes on waiting: the one for a caution or a law, and the bonus icon.
        std::function<engine::Routine()> m_Explain = {}, m_ShowBonus = {};
    };
    engine::Wait<Answer> Ask(Popup popup);
    // Opens one for whoever does not wait for its button: the tutorial points at it. It stays until the next one, or CloseWindow.
    engine::Routine OpenWindow(Popup popup);
    void CloseWindow();
    engine::Routine OpenSubWindow();  // what the limit of a month's spending is, over the question that names it
    const engine::Ref<UIKaijuMarketCommonWindow>& UIWindow() const { return m_UIWindow->Ctrl(); }

    // ---- More that opens, and ends when the player closes it
    engine::Routine OpenDetailWindow(Shared<KaijuMarket::GoodsTagData> goods, int bidNumBottom, int bidNumTop);
    engine::Routine OpneSpPreview(Row<DB::DBCharaParam> kaiju);
    engine::Routine OpenNewsWindow(List<KaijuMarket::NewsData> news);

    // ---- The bid screen: a new one for each lot. The tabs are hidden meanwhile.
    void OpenBidScreen(const KaijuMarket::BidScreenData& data, bool successfulBid);
    void CloseBidScreen();
    const engine::Ref<UIBidScreen>& BidScreen() const { return m_BidScreen; }

    // ---- Tabs and header
    void SwitchTab(KaijuMarket::Scene scene);  // lights its button, and shows the buttons that it needs
    void ShowReturn(bool isShown);
    void SetCurrency(u64 currency);
    void OpenAnnounce(UIKaijuMarketAnnounce::AnnounceType type);
    void CloseAnnounce() { Show(m_AnnounceObj, false); }
    engine::Ref<engine::SceneObject> TabBtnObj(KaijuMarket::Scene scene) { return m_MenuButtom->GetBtnObj(Idx(scene)); }

    engine::Ref<UIKaijuMarketMenu> m_MenuButtom;
    engine::Ref<engine::SceneObject> m_MainAttachObj;  // the parts of the tabs lie in it
    engine::Ref<UIKaijuMarketAnnounce> m_AnnounceObj;
    engine::Ref<engine::Label> m_Currency;
    engine::Ref<UICommon::UISearchTopBtn> m_UISearchTopBtn;
    engine::Ref<engine::SceneObject> m_HistoryInfo;
    engine::Ref<UIBidScreen> m_BidScreenBase;
    engine::Ref<engine::SceneObject> m_BidScreenAttach;

private:
    using Window = OutGame::OutGameBase::Holder<UIKaijuMarketCommonWindow>;
    engine::Routine Open(Window window, Popup popup);
    void ShowTabs(bool isShown);
    Canvas m_Canvas;
    Window m_UIWindow = SimpleComponent<UIKaijuMarketCommonWindow>::Make();
    OutGame::PartOf<UIKaijuMarketNewsWindow> m_UINewsWindow;
    OutGame::OutGameBase::Holder<UICommon::UICharaSpPreview> m_SpPreview;
    bool m_IsSpPreviewEnd = false;
    std::shared_ptr<OutGame::OutGameCharaDetailUnit> m_DetailWindow;
    engine::Ref<UIBidScreen> m_BidScreen;
    KaijuMarket::Scene m_Scene = KaijuMarket::Scene::Limited;
};

}  // namespace UIKaijuMarket
