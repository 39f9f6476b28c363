// Raising the level limit: shows the kaiju that it would be for. No screen leads here, and the server has no call for it.
#pragma once
#include "labo/LaboScreen.h"
#include "labo/limit/UILaboLevelLimitUp.h"

namespace OutGame {

class LaboLevelLimitUpMain : public LaboScreen {
    COMPONENT(LaboLevelLimitUpMain, LaboScreen)
    LaboLevelLimitUpMain() {
        m_ScreenName = "レベル上限突破";
        m_WayBack = SCREEN_KIND::TO_HOME;
    }

private:
    void ShowChart() override;
    void DispChart(bool isShown) override { m_UIChart.SetActive(isShown); }
    void Greet() override {}
    void TapChart() override;
    engine::Routine Decide() override;
    engine::Routine ChooseKaiju();
    PartOf<UILaboLevelLimitUpChart> m_UIChart{this, "UI/Labo/pfb_ui_Labo_LevelLimitUpChart", LAYER::NORMAL};
    PartOf<UILaboLevelLimitUpResult> m_Result{this, "UI/Labo/pfb_ui_Labo_LevelLimitUpResult", LAYER::TOP};
};

}  // namespace OutGame
