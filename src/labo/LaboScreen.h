// The base of the Labo's screens that work on one kaiju, which the player chooses from his own.
#pragma once
#include "collection/KaijuPicker.h"
#include "labo/LaboChartScreen.h"
#include "player/UserCharaData.h"

namespace OutGame {

class LaboScreen : public LaboChartScreen {
    COMPONENT(LaboScreen, LaboChartScreen)
    explicit LaboScreen(bool hasItems = false);  // beside kaiju in its list

protected:
    Shared<User::UserCharaData> BaseKaiju() const;                           // the one it works on, or none
    Shared<CharaData> After(const Plan& plan) const;                         // ... as the work has left it
    engine::Wait<std::optional<Chosen>> Choose(KaijuPicker::Choice choice);  // in place of the chart
    engine::Wait<bool> ChooseBase(KaijuPicker::Choice choice);
    engine::Wait<bool> Prepare() override;

    u64 m_BaseId = 0;  // 0: nobody is chosen
    KaijuPicker m_Picker;
};

}  // namespace OutGame
