// The kaiju dock: from here the player reaches his kaiju, his teams, the picture book and the egg device.
#pragma once
#include "collection/dock/UIKaijuDock.h"
#include "outgame/StateScreen.h"

namespace OutGame {

ENUM(KaijuDockState, NONE = -1, MAIN, TUTORIAL)

class KaijuDockMain : public StateScreen<KaijuDockState> {
    COMPONENT(KaijuDockMain, StateScreen<KaijuDockState>)
    KaijuDockMain();

private:
    void OnLoaded() override;
    void UpdateBadge();
    void State_Main();
    engine::Routine GuideToTeams();  // where the tutorial leads on from here
    PartOf<UIKaijuDock> m_UIMain{this, "UI/KaijuDock/pfb_ui_KaijuDock_Home", LAYER::NORMAL};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
};

}  // namespace OutGame
