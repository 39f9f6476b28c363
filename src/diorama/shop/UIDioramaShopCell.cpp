#include "diorama/shop/UIDioramaShopCell.h"

#include "core/CommonUtil.h"
#include "diorama/rules/Packages.h"
#include "ui/base/Show.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {

DESCRIBE(UIDioramaShopCell) {
    FIELD(ref_BtnList).Entries({"SELECT"});
    FIELD(m_IconImage).Inside("SELECT");
    FIELD(m_ProductNameText).Inside("SELECT");
    FIELD(m_PriceText).Inside("SELECT");
    FIELD(m_NewObj).Inside("SELECT").Hidden();
    FIELD(m_DisableText).Inside("SELECT").Hidden();
}
DESCRIBE(UIDioramaShopScrollListView) { FIELD(temp_CellPrefabList).Each<UIDioramaShopCell>(); }

void UIDioramaShopCell::Update_Disp() {
    m_CellData->DispUpdate(false);
    auto product = m_CellData->DioramaProduct();
    if (!product) return;
    if (m_IconImage) m_IconImage->Load(product->m_ImagePath, "Not Found:");
    Write(m_ProductNameText, CommonUtil::ReplaceLineBreak(product->m_Name, true));
    Write(m_PriceText, product->m_CostValue);
    auto packages = Diorama::PackagesOf(*m_CellData);
    Show(m_DisableText, std::ranges::all_of(packages, [](auto& package) { return package->m_IsPutOver; }));
    Write(m_DisableText, Diorama::WhyNotForSale(*m_CellData->m_ProductData));
    Show(m_NewObj, std::ranges::any_of(packages, [](auto& package) { return package->IsNew(); }));
}

}  // namespace OutGame
