// Legal texts, credits, support and the player's balance.
#pragma once
#include "outgame/StateScreen.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

ENUM(MenuOthersState, NONE = -1, MAIN_UPDATE, WINDOW_UPDATE)

class UIMenuOthersHome : public UICommon::UIOutGameBase {
    COMPONENT(UIMenuOthersHome, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, TERMS_OF_SERVICE, COPY_RIGHT, FOUD_SETTLEMENT, AGE_PURCHASE_LIMITS, PRIVACY_POLICY, SUPPORT,
                SPECIAL_TRANSACTION, POSSESSION_CURRENCY, NUM)
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void OnStart() override { SetupButton(); }
};

class UIPossessionCurrencyDialog : public UICommon::UISimpleDialog {
    COMPONENT(UIPossessionCurrencyDialog, UICommon::UISimpleDialog)
    void OnCreate() override;
    engine::Ref<UICommon::UITextCtrl> ref_FreeCurrency, ref_PayCurrency, ref_TotalCurrency;
};

class MenuOthersMain : public StateScreen<MenuOthersState> {
    COMPONENT(MenuOthersMain, StateScreen<MenuOthersState>)
    using UI_WINDOW_KIND = UIMenuOthersHome::BTN_KIND;
    MenuOthersMain();

private:
    void OnLoaded() override;
    void State_MainUpdate();
    engine::Routine ShowWindow(UI_WINDOW_KIND kind);

    PartOf<UIMenuOthersHome> m_UIMain{this, "UI/Menu/pfb_ui_Menu_Others", LAYER::NORMAL};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    std::array<PartOf<UICommon::UISimpleDialog>, 8> m_UIWindowAry;  // by UI_WINDOW_KIND; none: a web page
};

}  // namespace OutGame
