/*
 * Fills and sends the requests of the shops. Products, DNA products, dioramas and trade goods are
 * bought through records of their own, and the caller supplies the transaction id for each
 * purchase or update. No method checks its arguments or gives Send further options, so ids and
 * counts go out as they came in.
 */
#include "net/api/ShopApi.h"
#include "net/ApiFamily_Send.h"
#include "net/api/shop.h"

using namespace webif::shop;

void ShopApi::RequestProductList() { Send(product_list::Request()); }

void ShopApi::RequestProductBuy(u64 productId, u64 transactionId) {
    product_buy::Request request;
    request.product_id = productId;
    request.transaction_id = transactionId;
    Send(request);
}

// No product id is needed: the transaction id alone says which purchase is meant.
void ShopApi::RequestProductUpdate(u64 transactionId) {
    product_update::Request request;
    request.transaction_id = transactionId;
    Send(request);
}

void ShopApi::RequestDnaProductBuy(u64 dnaProductId, u64 transactionId) {
    dna_product_buy::Request request;
    request.dna_product_id = dnaProductId;
    request.transaction_id = transactionId;
    Send(request);
}

void ShopApi::RequestDnaProductUpdate(u64 transactionId) {
    dna_product_update::Request request;
    request.transaction_id = transactionId;
    Send(request);
}

void ShopApi::RequestDioramaProductList() { Send(diorama_product_list::Request()); }

void ShopApi::RequestDioramaProductBuy(u64 dioramaProductId, u64 transactionId) {
    diorama_product_buy::Request request;
    request.diorama_product_id = dioramaProductId;
    request.transaction_id = transactionId;
    Send(request);
}

// ---- Trade

void ShopApi::RequestTradeShopList() { Send(trade_shop_list::Request()); }

// An empty optional is passed on as such, so a call that names no shop stays distinct from one for
// shop 0.
void ShopApi::RequestTradeGoodsList(std::optional<u64> tradeShopId) {
    trade_goods_list::Request request;
    request.trade_shop_id = tradeShopId;
    Send(request);
}

void ShopApi::RequestTradeBuy(u64 transactionId, u64 tradeShopGoodsId, u64 buyCount) {
    trade_buy::Request request;
    request.trade_shop_goods_id = tradeShopGoodsId;
    request.buy_count = buyCount;
    request.transaction_id = transactionId;
    Send(request);
}
