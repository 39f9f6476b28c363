#include "outgame/menu/MenuOthersMain.h"

#include "core/CommonUtil.h"
#include "core/Global.h"
#include "engine/Clock.h"
#include "outgame/OutGameCtrl.h"
#include "outgame/UIMainUICtrl.h"
#include "player/UserParam.h"
#include "system/LegalConnection.h"
#include "system/SoundMgr.h"

using engine::Routine;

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
void PlaySE(Sound::SoundMgr::SYSTEM_SE se) { Sound::SoundMgr::I()->PlaySystemSE(se); }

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

void MenuOthersMain::OnCreate() {
    m_State.Add(SCREEN_STATE::WAIT, [] {});
    m_State.Add(SCREEN_STATE::MAIN_INIT, [this] {
        m_WindowHdl = nullptr;
        m_State.Set(SCREEN_STATE::MAIN_UPDATE, 0, true);
    });
    m_State.Add(SCREEN_STATE::MAIN_UPDATE, [this] { State_MainUpdate(); });
    m_State.Add(SCREEN_STATE::WINDOW_UPDATE, [this] { State_WindowUpdate(); });
    m_State.Set(SCREEN_STATE::WAIT, 0, true);
    m_ScreenName = SCREEN_NAME;
}
void MenuOthersMain::OnFrame() { m_State.Update(engine::Time::DeltaTime()); }
void MenuOthersMain::MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) {
    Base::MakeScreen(unit_ctrl);
    StartRoutine(ObjectLoad());
}
void MenuOthersMain::DispUIObject(bool is_disp) {
    m_UIMain->SetActive(is_disp);
    m_UIBg->SetActive(is_disp);
    for (auto& window : m_UIWindowAry)
        if (window) window->SetActive(false);
}
void MenuOthersMain::PartsDestroy() {
    m_WindowHdl = nullptr;
    Base::PartsDestroy();
}

Routine MenuOthersMain::ObjectLoad() {
    std::vector<Part> parts{{m_UIMain, "UI/Menu/pfb_ui_Menu_Others", LAYER::NORMAL}, {m_UIBg, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM}};
    for (size_t i = 0; i < m_UIWindowAry.size(); ++i) {
        if (!*m_UIWindowPathAry[i]) continue;
        m_UIWindowAry[i] = SimpleComponent<UICommon::UISimpleDialog>::Make();
        parts.push_back({m_UIWindowAry[i], m_UIWindowPathAry[i], LAYER::TOP});
    }
    co_await LoadParts(std::move(parts));
    MainUI()->SetActive(true);
    m_UIMain->SetActive(true);
    m_UIBg->SetActive(true);
    m_State.Set(SCREEN_STATE::MAIN_INIT, 0, true);
    if (MainUI()->prop_UITop()) MainUI()->prop_UITop()->DispSubParts(false);
    MainUI()->SetTitle(SCREEN_NAME);
    prop_IsLoaded(true);
}

void MenuOthersMain::State_MainUpdate() {
    if (MainUI()->IsClick()) {
        if (MainUI()->GetClickBtn() != UIMainUICtrl::BTN_KIND::RETURN) return;
        m_State.Set(SCREEN_STATE::NONE);
        return ReturnByHeader();
    }
    if (!m_UIMain->Ctrl()->IsClick()) return;
    auto kind = m_UIMain->Ctrl()->GetClickBtn();
    m_State.Set(SCREEN_STATE::WINDOW_UPDATE, 0, true);
    if (kind == UI_WINDOW_KIND::NONE) return Log::Info("想定外の項目");
    m_WindowKind = kind;
    using URL = LegalConnection::LEGAL_URL;
    if (kind == UI_WINDOW_KIND::TERMS_OF_SERVICE) LegalConnection().Connection(URL::TERMS_OF_SERVICE);
    if (kind == UI_WINDOW_KIND::PRIVACY_POLICY) LegalConnection().Connection(URL::PRIVACY_POLICY);
    PlaySE(Sound::SoundMgr::SYSTEM_SE::SELECT);
}

void MenuOthersMain::State_WindowUpdate() {
    if (m_State.Is1stUpdate()) {
        m_WindowHdl = m_UIWindowAry[static_cast<size_t>(Idx(m_WindowKind))];
        if (!m_WindowHdl || !m_WindowHdl->Ctrl()) return m_State.Set(SCREEN_STATE::MAIN_INIT, 0, true);
        m_WindowHdl->SetActive(true);
        m_WindowHdl->Ctrl()->InWindow();
    }
    auto window = m_WindowHdl->Ctrl();
    if (!window->IsClick()) return;
    if (m_WindowKind == UI_WINDOW_KIND::SUPPORT && window->GetClickBtn() == UICommon::UISimpleDialog::BTN_KIND::YES)
        LegalConnection().Connection(LegalConnection::LEGAL_URL::FAQ_SUPPORT);
    m_WindowHdl->SetActive(false);
    PlaySE(Sound::SoundMgr::SYSTEM_SE::CANCEL);
    m_State.Set(SCREEN_STATE::MAIN_INIT, 0, true);
}

}  // namespace OutGame
