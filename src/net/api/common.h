// The operations that serve several screens.
#pragma once
#include "net/api/Record.h"

// Covers transactions, the date line, banners and moving an account. Each operation is a namespace
// with a Request bound to its own URL and a Response for the reply. An account move takes two of
// them: set_move_account sends a password and receives a player code and password, then
// exec_move_account sends such a pair with the platform user's id and receives a user key.
#define API_FAMILY "net/api/common.inc"
#include "net/api/Urls.inc"

namespace webif::common {

namespace get_transaction {
struct Request : common::RequestTo<URL> {};
struct result_t {
    u64 transaction_id = 0;
    FIELDS(transaction_id)
};
struct Response : common::Data<result_t> {};
}  // namespace get_transaction

namespace date_line_update {
struct Request : common::RequestTo<URL> {};
struct Response : common::Response {};
}  // namespace date_line_update

namespace get_banner {
struct Request : common::RequestTo<URL> {};
// Here result_t is one banner, not the whole result: the list sits directly in the Response, after
// the fields of common::Response.
struct Response : common::Response {
    struct result_t {
        u64 banner_id = 0;
        u64 transition_kind = 0;  // where a tap leads, a TransitionKind
        u64 event_id = 0;
        Text information_url, image_path;
        u64 priority = 0, start_date = 0, end_date = 0;
        FIELDS(banner_id, transition_kind, event_id, information_url, image_path, priority, start_date, end_date)
    };
    List<Shared<result_t>> result;
    FIELDS_AFTER(common::Response, result)
};
}  // namespace get_banner

namespace set_move_account {
struct Request : common::RequestTo<URL> {
    Text password;
    FIELDS_AFTER(common::Request, password)
};
struct result_t {
    u64 player_code = 0;
    Text password;
    FIELDS(player_code, password)
};
struct Response : common::Answer<result_t> {};
}  // namespace set_move_account

namespace exec_move_account {
struct Request : common::RequestTo<URL> {
    u64 player_code = 0;
    Text password, platform_user_id, ad_id;
    FIELDS_AFTER(common::Request, player_code, password, platform_user_id, ad_id)
};
struct result_t {
    Text user_key;
    FIELDS(user_key)
};
struct Response : common::Answer<result_t> {};
}  // namespace exec_move_account

}  // namespace webif::common
