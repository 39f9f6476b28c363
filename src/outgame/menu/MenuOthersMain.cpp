#include "outgame/menu/MenuOthersMain.h"

#include "core/CommonUtil.h"
#include "core/Global.h"
#include "outgame/UIMainUICtrl.h"
#include "player/UserParam.h"
#include "system/LegalConnection.h"
#include "system/SoundMgr.h"

namespace OutGame {
namespace {

constexpr const char* m_UIWindowPathAry[] = {
    // by UI_WINDOW_KIND
    "",
    "UI/Menu/Window/pfb_ui_Menu_Window_Copyright",
    "UI/Menu/Window/pfb_ui_Menu_Window_SettlementLaw",
    "UI/Menu/Window/pfb_ui_Menu_Window_Purchaselimit",
    "",
    "UI/Menu/Window/pfb_ui_Menu_Window_Support",
    "UI/Menu/Window/pfb_ui_Menu_Window_TransactionLaw",
    "UI/Menu/Window/pfb_ui_Menu_Window_Balance",
};

}  // namespace

DESCRIBE(UIMenuOthersHome) { FIELD(ref_BtnList).Entries<UIMenuOthersHome::BTN_KIND>(); }
UIMenuOthersHome::BTN_KIND UIMenuOthersHome::GetClickBtn() {
    int index = GetClickBtnIndex();
    return index >= 0 && index < Idx(BTN_KIND::NUM) ? static_cast<BTN_KIND>(index) : BTN_KIND::NONE;
}

DESCRIBE(UIPossessionCurrencyDialog) {
    FIELD(ref_FreeCurrency);
    FIELD(ref_PayCurrency);
    FIELD(ref_TotalCurrency);
}
void UIPossessionCurrencyDialog::OnCreate() {
    Base::OnCreate();
    auto show = [](const engine::Ref<UICommon::UITextCtrl>& text, u64 amount) {
        if (text) text->SetText(std::to_string(Global::GetDispCurrencyMaxIfExceed(amount)));
    };
    auto* player = User::UserParam::I();
    show(ref_FreeCurrency, player->FreeCurrency());
    show(ref_PayCurrency, player->PayCurrency());
    show(ref_TotalCurrency, player->TotalCurrency());
}

DESCRIBE(MenuOthersMain) {}

MenuOthersMain::MenuOthersMain() {
    m_ScreenName = "メニュー";
    m_State.Add(MenuOthersState::MAIN_UPDATE, [this] { State_MainUpdate(); });
    m_State.Add(MenuOthersState::WINDOW_UPDATE, [this] { State_WindowUpdate(); });
    for (size_t i = 0; i < m_UIWindowAry.size(); ++i)
        if (*m_UIWindowPathAry[i]) m_UIWindowAry[i] = {this, m_UIWindowPathAry[i], LAYER::TOP};
}
void MenuOthersMain::OnLoaded() {
    MainUI()->prop_UITop()->DispSubParts(false);
    m_State.Set(MenuOthersState::MAIN_UPDATE);
}

void MenuOthersMain::State_MainUpdate() {
    if (IsHeaderClick() || !m_UIMain->IsClick()) return;
    m_WindowKind = m_UIMain->GetClickBtn();
    if (m_WindowKind == UI_WINDOW_KIND::NONE) return Log::Info("想定外の項目");
    PlaySE(Sound::SoundMgr::SYSTEM_SE::SELECT);
    using URL = LegalConnection::LEGAL_URL;
    if (m_WindowKind == UI_WINDOW_KIND::TERMS_OF_SERVICE) return LegalConnection().Connection(URL::TERMS_OF_SERVICE);
    if (m_WindowKind == UI_WINDOW_KIND::PRIVACY_POLICY) return LegalConnection().Connection(URL::PRIVACY_POLICY);
    m_UIWindowAry.at(static_cast<size_t>(Idx(m_WindowKind))).Open();
    m_State.Set(MenuOthersState::WINDOW_UPDATE);
}
void MenuOthersMain::State_WindowUpdate() {
    auto& window = m_UIWindowAry[static_cast<size_t>(Idx(m_WindowKind))];
    if (!window->IsClick()) return;
    if (m_WindowKind == UI_WINDOW_KIND::SUPPORT && window->GetClickBtn() == UICommon::UISimpleDialog::BTN_KIND::YES)
        LegalConnection().Connection(LegalConnection::LEGAL_URL::FAQ_SUPPORT);
    PlaySE(Sound::SoundMgr::SYSTEM_SE::CANCEL);
    window.Close();
    m_State.Set(MenuOthersState::MAIN_UPDATE);
}

}  // namespace OutGame
