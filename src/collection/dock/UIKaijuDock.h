// The kaiju dock's menu.
#pragma once
#include "outgame/ScreenKind.h"
#include "ui/base/UIOutGameBase.h"

namespace OutGame {

class UIKaijuDock : public UICommon::UIOutGameBase {
    COMPONENT(UIKaijuDock, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, KAIJU_LIST, ORGANAIZATION, LIBRARY, EGG_EDIT, NUM)
    OutGameDef::SCREEN_KIND GetSelectScreen();                                    // where this frame's tap leads, or NONE
    void SetBadge(BTN_KIND kind, const engine::Ref<engine::SceneObject>& badge);  // none removes it
    void OnStart() override;
};

}  // namespace OutGame
