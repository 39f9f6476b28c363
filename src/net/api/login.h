// Opening a session: the asset server's address, the log-in and its bonuses.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

#define API_FAMILY "net/api/login.inc"
#include "net/api/Urls.inc"

namespace webif::login {

namespace get_resource_url {
struct Request : common::RequestTo<URL> {};
struct result_t {
    Text resource_url;
    FIELDS(resource_url)
};
struct Response : common::Answer<result_t> {};
}  // namespace get_resource_url

namespace nance {
struct Request : common::RequestTo<URL> {};
struct result_t {
    Text nance;  // sent back once, by the first log-in
    FIELDS(nance)
};
struct Response : common::Data<result_t> {};
}  // namespace nance

namespace login {
struct Request : common::RequestTo<URL> {
    Text nance, platform_user_id;  // none except in a first log-in
    Text user_key;                 // empty before the first log-in
    Text device_token, country_code, currency_code;
    Text ad_id;  // none unless the advertising id was known in time
    FIELDS_AFTER(common::Request, nance, platform_user_id, user_key, device_token, country_code, currency_code, ad_id)
};
struct result_t {
    struct user_info_t : common::user_t {
        Text user_key;
        FIELDS_AFTER(common::user_t, user_key)
    };
    struct inquiry_t {
        Text inquiry_id;
        u64 player_code = 0;
        Text name;
        u64 pay_currency = 0;
        Text inquiry_url;
        FIELDS(inquiry_id, player_code, name, pay_currency, inquiry_url)
    };
    Shared<user_info_t> user;  // none when the account cannot be played any more
    Shared<inquiry_t> inquiry;
    FIELDS(user, inquiry)
};
struct Response : common::Answer<result_t> {};
}  // namespace login

namespace login_bonus {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct bonus_list_t {
        u64 bonus_type = 0, bonus_id = 0, progress_count = 0;
        Shared<common::reward_info_t> reward_list;
        u64 display_end_date = 0;
        FIELDS(bonus_type, bonus_id, progress_count, reward_list, display_end_date)
    };
    List<Shared<bonus_list_t>> bonus_list;
    FIELDS(bonus_list)
};
struct Response : common::Data<result_t> {};
}  // namespace login_bonus

}  // namespace webif::login
