// What an arena battle is about, beside the player's own teams: the opponent, and which kaiju the season favours.
#pragma once
#include "ui/base/UIOutGameBase.h"

namespace UICommon {
class UIScrollDialog;
}

namespace OutGame {

class UIArenaTeamEditOpponentBtn : public UICommon::UIOutGameBase {
    COMPONENT(UIArenaTeamEditOpponentBtn, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OPPONENT, POINT_BONUS, SERIES_BONUS, NUM)
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void DefenseDisp();  // there is no opponent
    void PointDisp();    // the bonus buttons, where there is a bonus
    void SeriesDisp();

    // The bonus window; its screen places it on the canvas.
    engine::Ref<engine::SceneObject> GetBonusWindowObj() const;
    void OpenPointBonusWindow();
    void OpenSeriesBonusWindow();
    bool IsClose() const;  // its button was pressed
    void CloseWindow();
    void OnCreate() override;
    void OnDestroy() override;

    engine::Ref<UICommon::UIScrollDialog> m_UIBonusWindow;
    List<engine::Ref<engine::SceneObject>> ref_NewArenaObj, ref_OldArenaObj;  // with and without points

private:
    void Enable(BTN_KIND kind, bool isEnabled);
    void Open(const std::string& title, const std::string& message);
};

}  // namespace OutGame
