// What the parts shop sells. A figure and its poses are products of their own, but one offer: the packages of one window.
#pragma once
#include <map>

#include "diorama/DioramaCellData.h"

namespace Diorama {

using Offers = List<Shared<OutGame::DioramaShopCellData>>;

std::map<DioramaItemType, Offers> OffersOf(const List<u64>& productIds);  // every kind has its entry; unknown products are left out
Shared<OutGame::DioramaShopCellData> FindOffer(const Offers& offers, u64 productId);  // the one with that package, or none
List<Shared<OutGameDef::DioramaProductData>> PackagesOf(const OutGame::DioramaShopCellData& offer);
std::string WhyNotForSale(const OutGameDef::DioramaProductData& package);  // for the player; empty: it can be bought

}  // namespace Diorama
