// The menu: a panel of buttons to the smaller screens, the options and the transfer of the account.
#pragma once
#include "core/TState.h"
#include "outgame/OutGameBase.h"
#include "ui/base/UIOutGameBase.h"

namespace OutGame {

class MenuMoveAccountUnit;

class UIMenuHome : public UICommon::UIOutGameBase {
    COMPONENT(UIMenuHome, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, LOGIN_BONUS, ITEM_LIST, FRIEND, OPTION, USER_DATA, HELP, OTHERS, TO_TITLE, MOVE_ACCOUNT, NUM)
    OutGameDef::SCREEN_KIND GetNextScreen();  // of the clicked button, or NONE
    BTN_KIND GetClickBtn();
    void SetBadge(BTN_KIND kind, const engine::Ref<engine::SceneObject>& badge);  // none removes the one before
    void OnStart() override { SetupButton(); }
};

class MenuHomeMain : public OutGameBase {
    COMPONENT(MenuHomeMain, OutGameBase)
    MEMBER_ENUM(SCREEN_STATE, NONE = -1, MAIN, MOVE_ACCOUNT, NUM)
    static constexpr const char* SCREEN_NAME = "メニュー";

    void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) override;
    void DispUIObject(bool is_disp) override;
    void PartsDestroy() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Routine ObjectLoad();
    engine::Routine OptionStart();
    void UpdateBadge();
    void State_Main();
    void State_MoveAccount();

    TState<SCREEN_STATE> m_State;
    Holder<UIMenuHome> m_UIMain = SimpleComponent<UIMenuHome>::Make();
    Holder<engine::SceneObject> m_UIBg = SimpleComponent<engine::SceneObject>::Make();
    std::shared_ptr<MenuMoveAccountUnit> m_MoveAccountUnit;
};

}  // namespace OutGame
