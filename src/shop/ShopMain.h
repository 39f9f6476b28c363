// The shop screen: one tab for each kind of shop.
#pragma once
#include "outgame/StateScreen.h"
#include "shop/ShopSubUnitBase.h"
#include "shop/windows/UIShopHome.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

ENUM(ShopState, MAIN, ACT)

class ShopMain : public StateScreen<ShopState> {
    COMPONENT(ShopMain, StateScreen<ShopState>)
    ShopMain();

private:
    using ShopKind = OutGameDef::ShopKind;
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnLeave() override;
    void PartsDestroy() override;
    void State_Main();
    void OnBottomBar(UIShopHomeUI::BTN_KIND button);
    void Act(engine::Routine r);
    void ShowLineup();  // when the list of the open tab changes
    engine::Routine OpenTab();
    engine::Routine UpdateLineup();
    ShopSubUnitBase& CrntSubUnit() { return *m_ShopSubUnit.at(static_cast<size_t>(Idx(m_ShopKind))); }

    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    PartOf<UIShopHome> m_UIMain{this, "UI/Shop/pfb_ui_Shop_MainHome", LAYER::NORMAL};
    PartOf<UIShopHomeUI> m_UICtrl{this, "UI/Shop/pfb_ui_Shop_CtrlUI", LAYER::NORMAL};
    PartOf<UICommon::UISimpleDialog> m_SettlementLaw{this, "UI/Menu/Window/pfb_ui_Menu_Window_SettlementLaw", LAYER::TOP};
    PartOf<UICommon::UISimpleDialog> m_TransactionLaw{this, "UI/Menu/Window/pfb_ui_Menu_Window_TransactionLaw", LAYER::TOP};
    ShopKind m_ShopKind = ShopKind::Dna;
    std::array<std::shared_ptr<ShopSubUnitBase>, static_cast<size_t>(ShopKind::Num)> m_ShopSubUnit;  // by ShopKind
    std::shared_ptr<ShopWindows> m_Windows;
};

}  // namespace OutGame
