// The base of the charts: the kaiju that the Labo works on, what the work costs, and a cover over what needs a kaiju first.
#pragma once
#include "labo/Plan.h"
#include "labo/parts/UILaboBaseSlot.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

// The gold that a plan takes, red where it is short, or "-".
void WriteCost(const engine::Ref<UICommon::UITextCtrl>& label, const Labo::Plan& plan);

class UILaboChart : public UICommon::UIOutGameBase {
    COMPONENT(UILaboChart, UICommon::UIOutGameBase)
    void SetupBaseChara(const Shared<CharaData>& kaiju);  // none: nobody is chosen
    void SetCostMoney(const Labo::Plan& plan) { WriteCost(COST_MONEY, plan); }
    engine::Vector3 GetRefSlotPosBase() const;  // the kaiju's feet
    void OnStart() override { SetupButton(); }
    void OnFrame() override;

    engine::Ref<UILaboBaseSlot> BASE_SLOT;
    engine::Ref<UICommon::UITextCtrl> COST_MONEY;
    engine::Ref<engine::SceneObject> BAN_AREA;

protected:
    size_t m_ChoosingBtns = 1;  // so many of the first open a list of kaiju

private:
    Row<DB::DBCharaParam> m_Shown;  // its model needs no second load
};

}  // namespace OutGame
