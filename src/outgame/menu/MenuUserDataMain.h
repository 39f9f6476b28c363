// The player's page in the menu, where name and comment can be changed.
#pragma once
#include "outgame/StateScreen.h"
#include "outgame/menu/UIUserData.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

ENUM(MenuUserDataState, NONE = -1, MAIN, INPUT_NAME, INPUT_MESSAGE)

class MenuUserDataMain : public StateScreen<MenuUserDataState> {
    COMPONENT(MenuUserDataMain, StateScreen<MenuUserDataState>)
    static constexpr int WINDOW_INPUT_NAME__LIMIT = 10, WINDOW_INPUT_MESSAGE__LIMIT = 20;
    MenuUserDataMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void State_Main();
    engine::Routine RequestChangeName();
    engine::Routine RequestChangeMessege();
    // Until the server takes a text, or none: it was given up, or there is no answer.
    using InputWindow = PartOf<UICommon::UIInputDialog>;
    engine::Wait<Text> Input(const InputWindow& window, int limit, std::function<void(const std::string&)> send);

    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    PartOf<UIUserData> m_UIMain{this, "UI/Menu/pfb_ui_Menu_user", LAYER::NORMAL};
    InputWindow m_NameWindow{this, "UI/Menu/pfb_ui_Menu_User_Name", LAYER::TOP};
    InputWindow m_MessageWindow{this, "UI/Menu/pfb_ui_Menu_User_Message", LAYER::TOP};
    PartOf<UICommon::UISimpleDialog> m_CautionWindow{this, "UI/Shop/Window/pfb_ui_Shop_Window_ishi_response", LAYER::TOP};
    UIUserData::DispData m_DispData;
};

}  // namespace OutGame
