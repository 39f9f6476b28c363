// All kaiju and heroes' special attacks that the player owns.
#pragma once
#include "collection/KaijuPicker.h"
#include "outgame/StateScreen.h"

namespace OutGame {

ENUM(KaijuDockListState, LOOK = 0, LEAVE)

class KaijuDockListMain : public StateScreen<KaijuDockListState> {
    COMPONENT(KaijuDockListMain, StateScreen<KaijuDockListState>)
    KaijuDockListMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override { Run(KaijuDockListState::LOOK, LookThrough(), KaijuDockListState::LEAVE); }
    void OnLeave() override;
    engine::Routine LookThrough();
    KaijuPicker m_Picker{this};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
};

}  // namespace OutGame
