// What every request and every answer carries.
//
// An operation is a namespace with its records, and a line in the .inc file of its family, from which it has its path:
//
//     namespace item_use {
//     struct Request : common::RequestTo<URL> { u64 item_id = 0; FIELDS_AFTER(common::Request, item_id) };
//     struct result_t { Shared<common::vitality_t> vitality; FIELDS(vitality) };
//     struct Response : common::Answer<result_t> {};
//     }
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace webif::common {

enum class Twice { Harmless, TakesAgain, AnsweredAlike };  // see net/Apis.inc

// "/friend/apply" for friend_::apply, since the word alone is none that a namespace can have.
struct Path {
    char text[64] = {};
    consteval Path(const char* from) {
        for (char* to = text; *from; ++from)
            if (from[0] != '_' || from[1] != '/') *to++ = *from;
    }
};

struct Request {
    Text app_version, session_id;
    s32 device_type = 0;  // 1 iPhone, 2 all others
    FIELDS(app_version, session_id, device_type)
};
template <class Url>
struct RequestTo : Request {
    static constexpr const char* url = Url::path;
    static constexpr Twice whenTwice = Url::whenTwice;
};

struct Response {
    Text result_code, app_version, session_id;
    u64 master_update_date = 0, resource_update_date = 0, server_date_time = 0;
    FIELDS(result_code, app_version, session_id, master_update_date, resource_update_date, server_date_time)

    const Text& resultCode() const { return result_code; }
    u64 ServerDateTime() const { return server_date_time; }
    u64 ResourceUpdateDate() const { return resource_update_date; }
    bool IsComplete() const { return true; }  // a success that is not counts as a damaged answer
};
// With data of its own.
template <class T>
struct Answer : Response {
    using result_t = T;
    Shared<T> result;
    FIELDS_AFTER(Response, result)
};
// Asked for its data: whoever did can't go on without.
template <class T>
struct Data : Answer<T> {
    bool IsComplete() const { return bool(this->result); }
};

}  // namespace webif::common
