// The player's page in the menu, where name and comment can be changed.
#pragma once
#include "core/TState.h"
#include "outgame/OutGameBase.h"
#include "outgame/menu/UIUserData.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

class MenuUserDataMain : public OutGameBase {
    COMPONENT(MenuUserDataMain, OutGameBase)
    MEMBER_ENUM(SCREEN_STATE, NONE = -1, WAIT, MAIN, WINDOW__INIT, WINDOW__UPDATE, INPUT_NAME, INPUT_MESSAGE, CHECK_RESPONSE, CAUTION, NUM)
    static constexpr const char* SCREEN_NAME = "ユーザー情報";
    static constexpr int WINDOW_INPUT_NAME__LIMIT = 10, WINDOW_INPUT_MESSAGE__LIMIT = 20;

    void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) override;
    void DispUIObject(bool is_disp) override;
    void OnCreate() override;
    void OnFrame() override;

private:
    using InputWindow = Holder<UICommon::UIInputDialog>;
    engine::Routine ObjectLoad();
    void CreateDateList();
    void State_Main();
    void State_Input(const InputWindow& window, int limit);
    void State_CheckResponse();
    void State_Caution();
    // Sends the new name or comment; a text that the server refuses is to be typed again.
    engine::Routine RequestChange(bool isName, std::string text);

    TState<SCREEN_STATE> m_State;
    SCREEN_STATE m_ReturnState = SCREEN_STATE::NONE;  // after a caution
    Holder<engine::SceneObject> m_UIBg = SimpleComponent<engine::SceneObject>::Make();
    Holder<UIUserData> m_UIMain = SimpleComponent<UIUserData>::Make();
    InputWindow m_NameWindow = SimpleComponent<UICommon::UIInputDialog>::Make(),
                m_MessageWindow = SimpleComponent<UICommon::UIInputDialog>::Make();
    Holder<UICommon::UISimpleDialog> m_CautionWindow = SimpleComponent<UICommon::UISimpleDialog>::Make();
    UIUserData::DispData m_DispData;
};

}  // namespace OutGame
