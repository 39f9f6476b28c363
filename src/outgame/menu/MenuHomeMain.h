// The menu: a panel of buttons to the smaller screens, the options and the transfer of the account.
#pragma once
#include "outgame/StateScreen.h"
#include "ui/base/UIOutGameBase.h"

namespace OutGame {

class MenuMoveAccountUnit;

class UIMenuHome : public UICommon::UIOutGameBase {
    COMPONENT(UIMenuHome, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, LOGIN_BONUS, ITEM_LIST, FRIEND, OPTION, USER_DATA, HELP, OTHERS, TO_TITLE, MOVE_ACCOUNT, NUM)
    OutGameDef::SCREEN_KIND GetNextScreen();  // of the clicked button, or NONE
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void SetBadge(BTN_KIND kind, const engine::Ref<engine::SceneObject>& badge);  // none removes the one before
    void OnStart() override { SetupButton(); }
};

ENUM(MenuHomeState, NONE = -1, MAIN, MOVE_ACCOUNT, OPTION)

class MenuHomeMain : public StateScreen<MenuHomeState> {
    COMPONENT(MenuHomeMain, StateScreen<MenuHomeState>)
    MenuHomeMain();
    void PartsDestroy() override;

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnLeave() override;
    void UpdateBadge();
    void State_Main();
    engine::Routine OptionStart();
    engine::Routine MoveAccount();

    PartOf<UIMenuHome> m_UIMain{this, "UI/Menu/pfb_ui_Menu_Home", LAYER::NORMAL};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    std::shared_ptr<MenuMoveAccountUnit> m_MoveAccountUnit;
};

}  // namespace OutGame
