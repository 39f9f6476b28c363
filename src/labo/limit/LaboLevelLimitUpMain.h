// Raising the level limit: shows the kaiju that it would be for. No screen leads here, and the server has no call for it.
#pragma once
#include "labo/LaboScreen.h"
#include "labo/parts/UILaboChart.h"

namespace OutGame {

class UILaboLevelLimitUpChart : public UILaboChart {
    COMPONENT(UILaboLevelLimitUpChart, UILaboChart)
    MEMBER_ENUM(BTN_KIND, NONE = -1, BASE_SELECT, DETAIL, NUM)
};

class LaboLevelLimitUpMain : public LaboScreen {
    COMPONENT(LaboLevelLimitUpMain, LaboScreen)
    LaboLevelLimitUpMain() { m_ScreenName = "レベル上限突破"; }

private:
    void ShowChart() override {
        m_UIChart->SetupBaseChara(BaseKaiju());
        Allow(false);
    }
    void DispChart(bool isShown) override { m_UIChart.SetActive(isShown); }
    void Greet() override {}
    void TapChart() override;
    engine::Routine Decide() override { co_return; }
    engine::Routine ChooseKaiju();
    PartOf<UILaboLevelLimitUpChart> m_UIChart{this, "UI/Labo/pfb_ui_Labo_LevelLimitUpChart", LAYER::NORMAL};
};

}  // namespace OutGame
