// What every request and every answer carries, and the operations that serve several screens.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace webif::common {

// A request names its path as `url` and adds its own fields.
struct Request {
    Text app_version, session_id;
    s32 device_type = 0;  // 1 iPhone, 2 all others
    FIELDS(app_version, session_id, device_type)
};

// An answer carries its own data, if any, as `result`.
struct Response {
    Text result_code, app_version, session_id;
    u64 master_update_date = 0, resource_update_date = 0, server_date_time = 0;
    FIELDS(result_code, app_version, session_id, master_update_date, resource_update_date, server_date_time)

    const Text& resultCode() const { return result_code; }
    u64 ServerDateTime() const { return server_date_time; }
    u64 ResourceUpdateDate() const { return resource_update_date; }
};

namespace get_transaction {
struct Request : common::Request {
    static constexpr const char* url = "/common/get_transaction";
};
struct Response : common::Response {
    struct result_t {
        u64 transaction_id = 0;
        FIELDS(transaction_id)
    };
    Shared<result_t> result;
    FIELDS_AFTER(common::Response, result)
};
}  // namespace get_transaction

namespace date_line_update {
struct Request : common::Request {
    static constexpr const char* url = "/common/date_line_update";
};
struct Response : common::Response {};
}  // namespace date_line_update

namespace get_banner {
struct Request : common::Request {
    static constexpr const char* url = "/common/get_banner";
};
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
struct Request : common::Request {
    static constexpr const char* url = "/common/set_move_account";
    Text password;
    FIELDS_AFTER(common::Request, password)
};
struct Response : common::Response {
    struct result_t {
        u64 player_code = 0;
        Text password;
        FIELDS(player_code, password)
    };
    Shared<result_t> result;
    FIELDS_AFTER(common::Response, result)
};
}  // namespace set_move_account

namespace exec_move_account {
struct Request : common::Request {
    static constexpr const char* url = "/common/exec_move_account";
    u64 player_code = 0;
    Text password, platform_user_id, ad_id;
    FIELDS_AFTER(common::Request, player_code, password, platform_user_id, ad_id)
};
struct Response : common::Response {
    struct result_t {
        Text user_key;
        FIELDS(user_key)
    };
    Shared<result_t> result;
    FIELDS_AFTER(common::Response, result)
};
}  // namespace exec_move_account

}  // namespace webif::common
