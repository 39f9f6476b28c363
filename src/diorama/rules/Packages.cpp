#include "diorama/rules/Packages.h"

namespace Diorama {

using OutGame::DioramaShopCellData;
using OutGameDef::DioramaProductData;

std::map<DioramaItemType, Offers> OffersOf(const List<u64>& productIds) {
    std::map<DioramaItemType, Offers> offers;
    for (int type = Idx(DioramaItemType::None); type < Idx(DioramaItemType::Num); ++type) offers[static_cast<DioramaItemType>(type)];
    std::map<u64, List<Shared<DioramaProductData>>> poses;  // by their figure
    for (u64 id : productIds) {
        auto product = Shared<DioramaProductData>::Make(id);
        if (!product->m_Product) continue;
        if (product->m_ItemType == DioramaItemType::Pose) {
            poses[product->FirstDioramaItem()->m_ConditionDioramaItemId].push_back(product);
            continue;
        }
        auto offer = Shared<DioramaShopCellData>::Make();
        offer->m_ProductData = product;
        offers[product->m_ItemType].push_back(offer);
    }
    for (auto& figure : offers[DioramaItemType::Character])
        if (auto own = poses.find(figure->DBDioramaItem()->m_Id); own != poses.end()) figure->m_PoseProductList = own->second;
    return offers;
}

Shared<DioramaShopCellData> FindOffer(const Offers& offers, u64 productId) {
    for (auto& offer : offers)
        for (auto& package : PackagesOf(*offer))
            if (package->m_Product->m_Id == productId) return offer;
    return {};
}

List<Shared<DioramaProductData>> PackagesOf(const DioramaShopCellData& offer) {
    List<Shared<DioramaProductData>> packages{offer.m_ProductData};
    if (offer.m_ProductData->m_ItemType == DioramaItemType::Character)
        packages.insert(packages.end(), offer.m_PoseProductList.begin(), offer.m_PoseProductList.end());
    return packages;
}

std::string WhyNotForSale(const DioramaProductData& package) {
    using enum DioramaItemType;
    auto type = package.m_ItemType;
    if (!package.m_IsConditionDioramaItem) {
        if (type == Pose) return "フィギュア未所持のため、\n購入できません";
        Log::Error("前提アイテム未所持 現状はポーズのみのはず:", package.m_Product ? package.m_Product->m_Id : 0);
        return "前提アイテム未所持";
    }
    if (!package.m_IsPutOver) return {};
    return type == Base || type == Pose || type == PlacementData ? "所持済み" : "これ以上、購入できません";
}

}  // namespace Diorama
