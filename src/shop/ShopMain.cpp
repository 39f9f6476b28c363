#include "shop/ShopMain.h"

#include "core/ByName.h"
#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "net/GameNetworkMgr.h"
#include "net/api/ShopApi.h"
#include "outgame/RewardFlows.h"
#include "outgame/UIMainUICtrl.h"
#include "player/Stock.h"
#include "shop/ShopGoodsUnit.h"
#include "shop/ShopTradeUnit.h"
#include "shop/ShopWindows.h"
#include "system/TutorialMgr.h"

namespace OutGame {
namespace {

using OutGameDef::ShopKind;
struct Tab {
    const char* voice;
    UIMainUICtrl::DISP_MODE mode;
};
constexpr ByName<ShopKind, Tab> s_Tabs = {
    {ShopKind::Item, {"sv_Navi_ShopItemTop", UIMainUICtrl::DISP_MODE::SHOP_ITEM}},
    {ShopKind::Dna, {"sv_Navi_ShopDnaTop", UIMainUICtrl::DISP_MODE::SHOP_DNA}},
    {ShopKind::Recovery, {"sv_Navi_ShopRecoveryTop", UIMainUICtrl::DISP_MODE::SHOP_RECOVERY}},
    {ShopKind::Other, {"sv_Navi_ShopOtherTop", UIMainUICtrl::DISP_MODE::SHOP_OTHER}},
    {ShopKind::Trade, {"sv_Navi_ShopUsTop", UIMainUICtrl::DISP_MODE::NONE_PARAM}},
};

}  // namespace

DESCRIBE(ShopMain) {}

ShopMain::ShopMain() {
    m_ScreenName = "ショップ";
    m_State.Add(ShopState::MAIN, [this] { State_Main(); });
    m_ShopSubUnit = {nullptr,
                     std::make_shared<ShopItemUnit>(),
                     std::make_shared<ShopDnaUnit>(),
                     std::make_shared<ShopRecoveryUnit>(),
                     std::make_shared<ShopOtherUnit>(),
                     std::make_shared<ShopTradeUnit>()};
}
engine::Wait<bool> ShopMain::Prepare() {
    if (!co_await Fetch({Stock::UserInfo, Stock::Products, Stock::Items, Stock::Dna})) co_return false;
    if (GameNetworkMgr::I()->IsNeedResourceUpdate()) {
        co_await GameNetworkMgr::I()->CheckResourceUpdate();
        co_return false;
    }
    co_await LoadParts();
    m_Windows = std::make_shared<ShopWindows>();
    co_await m_Windows->Load(CanvasCtrl()->GetPriorityObj(LAYER::TOP));
    for (auto& unit : m_ShopSubUnit)
        if (unit) co_await unit->Init({m_ref_MainUnitHdl, m_UIMain->m_ScrollViewParent, m_Windows, [this] { ShowLineup(); }});
    co_return true;
}
void ShopMain::OnLoaded() {
    // An event's items are traded.
    bool isFromEvent = OutGameCtrl::I()->GetPrevScreenKind() == SCREEN_KIND::QUEST__LIMITED_EVENT__TOP;
    m_UIMain->SetSeletTab(isFromEvent ? ShopKind::Trade : ShopKind::Dna);
    Act(OpenTab());
}
void ShopMain::OnLeave() { MainUI()->prop_UIBtm()->Disp(true); }
void ShopMain::PartsDestroy() {
    for (auto& unit : m_ShopSubUnit)
        if (unit) unit->Dispose();
    if (m_Windows) m_Windows->Dispose();
    Base::PartsDestroy();
}

void ShopMain::Act(engine::Routine r) { Run(ShopState::ACT, std::move(r), ShopState::MAIN); }
void ShopMain::ShowLineup() { m_UICtrl->SetLineup(Shop::LineupOf(*GameNetworkMgr::I()->Shop()->ResProductList(), m_ShopKind)); }
engine::Routine ShopMain::OpenTab() {
    for (auto& unit : m_ShopSubUnit)
        if (unit) unit->Stop();
    m_ShopKind = m_UIMain->GetSeletTab();
    auto& tab = s_Tabs[m_ShopKind];
    MainUI()->DispParamUpdate(tab.mode, false);
    ShowLineup();
    bool isExplained = m_ShopKind == ShopKind::Dna && TutorialMgr::I()->PlayWindowStep(TutorialMgr::WINDOW_STEP::Shop_Dna);
    if (!isExplained) Sound::SoundMgr::I()->PlayVoice(tab.voice);
    co_await CrntSubUnit().ExecUnit();
}
engine::Routine ShopMain::UpdateLineup() {
    co_await CrntSubUnit().UpdateLineup();
    if (!GameNetworkMgr::I()->LeadsToTitle()) co_await OpenTab();
}

void ShopMain::State_Main() {
    if (!CrntSubUnit().IsUniquReturn() && IsHeaderClick()) return;
    if (m_UICtrl->IsClick()) return OnBottomBar(m_UICtrl->ClickBtn<UIShopHomeUI::BTN_KIND>());
    if (m_UIMain->GetSeletTab() != m_ShopKind) {
        PlaySE(SYSTEM_SE::SELECT);
        return Act(OpenTab());
    }
    if (auto action = CrntSubUnit().Update(); !action.IsNone()) Act(std::move(action));
}
void ShopMain::OnBottomBar(UIShopHomeUI::BTN_KIND button) {
    using enum UIShopHomeUI::BTN_KIND;
    if (button == LIST_UPDATE) {
        PlaySE(SYSTEM_SE::SELECT);
        Act(UpdateLineup());
    } else if (button == SPECIAL_TRANSACTION) {
        Act(ShowLegal(m_SettlementLaw));
    } else if (button == FOUD_SETTLEMENT) {
        Act(ShowLegal(m_TransactionLaw));
    } else if (button == HOME) {
        PlaySE(SYSTEM_SE::CANCEL);
        ChangeScreen(SCREEN_KIND::TO_HOME);
    }
}

}  // namespace OutGame
