// The item bag.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Reads the bag as pairs of item id and count, and uses items, with a reply that brings the
// player's parameters and vitality so that both can be refreshed at once.
#define API_FAMILY "net/api/item.inc"
#include "net/api/Urls.inc"

namespace webif::item {

namespace item_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct item_list_t {
        u64 item_id = 0, item_num = 0;
        FIELDS(item_id, item_num)
    };
    List<Shared<item_list_t>> item_list;
    FIELDS(item_list)
};
struct Response : common::Data<result_t> {};
}  // namespace item_list

namespace item_use {
struct Request : common::RequestTo<URL> {
    // One request covers one kind of item; item_num is how many of it to use.
    u64 item_id = 0, item_num = 0;
    FIELDS_AFTER(common::Request, item_id, item_num)
};
struct result_t {
    Shared<common::user_param_t> user_params;
    Shared<common::vitality_t> vitality;
    FIELDS(user_params, vitality)
};
struct Response : common::Answer<result_t> {};
}  // namespace item_use

}  // namespace webif::item
