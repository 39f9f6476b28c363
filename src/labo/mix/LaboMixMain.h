// Strengthening a kaiju with others and with EXP capsules.
#pragma once
#include "labo/LaboScreen.h"
#include "labo/mix/UILaboMixChart.h"
#include "labo/mix/UILaboMixResultParam.h"
#include "labo/mix/UILaboMixWindow.h"
#include "labo/parts/UILaboPerformance.h"

namespace OutGame {

class LaboMixMain : public LaboScreen {
    COMPONENT(LaboMixMain, LaboScreen)
    LaboMixMain();

private:
    static constexpr int MATERIAL_MAX = 10;
    void OnLoaded() override;
    void SetupEventTelop();
    void ShowChart() override;
    void ShowPlan(const Labo::MixPlan& plan);  // its cost, and the level reached
    void DispChart(bool isShown) override { m_UIChart.SetActive(isShown); }
    void Greet() override;
    void TapChart() override;
    engine::Routine Decide() override;
    engine::Routine Bundle() override;
    void ClearGiven() override { m_UIChart->MATERIALS->SetupSlot({}); }

    engine::Routine ChooseKaiju();
    engine::Routine ChooseMaterials();
    RowState BaseRow(const User::UserCharaData& kaiju) const;
    RowState MaterialRow(const User::UserCharaData& kaiju) const;
    static std::vector<Labo::Capsules> OwnedCapsules();
    bool Preview(const Chosen& materials);  // on the bottom bar. False: no more would help
    engine::Routine Compose(Labo::MixPlan plan, bool isFromWindow);
    engine::Routine ShowResult(Shared<User::UserCharaData> before);
    engine::Routine TellMax();

    // ---- Tutorial (LaboMixMain_Tutorial.cpp): nothing is sent
    engine::Routine Tutorial();
    engine::Wait<bool> TutorialMaterial(u64 itemId);

    Chosen m_Materials;
    Labo::MixPlan m_Plan;
    int m_Tab = 1;  // of the materials' list, where he was last
    std::string m_Telop;
    PartOf<UILaboMixChart> m_UIChart{this, "UI/Labo/pfb_ui_Labo_Mix_Chart", LAYER::NORMAL};
    PartOf<UILaboMixWindow> m_Window{this, "UI/Labo/pfb_ui_Labo_MixDialog", LAYER::TOP};
    PartOf<UILaboPerformance> m_Performance{this, "UI/Labo/pfb_ui_Labo_Performance", LAYER::NORMAL, false};
    PartOf<UILaboMixResultParam> m_Result{this, "UI/Labo/pfb_ui_Labo_Mix_Result", LAYER::TOP};
};

}  // namespace OutGame
