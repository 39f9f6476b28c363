// The home screen. On each entry it brings the player's data up to date and decides what comes first: a piece of the
// tutorial, the daily news, the log-in bonus, a notice of the market. Then it opens what the player taps.
#pragma once
#include "collection/preview/UICharaProjectionCamera.h"
#include "outgame/StateScreen.h"
#include "outgame/home/HomeTutorial.h"
#include "outgame/home/InformationCtrl.h"
#include "outgame/home/UIMainHome.h"

namespace OutGame {

ENUM(MainHomeState, NONE = -1, CONNECTION, MAIN_INIT, MAIN_UPDATE, LOGIN_BONUS, WINDOW, TUTORIAL)  // the last two: a routine has the input

class MainHomeMain : public StateScreen<MainHomeState> {
    COMPONENT(MainHomeMain, StateScreen<MainHomeState>)
    MainHomeMain();
    void PartsDestroy() override;
    void SetAsFirstSibling() override { m_UIMain->Owner().SetAsFirstSibling(); }

private:
    using BTN_KIND = UIMainHome::BTN_KIND;
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void OnLeave() override;
    void SetupHeader();

    engine::Wait<bool> ConnectionInfo();  // the player's data
    engine::Routine Refresh();
    void UpdateBadges();

    void State_MainInit();
    void InUIMainIfNeeded();
    engine::Routine FollowTutorial(HomeTutorial tutorial);
    engine::Routine ShowInformation(std::string clip);  // the panel's, behind the news

    void State_MainUpdate();
    void OnClickButton();
    void OnClickBanner(const User::BannerData& banner);
    bool Open(SCREEN_KIND screen, bool isArenaFree = false);

    PartOf<UIMainHome> m_UIMain{this, "UI/MainHome/pfb_ui_MainHome", LAYER::NORMAL};
    PartOf<UICommon::UICharaProjectionCamera> m_UICameraPK{this, "UI/Common/KaijuProjection/pfb_ui_KaijuProjectionCamera", LAYER::NONE};
    std::shared_ptr<InformationCtrl> m_Information = std::make_shared<InformationCtrl>();
    bool m_IsUIAnimPlay = true;  // the panel has yet to slide in
    bool m_IsMarketWarning = false;
};

}  // namespace OutGame
