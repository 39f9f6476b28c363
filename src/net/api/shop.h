// Shops: what is on sale, the paid refresh of a lineup, and purchases. Each purchase and refresh
// carries a transaction id of its own.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

#define API_FAMILY "net/api/shop.inc"
#include "net/api/Urls.inc"

namespace webif::shop {

namespace product_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct item_product_list_t {
        u64 product_id = 0;
        u64 is_buy = 0;  // 1: sold
        u64 end_date = 0;
        std::optional<u64> remaining_buy_count;  // none: no limit
        FIELDS(product_id, is_buy, end_date, remaining_buy_count)
    };
    struct dna_product_list_t {
        u64 dna_product_id = 0, is_buy = 0, end_date = 0;
        FIELDS(dna_product_id, is_buy, end_date)
    };
    List<Shared<item_product_list_t>> item_product_list;  // of the item, recovery and other shops
    List<Shared<dna_product_list_t>> dna_product_list;
    u64 item_product_update_count = 0, item_product_update_cost = 0;
    u64 dna_product_update_count = 0, dna_product_update_cost = 0;
    u64 dna_quest_recovery_count = 0;
    FIELDS(item_product_list, dna_product_list, item_product_update_count, item_product_update_cost, dna_product_update_count,
           dna_product_update_cost, dna_quest_recovery_count)
};
struct Response : common::Data<result_t> {};
}  // namespace product_list

namespace product_buy {
struct Request : common::RequestTo<URL> {
    u64 product_id = 0, transaction_id = 0;
    FIELDS_AFTER(common::Request, product_id, transaction_id)
};
struct result_t {
    Shared<common::property_t> property;
    Shared<common::vitality_t> vitality;
    Shared<common::user_param_t> user_params;
    FIELDS(property, vitality, user_params)
};
struct Response : common::Answer<result_t> {};
}  // namespace product_buy

namespace product_update {
struct Request : common::RequestTo<URL> {
    u64 transaction_id = 0;
    FIELDS_AFTER(common::Request, transaction_id)
};
struct result_t {
    Shared<common::property_t> property;
    FIELDS(property)
};
struct Response : common::Answer<result_t> {};
}  // namespace product_update

namespace dna_product_buy {
struct Request : common::RequestTo<URL> {
    u64 dna_product_id = 0, transaction_id = 0;
    FIELDS_AFTER(common::Request, dna_product_id, transaction_id)
};
struct result_t {
    u64 get_dna_params = 0, get_value = 0;
    Shared<common::property_t> property;
    FIELDS(get_dna_params, get_value, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace dna_product_buy

namespace dna_product_update {
struct Request : common::RequestTo<URL> {
    u64 transaction_id = 0;
    FIELDS_AFTER(common::Request, transaction_id)
};
struct result_t {
    Shared<common::property_t> property;
    FIELDS(property)
};
struct Response : common::Answer<result_t> {};
}  // namespace dna_product_update

namespace diorama_product_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct diorama_product_list_t {
        u64 diorama_product_id = 0;
        u32 is_buy = 0;
        u64 end_date = 0;
        FIELDS(diorama_product_id, is_buy, end_date)
    };
    List<Shared<diorama_product_list_t>> diorama_product_list;
    FIELDS(diorama_product_list)
};
struct Response : common::Data<result_t> {};
}  // namespace diorama_product_list

namespace diorama_product_buy {
struct Request : common::RequestTo<URL> {
    u64 diorama_product_id = 0, transaction_id = 0;
    FIELDS_AFTER(common::Request, diorama_product_id, transaction_id)
};
struct result_t {
    struct item_list_t {
        u64 diorama_item_id = 0, item_num = 0;
        FIELDS(diorama_item_id, item_num)
    };
    List<Shared<item_list_t>> item_list;
    Shared<common::property_t> property;
    FIELDS(item_list, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace diorama_product_buy

namespace trade_shop_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct trade_shop_list_t {
        u64 trade_shop_id = 0, start_date = 0, end_date = 0;
        FIELDS(trade_shop_id, start_date, end_date)
    };
    List<Shared<trade_shop_list_t>> trade_shop_list;
    FIELDS(trade_shop_list)
};
struct Response : common::Data<result_t> {};
}  // namespace trade_shop_list

namespace trade_goods_list {
struct Request : common::RequestTo<URL> {
    std::optional<u64> trade_shop_id;  // none asks for the goods of all trade shops
    FIELDS_AFTER(common::Request, trade_shop_id)
};
struct result_t {
    struct trade_shop_goods_list_t {
        u64 trade_shop_id = 0, trade_shop_goods_id = 0;
        std::optional<u64> remain_buy_count;  // none: no limit
        FIELDS(trade_shop_id, trade_shop_goods_id, remain_buy_count)
    };
    List<Shared<trade_shop_goods_list_t>> trade_shop_goods_list;
    FIELDS(trade_shop_goods_list)
};
struct Response : common::Data<result_t> {};
}  // namespace trade_goods_list

namespace trade_buy {
struct Request : common::RequestTo<URL> {
    u64 trade_shop_goods_id = 0, buy_count = 0, transaction_id = 0;
    FIELDS_AFTER(common::Request, trade_shop_goods_id, buy_count, transaction_id)
};
struct result_t {
    struct dna_info_t {
        s32 dna_params = 0, use_dna_value = 0, rest_dna_value = 0;
        FIELDS(dna_params, use_dna_value, rest_dna_value)
    };
    List<Shared<dna_info_t>> dna_info;
    Shared<common::property_t> property;
    FIELDS(dna_info, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace trade_buy

}  // namespace webif::shop
