// Friends: the list, the search, and applications in both directions.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Carries the friend list, the player search and each step of an application. The lists build on
// common::friend_t and add what is special to them, such as the date of an application. Operations
// that act on one other player share RequestAbout and answer with a bare common::Response, so a
// caller gets no updated list back from them.
#define API_FAMILY "net/api/friend.inc"
#include "net/api/Urls.inc"

namespace webif::friend_ {

// Takes the URL as a type parameter, since each operation's namespace supplies its own, while the
// field is declared once for all of them.
template <class Url>
struct RequestAbout : common::RequestTo<Url> {
    u64 friend_user_id = 0;
    FIELDS_AFTER(common::Request, friend_user_id)
};

namespace friend_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    using friend_list_t = common::friend_t;
    List<Shared<friend_list_t>> friend_list;
    FIELDS(friend_list)
};
struct Response : common::Data<result_t> {};
}  // namespace friend_list

// applications received
namespace apply_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct apply_user_list_t : common::friend_t {
        u64 apply_date = 0;
        FIELDS_AFTER(common::friend_t, apply_date)
    };
    // A number of its own in the reply; nothing here ties it to the size of apply_user_list.
    u64 friend_apply_count = 0;
    List<Shared<apply_user_list_t>> apply_user_list;
    FIELDS(friend_apply_count, apply_user_list)
};
struct Response : common::Data<result_t> {};
}  // namespace apply_list

// applications sent
namespace request_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct request_user_list_t : common::friend_t {
        u64 apply_date = 0;
        FIELDS_AFTER(common::friend_t, apply_date)
    };
    List<Shared<request_user_list_t>> request_user_list;
    FIELDS(request_user_list)
};
struct Response : common::Data<result_t> {};
}  // namespace request_list

namespace search {
struct Request : common::RequestTo<URL> {
    u64 search_player_code = 0;
    FIELDS_AFTER(common::Request, search_player_code)
};
struct result_t {
    struct search_data_t : common::friend_t {
        // 64 bits wide here, though support_list_t in quest.h keeps the flag of the same name in
        // 32.
        u64 is_friend = 0;
        u32 is_apply = 0;
        FIELDS_AFTER(common::friend_t, is_friend, is_apply)
    };
    // One player code leads to one player at most, so this is a single record and not a list.
    Shared<search_data_t> search_data;
    FIELDS(search_data)
};
struct Response : common::Data<result_t> {};
}  // namespace search

namespace apply {
struct Request : RequestAbout<URL> {};
struct Response : common::Response {};
}  // namespace apply

namespace apply_allow {
struct Request : RequestAbout<URL> {};
struct Response : common::Response {};
}  // namespace apply_allow

namespace apply_deny {
// Sends the same field as request_deny below; only the URL tells the refusal of a received
// application from the withdrawal of a sent one.
struct Request : RequestAbout<URL> {};
struct Response : common::Response {};
}  // namespace apply_deny

// withdraws an application of the player's own
namespace request_deny {
struct Request : RequestAbout<URL> {};
struct Response : common::Response {};
}  // namespace request_deny

namespace remove {
struct Request : RequestAbout<URL> {};
struct Response : common::Response {};
}  // namespace remove

}  // namespace webif::friend_
