// The player's own account: the state that refreshes all others, and its settings.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Describes the requests and answers of the account operations as records. An operation is a
// namespace whose Request gets its path through URL and whose Response either adds a result or has
// only the common fields. user_info is the strict one and insists on a user; the others accept a
// success that brings less.
#define API_FAMILY "net/api/account.inc"
#include "net/api/Urls.inc"

namespace webif::account {

// Declared outside the operations because user_info and push_notice_setting, in its request and
// its answer, use the same layout.
struct push_notice_setting_list_t {
    u32 setting_no = 0, is_send = 0;
    FIELDS(setting_no, is_send)
};

namespace user_info {
struct Request : common::RequestTo<URL> {};
struct result_t {
    // Extends common::user_t, so FIELDS_AFTER has to name that base or its fields would be missing
    // from the list.
    struct user_info_t : common::user_t {
        Text user_key;
        u64 exp = 0;
        FIELDS_AFTER(common::user_t, user_key, exp)
    };
    struct event_list_t {
        u64 event_id = 0, event_type = 0, start_date = 0, end_date = 0;
        FIELDS(event_id, event_type, start_date, end_date)
    };
    struct tutorial_list_t {
        u64 tutorial_id = 0;
        FIELDS(tutorial_id)
    };
    using push_notice_setting_list_t = account::push_notice_setting_list_t;
    // The one record IsComplete asks for; the other pointers here may be null in an accepted
    // answer.
    Shared<user_info_t> user;
    Shared<common::user_param_t> user_params;
    Shared<common::vitality_t> vitality;
    Shared<common::property_t> property;
    List<Shared<event_list_t>> event_list;
    Text emergency_news;
    List<Shared<tutorial_list_t>> tutorial_list;  // those already finished
    List<Shared<push_notice_setting_list_t>> push_notice_setting_list;
    u32 is_warning = 0, is_penalty = 0;
    u32 friend_unapproved_count = 0, mission_unreceived_count = 0, beginner_mission_unreceived_count = 0;
    u32 present_unreceived_count = 0, successful_bid_unpaid_count = 0;
    u32 is_quest_mention = 0, is_begginer_mission_display = 0;
    u64 arena_start_date = 0, arena_end_date = 0;
    FIELDS(user, user_params, vitality, property, event_list, emergency_news, tutorial_list, push_notice_setting_list, is_warning,
           is_penalty, friend_unapproved_count, mission_unreceived_count, beginner_mission_unreceived_count, present_unreceived_count,
           successful_bid_unpaid_count, is_quest_mention, is_begginer_mission_display, arena_start_date, arena_end_date)
};
struct Response : common::Data<result_t> {
    // Stricter than common::Data, which is content with a result. This hides the base method and
    // doesn't override it, so it takes effect only where the concrete Response type is known.
    bool IsComplete() const { return result && result->user; }
};
}  // namespace user_info

namespace name_edit {
struct Request : common::RequestTo<URL> {
    Text user_name;
    FIELDS_AFTER(common::Request, user_name)
};
// Only the common fields come back, so the new name has to be taken from the request.
struct Response : common::Response {};
}  // namespace name_edit

namespace profile_edit {
struct Request : common::RequestTo<URL> {
    Text user_profile;
    FIELDS_AFTER(common::Request, user_profile)
};
struct Response : common::Response {};
}  // namespace profile_edit

namespace tutorial_step {
struct Request : common::RequestTo<URL> {
    // Not the tutorial_list_t of user_info, which has the id alone and no target_count.
    struct tutorial_list_t {
        u64 tutorial_id = 0, target_count = 0;
        FIELDS(tutorial_id, target_count)
    };
    List<Shared<tutorial_list_t>> tutorial_list;
    FIELDS_AFTER(common::Request, tutorial_list)
};
struct result_t {
    // A single record in spite of its name.
    Shared<common::reward_info_t> reward_list;
    FIELDS(reward_list)
};
// A success without a result is complete here, so test the pointer before reading the reward.
struct Response : common::Answer<result_t> {};
}  // namespace tutorial_step

namespace push_notice_setting {
struct Request : common::RequestTo<URL> {
    using push_notice_setting_list_t = account::push_notice_setting_list_t;
    // Several settings fit into one request, one entry for each setting_no.
    List<Shared<push_notice_setting_list_t>> push_notice_setting_list;
    FIELDS_AFTER(common::Request, push_notice_setting_list)
};
struct result_t {
    using push_notice_setting_list_t = account::push_notice_setting_list_t;
    List<Shared<push_notice_setting_list_t>> push_notice_setting_list;
    FIELDS(push_notice_setting_list)
};
struct Response : common::Answer<result_t> {};
}  // namespace push_notice_setting

namespace warning_browsing {
struct Request : common::RequestTo<URL> {};
struct Response : common::Response {};
}  // namespace warning_browsing

}  // namespace webif::account
