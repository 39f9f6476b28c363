// The diorama parts shop.
#pragma once
#include <map>

#include "diorama/parts/DioramaPartsUnit.h"
#include "diorama/shop/UIDioramaShopCell.h"
#include "outgame/OutGameBase.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

class UIDioramaShopCheckWindow : public UICommon::UIWindowBase {
    COMPONENT(UIDioramaShopCheckWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, NUM)
    void SetDispData(const std::string& name, u64 price, u64 currency);
    engine::Ref<engine::Label> m_ProductNameText, m_PriceText, m_CurrencyText;
};

class DioramaShopUnit : public DioramaPartsUnit {
    COMPONENT(DioramaShopUnit, DioramaPartsUnit)
    engine::Routine Init(std::shared_ptr<UIOutGameUnitCtrl> uiOutGameUnitCtrl);
    engine::Wait<bool> OpenShop();  // false: told to the player already
    void OnDestroy() override;

private:
    using Package = Shared<OutGameDef::DioramaProductData>;
    SearchOfList SearchOf(DioramaItemType type) const override;
    void ShowParts(const Search::SearchMgr::SaveData& setting) override;
    void HideParts() override { m_UIList->SetActive(false); }
    void TapParts() override;
    void CreateDataList();
    engine::Routine Sell(Shared<DioramaShopCellData> offer);
    engine::Wait<bool> AskBuy(Package package);
    engine::Wait<bool> ReqeustDioramaProductBuy(Package package);

    Holder<UIDioramaShopScrollListView> m_UIList = SimpleComponent<UIDioramaShopScrollListView>::Make();
    PartOf<UIDioramaShopCheckWindow> m_UICheckWindow;
    PartOf<UICommon::UISimpleDialog> m_UICurrencyLackWindow;
    std::map<DioramaItemType, List<Shared<DioramaShopCellData>>> m_DataTableDic;  // what is on offer
};

}  // namespace OutGame
