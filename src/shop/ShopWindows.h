// The questions and notices that all shops share. Each Ask answers whether the player agrees, and can pay.
#pragma once
#include "outgame/OutGameBase.h"
#include "shop/ShopGoodsCellData.h"
#include "shop/rules/Recovery.h"
#include "shop/windows/UIShopWindows.h"
#include "ui/dialogs/Ask.h"

namespace OutGame {

class ShopWindows : public engine::Object {
public:
    engine::Routine Load(engine::Ref<engine::SceneObject> parent);
    void Dispose();

    engine::Wait<bool> AskBuy(std::string title, Shared<ShopGoodsCellData> goods);
    engine::Wait<bool> AskRaise(Shop::Raise raise, Shared<ShopGoodsCellData> goods, u64 dnaRecoveriesLeft);
    engine::Wait<bool> AskUpdate(u64 gold);  // of the lineup
    engine::Wait<bool> Ask(std::string message);
    engine::Routine Tell(std::string message, UICommon::AnswerSE se = SYSTEM_SE::DECIDE);
    engine::Routine TellBought(std::string message);
    engine::Routine TellRaise(Shop::Raise raise);

private:
    engine::Wait<bool> CanPay(UICommon::UIItemBoard::DispData cost);  // false: told so
    engine::Ref<engine::SceneObject> m_Parent;
    PartOf<UIShopBuyCheckDialog> m_BuyCheck;
    PartOf<UIShopLackDialog> m_Lack;
    PartOf<UIShopListCheckWindow> m_ListCheck;
    PartOf<UIShopOtherCheckWindow> m_OtherCheck;
    PartOf<UIShopOtherResultWindow> m_OtherResult;
};

}  // namespace OutGame
