#include "masterdata/DBProduct.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/TableSource.h"

using namespace DB;

static const LoadedTable<DBCurrency> s_Currencies("DBCurrencyList");
static const LoadedTable<DBProduct> s_Products("DBProductList");
static const LoadedTable<DBDnaProduct> s_DnaProducts("DBDnaProductList");
static const LoadedTable<DBTradeShop> s_TradeShops("DBTradeShopList");
static const LoadedTable<DBTradeShopGoods> s_TradeShopGoods("DBTradeShopGoodsList");

Row<DBProduct> GameDataMgr::GetDBProduct(u64 id) const { return GetDBProductList().First<&DBProduct::m_Id>(id); }
Row<DBProduct> GameDataMgr::GetDBProductIdx(int idx) const { return GetDBProductList().At(idx); }
Row<DBDnaProduct> GameDataMgr::GetDBDnaProduct(u64 id) const { return GetDBDnaProductList().First<&DBDnaProduct::m_Id>(id); }
Row<DBDnaProduct> GameDataMgr::GetDBDnaProductIdx(int idx) const { return GetDBDnaProductList().At(idx); }

Row<DBCurrency> GameDataMgr::GetDBCurrency(u64 id) const { return GetDBCurrencyList().First<&DBCurrency::m_Id>(id); }
Row<DBCurrency> GameDataMgr::GetDBCurrency(const std::string& productKey, DeviceType deviceType) const {
    for (auto package : GetDBCurrencyList())
        if (package->m_ProductKey == productKey && package->m_DeviceType == deviceType) return package;
    return {};
}
Row<DBCurrency> GameDataMgr::GetDBCurrencyFromIdx(int idx) const { return GetDBCurrencyList().At(idx); }

Row<DBTradeShop> GameDataMgr::GetDBTradeShop(u64 id) const { return GetDBTradeShopList().First<&DBTradeShop::m_Id>(id); }
Row<DBTradeShopGoods> GameDataMgr::GetDBTradeShopGoods(u64 id) const {
    return GetDBTradeShopGoodsList().First<&DBTradeShopGoods::m_Id>(id);
}
List<Row<DBTradeShopGoods>> GameDataMgr::GetDBTradeShopGoodsList(u64 tradeShopId) const {
    return GetDBTradeShopGoodsList().All<&DBTradeShopGoods::m_TradeShopId>(tradeShopId);
}
