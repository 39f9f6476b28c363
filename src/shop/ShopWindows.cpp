#include "shop/ShopWindows.h"

#include "player/UserParam.h"
#include "shop/rules/Lineup.h"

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
    PlaySE(cost.m_CostKind == CostKind::Currency ? SYSTEM_SE::CANCEL : SYSTEM_SE::SELECT);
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
engine::Wait<bool> ShopWindows::Ask(std::string message) {
    return UICommon::Ask({}, {.m_Message = message, .m_SE = SYSTEM_SE::SELECT}, m_Parent);
}
engine::Routine ShopWindows::Tell(std::string message, UICommon::AnswerSE se) { return UICommon::Tell({}, message, m_Parent, se); }
engine::Routine ShopWindows::TellBought(std::string message) {
    UICommon::Question question{.m_Message = message, .m_Path = "UI/Shop/Window/pfb_ui_Shop_Window_item_result", .m_SE = SYSTEM_SE::SELECT};
    static_cast<void>(co_await UICommon::Ask({}, question, m_Parent));
}
engine::Routine ShopWindows::TellRaise(Shop::Raise raise) {
    m_OtherResult->SetDispData(raise.m_Param, raise.m_Before);
    co_await m_OtherResult.Show();
    PlaySE(SYSTEM_SE::SELECT);
}

}  // namespace OutGame
