// The base of the Labo's screens: a chart shows what the work takes and brings, and the header's buttons start it. A screen says
// what its chart shows and does; whatever takes several steps is a routine:
//
//     void ShowChart() override {
//         m_UIChart->SetupBaseChara(BaseKaiju());
//         Allow(PlanNow().IsPayable());
//     }
//     void TapChart() override {
//         if (m_UIChart->ClickBtn<BTN_KIND>() == BTN_KIND::BASE_SELECT) Start(ChooseKaiju());
//     }
//     Routine Decide() override {
//         if (!co_await Work(PlanNow(), [this] { return PlanNow(); }, DealOf(m_BaseId), m_Performance->Perform(...))) co_return;
//         ...
//     }
#pragma once
#include "core/SystemSE.h"
#include "labo/Plan.h"
#include "outgame/Busy.h"
#include "outgame/StateScreen.h"
#include "outgame/UIMainUICtrl.h"
#include "player/Deal.h"

namespace OutGame {

ENUM(LaboState, CHART, WORK)

class LaboChartScreen : public StateScreen<LaboState> {
    COMPONENT(LaboChartScreen, StateScreen<LaboState>)
    LaboChartScreen();

protected:
    using Plan = Labo::Plan;
    using PlanNow = std::function<Plan()>;
    using DISP_MODE = UIMainUICtrl::DISP_MODE;

    // ---- What a screen says
    virtual void ShowChart() = 0;  // from what the player has now
    virtual void DispChart(bool isShown) = 0;
    virtual void Greet() = 0;              // the chart has opened, or comes back after some work
    virtual void TapChart() = 0;           // in each frame without a tap on the header
    virtual engine::Routine Decide() = 0;  // the header's buttons
    virtual engine::Routine Bundle() { co_return; }
    virtual void ClearGiven() {}  // what was given is gone, and the presentation begins

    // ---- What it has for that
    void Allow(bool canDecide, bool canBundle = false);
    void Start(engine::Routine work) { Run(LaboState::WORK, std::move(work), LaboState::CHART); }
    void Look(engine::Routine detail);
    void GiveUpTutorial();  // what it points at can't be shown

    // Pays for the plan that was shown, unless another one would be made now.
    engine::Wait<bool> Send(Plan shown, PlanNow now, Deal deal);
    // ... and presents it. Meanwhile nothing can be tapped.
    engine::Wait<bool> Work(Plan shown, PlanNow now, Deal deal, engine::Routine performance);

    // Until the open panel's button was tapped.
    template <class Panel>
    engine::Routine UntilClick(Holder<Panel> panel) {
        do co_await engine::NextFrame();
        while (!panel->Ctrl()->IsClickWithTime());
        PlaySE(SYSTEM_SE::SELECT);
        panel->SetActive(false);
    }
    void ShowHeader();

    void OnLoaded() override { m_State.Set(LaboState::CHART); }
    void OnLeave() override;

    DISP_MODE m_DispMode = DISP_MODE::BUNDLE_WINDOW;
    SCREEN_KIND m_WayBack = SCREEN_KIND::RETURN;
    bool m_IsUnchanged = false;  // the chart comes back as it was, and nobody greets

private:
    void State_Chart();
    SingleTouch m_SingleTouch;
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Labo/pfb_ui_Labo_BackGround", LAYER::BOTTOM};
};

}  // namespace OutGame
