// Legal texts, credits, support and the player's balance.
#pragma once
#include "core/TState.h"
#include "outgame/OutGameBase.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

class UIMenuOthersHome : public UICommon::UIOutGameBase {
    COMPONENT(UIMenuOthersHome, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, TERMS_OF_SERVICE, COPY_RIGHT, FOUD_SETTLEMENT, AGE_PURCHASE_LIMITS, PRIVACY_POLICY, SUPPORT,
                SPECIAL_TRANSACTION, POSSESSION_CURRENCY, NUM)
    BTN_KIND GetClickBtn();
    void OnStart() override { SetupButton(); }
};

class UIPossessionCurrencyDialog : public UICommon::UISimpleDialog {
    COMPONENT(UIPossessionCurrencyDialog, UICommon::UISimpleDialog)
    void OnCreate() override;
    engine::Ref<UICommon::UITextCtrl> ref_FreeCurrency, ref_PayCurrency, ref_TotalCurrency;
};

class MenuOthersMain : public OutGameBase {
    COMPONENT(MenuOthersMain, OutGameBase)
    MEMBER_ENUM(SCREEN_STATE, NONE = -1, WAIT, MAIN_INIT, MAIN_UPDATE, WINDOW_UPDATE, NUM)
    using UI_WINDOW_KIND = UIMenuOthersHome::BTN_KIND;
    static constexpr const char* SCREEN_NAME = "メニュー";

    void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) override;
    void DispUIObject(bool is_disp) override;
    void PartsDestroy() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Routine ObjectLoad();
    void State_MainUpdate();
    void State_WindowUpdate();

    TState<SCREEN_STATE> m_State;
    Holder<UIMenuOthersHome> m_UIMain = SimpleComponent<UIMenuOthersHome>::Make();
    Holder<engine::SceneObject> m_UIBg = SimpleComponent<engine::SceneObject>::Make();
    std::array<Holder<UICommon::UISimpleDialog>, 8> m_UIWindowAry;  // by UI_WINDOW_KIND; none: a web page
    Holder<UICommon::UISimpleDialog> m_WindowHdl;                   // the one that is shown
    UI_WINDOW_KIND m_WindowKind = UI_WINDOW_KIND::TERMS_OF_SERVICE;
};

}  // namespace OutGame
