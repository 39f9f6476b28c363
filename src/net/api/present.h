// The present box.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Lists the presents in the box and takes out the chosen ones. The present_id links the two steps:
// get_present sends ids from the rows of present_list, several at once if wanted. Its reply has
// the same shape as that for mission rewards.
#define API_FAMILY "net/api/present.inc"
#include "net/api/Urls.inc"

namespace webif::present {

namespace present_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct present_list_t {
        u64 present_id = 0, reward_type = 0;
        u64 variable_id = 0;  // the master record of what is given, 0 for currencies
        u32 rarity = 0, level = 0;
        u64 reward_num = 0;
        // The comment comes as a type and two replacement values, not as finished text, so the
        // client has to put the wording together.
        u32 comment_type = 0;
        Text comment_replace;
        u64 comment_replace_name_id = 0;
        // None keeps a present without such a date apart from one whose date is 0.
        std::optional<u64> receipt_date;
        FIELDS(present_id, reward_type, variable_id, rarity, level, reward_num, comment_type, comment_replace, comment_replace_name_id,
               receipt_date)
    };
    List<Shared<present_list_t>> present_list;
    FIELDS(present_list)
};
struct Response : common::Data<result_t> {};
}  // namespace present_list

namespace get_present {
struct Request : common::RequestTo<URL> {
    struct present_get_list_t {
        u64 present_id = 0;
        FIELDS(present_id)
    };
    List<Shared<present_get_list_t>> present_get_list;
    FIELDS_AFTER(common::Request, present_get_list)
};
struct Response : common::Answer<common::collected_t> {};
}  // namespace get_present

}  // namespace webif::present
