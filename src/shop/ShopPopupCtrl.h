// Sells what has run short, over any out-game screen: stamina, attempts at the DNA quests, factors.
#pragma once
#include "outgame/OutGameBase.h"
#include "shop/windows/UIShopPopupWindow.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

class ShopWindows;

ENUM(ShopPopupType, None = 0, Stamina, DnaQuest, Facter)

class ShopPopupCtrl : public engine::Component {
    COMPONENT(ShopPopupCtrl, engine::Component)
    engine::Routine Init(engine::Ref<engine::SceneObject> parent, std::shared_ptr<UIOutGameUnitCtrl> holder);
    engine::Routine OpenWindow(ShopPopupType popupType);
    bool IsClosed() const { return m_IsClosed; }
    void SetAsLastSibling();
    void OnDestroy() override;

private:
    engine::Routine LoadParts();
    engine::Ref<engine::SceneObject> m_Parent;
    PartOf<UIShopPopupWindow> m_Window;
    PartOf<UICommon::UISimpleDialog> m_SettlementLaw, m_TransactionLaw;
    std::shared_ptr<UIOutGameUnitCtrl> m_UnitCtrl;
    std::shared_ptr<ShopWindows> m_Windows;
    bool m_IsClosed = true;
};

}  // namespace OutGame
