// Evolution: one more star, paid with DNA.
#pragma once
#include "labo/LaboScreen.h"
#include "labo/evolution/UILaboEvolutionChart.h"
#include "labo/parts/UILaboGrowthResult.h"
#include "labo/parts/UILaboPerformanceCharaGet.h"
#include "labo/skill/UILaboStrengthenSp.h"

namespace OutGame {

class UILaboEvolutionResult : public UILaboGrowthResult {
    COMPONENT(UILaboEvolutionResult, UILaboGrowthResult)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)
    void Init(const Shared<CharaData>& before, const Shared<CharaData>& after);

    engine::Ref<UIKaijuListCell> tmpl_CharaCell;
    engine::Ref<engine::SceneObject> ref_AttachPos;

private:
    engine::Ref<UIKaijuListCell> m_Icon;
};

// ... whose special attack has opened.
class UILaboEvolutionResultEffectOpen : public UILaboResultParam {
    COMPONENT(UILaboEvolutionResultEffectOpen, UILaboResultParam)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)

    engine::Ref<UILaboStrengthenSpParam> ref_UILaboStrengthenSpParam;
};

class LaboEvolutionMain : public LaboScreen {
    COMPONENT(LaboEvolutionMain, LaboScreen)
    LaboEvolutionMain();

private:
    engine::Wait<bool> Prepare() override;
    void ShowChart() override;
    void DispChart(bool isShown) override { m_UIChart.SetActive(isShown); }
    void Greet() override;
    void TapChart() override;
    engine::Routine Decide() override;
    engine::Routine ChooseKaiju();
    engine::Routine ShowResult(Shared<User::UserCharaData> before, Shared<CharaData> after);
    engine::Routine Tutorial();  // nothing is sent
    RowState BaseRow(const User::UserCharaData& kaiju) const;

    Labo::EvolutionPlan m_Plan;
    int m_Tab = 0;  // of the list, where he was last
    PartOf<UILaboEvolutionChart> m_UIChart{this, "UI/Labo/pfb_ui_Labo_EvolutionChart", LAYER::NORMAL};
    PartOf<UILaboPerformanceCharaGet> m_Performance{this, "UI/Labo/pfb_ui_Labo_PerformanceCharaGet", LAYER::TOP};
    PartOf<UILaboEvolutionResult> m_Result{this, "UI/Labo/pfb_ui_Labo_EvolutionResult", LAYER::TOP};
    PartOf<UILaboEvolutionResultEffectOpen> m_ResultSp{this, "UI/Labo/pfb_ui_Labo_EvolutionResult_Sp", LAYER::TOP};
};

}  // namespace OutGame
