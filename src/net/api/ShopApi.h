// What the shops offer, and purchases.
#pragma once
#include <optional>

// Declares the calls for product lists, purchases and trades, which ShopApi.cpp turns into
// requests.
#define API_FAMILY "net/api/shop.inc"
#include "net/api/Family.inc"

class ShopApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestProductList();
    void RequestProductBuy(u64 productId, u64 transactionId);
    void RequestProductUpdate(u64 transactionId);
    void RequestDnaProductBuy(u64 dnaProductId, u64 transactionId);
    void RequestDnaProductUpdate(u64 transactionId);
    void RequestDioramaProductList();
    void RequestDioramaProductBuy(u64 dioramaProductId, u64 transactionId);
    void RequestTradeShopList();
    void RequestTradeGoodsList(std::optional<u64> tradeShopId);
    // The transaction id comes first, unlike in the other buy calls; all three are u64, so the
    // compiler won't notice a swap.
    void RequestTradeBuy(u64 transactionId, u64 tradeShopGoodsId, u64 buyCount);

#include "net/api/Answers.inc"
};
