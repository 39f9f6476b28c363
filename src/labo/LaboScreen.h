// The base of the Labo's screens that work on one kaiju: a chart shows it with what the work takes and brings, and the header's
// buttons start it. A screen says what its chart shows and does; whatever takes several steps is a routine:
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
#include "collection/KaijuPicker.h"
#include "labo/Plan.h"
#include "labo/parts/UILaboResultParam.h"
#include "outgame/Busy.h"
#include "outgame/StateScreen.h"
#include "player/Deal.h"
#include "player/UserCharaData.h"
#include "system/SystemSE.h"

namespace OutGame {

ENUM(LaboState, CHART,
     LOOK,  // at a detail: the chart comes back as it was
     WORK)

class LaboScreen : public StateScreen<LaboState> {
    COMPONENT(LaboScreen, StateScreen<LaboState>)
    explicit LaboScreen(bool hasItems = false);  // beside kaiju in its list

protected:
    using Plan = Labo::Plan;
    using PlanNow = std::function<Plan()>;
    using DISP_MODE = KaijuPicker::DISP_MODE;

    // ---- What a screen says
    virtual void ShowChart() = 0;  // from what the player has now
    virtual void DispChart(bool isShown) = 0;
    virtual void Greet() = 0;              // the chart has opened, or comes back after some work
    virtual void TapChart() = 0;           // in each frame without a tap on the header
    virtual engine::Routine Decide() = 0;  // the header's buttons
    virtual engine::Routine Bundle() { co_return; }

    // ---- What it has for that
    Shared<User::UserCharaData> BaseKaiju() const;    // the one it works on, or none
    Shared<CharaData> After(const Plan& plan) const;  // ... as the work has left it
    void Allow(bool canDecide, bool canBundle = false);
    void Start(engine::Routine work) { Run(LaboState::WORK, std::move(work), LaboState::CHART); }
    void Look(engine::Routine detail);
    engine::Wait<std::optional<Chosen>> Choose(KaijuPicker::Choice choice);  // in place of the chart
    engine::Wait<bool> ChooseBase(KaijuPicker::Choice choice);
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

    engine::Wait<bool> Prepare() override;
    void OnLoaded() override { m_State.Set(LaboState::CHART); }
    void OnLeave() override;

    u64 m_BaseId = 0;  // 0: nobody is chosen
    DISP_MODE m_DispMode = DISP_MODE::BUNDLE_WINDOW;
    KaijuPicker m_Picker;

private:
    void State_Chart();
    SingleTouch m_SingleTouch;
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Labo/pfb_ui_Labo_BackGround", LAYER::BOTTOM};
};

}  // namespace OutGame
