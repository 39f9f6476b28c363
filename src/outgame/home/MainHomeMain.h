// The home screen. On each entry it brings the player's data up to date and decides what comes first: a piece of the
// tutorial, the daily news, the log-in bonus, a notice of the market. Then it opens what the player taps.
#pragma once
#include "core/TState.h"
#include "outgame/OutGameBase.h"
#include "outgame/home/InformationCtrl.h"
#include "outgame/home/UIMainHome.h"

namespace OutGame {

class MainHomeMain : public OutGameBase {
    COMPONENT(MainHomeMain, OutGameBase)
    MEMBER_ENUM(SCREEN_STATE, NONE = -1, WAIT, CONNECTION, MAIN_INIT, MAIN_UPDATE, INFORMATION_LOAD, INFORMATION, LOGIN_BONUS,
                MARKET_WARNING = 8, MARKET_LOCKING, MARKET_LIMIT_OPEN, TUTORIAL_MARKET, TUTORIAL_TEAM_EDIT, TUTORIAL_QUEST_BUTTON,
                TUTORIAL_LABO, TUTORIAL_BEGINNER_MISSION, TUTORIAL_GEIDA_SP_CREATE, TUTORIAL_GEIDA_SP_EDIT, NUM)

    void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) override;
    void DispUIObject(bool is_disp) override;
    void PartsDestroy() override;
    void SetAsFirstSibling() override { m_UIMain->SetAsFirstSibling(); }
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    using BTN_KIND = UIMainHome::BTN_KIND;
    engine::Routine ObjectLoad();
    engine::Routine ConnectionInfo();
    void UpdateBadges();
    void SetupHeader();
    void InUIMainIfNeeded();

    void State_Connection();
    void State_MainInit();
    bool PlayTutorial();  // of those that begin at home
    bool PlayGeldaSpTutorial();
    bool IsGeldaSpCreatable() const;
    void State_MainUpdate();
    void OnClickButton();
    void OnClickBanner(const User::BannerData& banner);
    void State_InformationLoad();
    void State_Information();
    // A script has led to a button: its screen opens when the script ends.
    void State_Tutorial(const char* cursor, BTN_KIND button, SCREEN_KIND screen);

    void Leave(SCREEN_KIND screen);      // with the sound of a choice
    void Begin(engine::Routine window);  // the buttons wait for its end
    engine::Routine Notice(std::string text, SCREEN_STATE next);
    engine::Routine OpneMarketWarningWindow();
    engine::Routine OpenMarketBidLmitOpenWindow();
    engine::Routine OpenApplicationQuitCheckWindow();
    engine::Routine OpenChooseBrowserWindow(std::string pfb_path, std::string title, User::BannerData data);

    TState<SCREEN_STATE> m_State;
    Holder<UIMainHome> m_UIMain = SimpleComponent<UIMainHome>::Make();
    Holder<UICommon::UICharaProjectionCamera> m_UICameraPK = SimpleComponent<UICommon::UICharaProjectionCamera>::Make();
    std::shared_ptr<InformationCtrl> m_Information;
    bool m_IsUIAnimPlay = false;  // the panel has yet to slide in
    bool m_IsConnected = false;   // the player's data is up to date
    bool m_IsUIAnimation = true;  // it slides in again behind the news
    bool m_IsMarketWarning = false;
};

}  // namespace OutGame
