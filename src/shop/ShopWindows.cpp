#include "shop/ShopWindows.h"

#include "player/UserParam.h"
#include "shop/rules/Lineup.h"
#include "system/SoundMgr.h"
#include "system/SystemSE.h"
#include "ui/dialogs/Ask.h"

namespace OutGame {
namespace {

template <class Window>
engine::Wait<bool> IsYes(PartOf<Window> window) {
    bool isYes = co_await window.Ask() == Window::BTN_KIND::YES;
    PlaySE(isYes ? SYSTEM_SE::SELECT : SYSTEM_SE::CANCEL);
    co_return isYes;
}

}  // namespace

engine::Routine ShopWindows::Load(engine::Ref<engine::SceneObject> parent) {
    m_Parent = parent;
    co_await m_BuyCheck.Load("UI/Shop/Window/pfb_ui_Shop_Window_item_check", parent);
    co_await m_Lack.Load("UI/Shop/Window/pfb_ui_Shop_Window_lack", parent);
    co_await m_ListCheck.Load("UI/Shop/Window/pfb_ui_Shop_Window_list_check", parent);
    co_await m_OtherCheck.Load("UI/Shop/Window/pfb_ui_Shop_Window_other_check", parent);
    co_await m_OtherResult.Load("UI/Shop/Window/pfb_ui_Shop_Window_other_result", parent);
}
void ShopWindows::Dispose() {
    m_BuyCheck.Dispose();
    m_Lack.Dispose();
    m_ListCheck.Dispose();
    m_OtherCheck.Dispose();
    m_OtherResult.Dispose();
}

engine::Wait<bool> ShopWindows::CanPay(UICommon::UIItemBoard::DispData cost) {
    if (User::UserParam::I()->GetCostPossessionNum(cost.m_CostKind, cost.m_CostId) >= cost.m_Value) co_return true;
    m_Lack->SetDispData(cost);
    co_await m_Lack.Show();
    PlaySE(SYSTEM_SE::SELECT);
    co_return false;
}
engine::Wait<bool> ShopWindows::AskBuy(std::string title, Shared<ShopGoodsCellData> goods) {
    if (!co_await CanPay(Shop::CostOf(*goods))) co_return false;
    m_BuyCheck->SetDispData(title, *goods);
    co_return co_await IsYes(m_BuyCheck);
}
engine::Wait<bool> ShopWindows::AskRaise(Shop::Raise raise, Shared<ShopGoodsCellData> goods, u64 dnaRecoveriesLeft) {
    auto cost = Shop::CostOf(*goods);
    if (!co_await CanPay(cost)) co_return false;
    m_OtherCheck->SetDispData(raise, cost, dnaRecoveriesLeft);
    co_return co_await IsYes(m_OtherCheck);
}
engine::Wait<bool> ShopWindows::AskUpdate(u64 gold) {
    if (!co_await CanPay({CostKind::Money, 0, gold})) co_return false;
    m_ListCheck->SetDispData(User::UserParam::I()->Gold(), gold);
    co_return co_await IsYes(m_ListCheck);
}
engine::Wait<bool> ShopWindows::Ask(std::string message) { return UICommon::Ask({}, {message}, m_Parent); }
engine::Routine ShopWindows::Tell(std::string message) {
    static_cast<void>(co_await UICommon::Ask({}, {.m_Message = message, .m_Path = UICommon::s_WindowOne}, m_Parent));
}
engine::Routine ShopWindows::TellBought(std::string message) {
    Sound::SoundMgr::I()->PlayVoice("sv_Navi_ShopBuy");
    static_cast<void>(
        co_await UICommon::Ask({}, {.m_Message = message, .m_Path = "UI/Shop/Window/pfb_ui_Shop_Window_item_result"}, m_Parent));
}
engine::Routine ShopWindows::TellRaise(Shop::Raise raise) {
    Sound::SoundMgr::I()->PlayVoice("sv_Navi_ShopUse");
    m_OtherResult->SetDispData(raise.m_Param, raise.m_Before);
    co_await m_OtherResult.Show();
    PlaySE(SYSTEM_SE::SELECT);
}

}  // namespace OutGame
