// The diorama's top screen: the saved ones, the parts that the player owns, and their shop. After the service's end it stands in
// a scene of its own, without the shop.
#pragma once
#include "diorama/parts/DioramaListUnit.h"
#include "diorama/shop/DioramaShopUnit.h"
#include "diorama/top/UIDioramaHome.h"
#include "outgame/StateScreen.h"

namespace OutGame {

ENUM(DioramaState, NONE = -1, WAIT, MAIN, POSSESSION_LIST, SHOP = 4)

class DioramaMain : public StateScreen<DioramaState> {
    COMPONENT(DioramaMain, StateScreen<DioramaState>)
    DioramaMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnLeave() override;
    void ShowHome();
    void State_Main();
    bool IsReturn();
    void Return();
    void ShowParts(DioramaState state);
    void State_Parts(DioramaPartsUnit& unit);
    engine::Routine OpenShop();
    engine::Routine SelectSaveData(Shared<DioramaSaveDataCellData> data);

    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    PartOf<UIDioramaHome> m_UIMain{this, "UI/Diorama/pfb_ui_Diorama_Home", LAYER::NORMAL};
    PartOf<DioramaListUnit> m_ListUnit{this, "UI/Diorama/pfb_ctl_Diorama_ItemList", LAYER::NONE};
    PartOf<DioramaShopUnit> m_ShopUnit{this, "UI/Diorama/pfb_ctl_Diorama_Shop", LAYER::NONE};
};

}  // namespace OutGame
