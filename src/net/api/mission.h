// Missions: their progress and their rewards.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Reads the missions and collects their rewards. A row of progress with mission_status 2 has a
// reward to fetch, and get_reward names it by user_mission_id, not by mission_id. The reply is
// common::collected_t, the same shape that get_present in present.h uses.
#define API_FAMILY "net/api/mission.inc"
#include "net/api/Urls.inc"

namespace webif::mission {

namespace progress {
struct Request : common::RequestTo<URL> {
    std::optional<u64> mission_type;  // none asks for all
    FIELDS_AFTER(common::Request, mission_type)
};
struct result_t {
    struct mission_list_t {
        u64 mission_type = 0, user_mission_id = 0, mission_id = 0;
        u64 mission_status = 0;  // 1 not achieved, 2 reward waiting, 3 reward received
        u64 mission_progress_value = 0;
        // None for a mission without event dates, so test them before reading.
        std::optional<u64> event_start_date, event_end_date;
        FIELDS(mission_type, user_mission_id, mission_id, mission_status, mission_progress_value, event_start_date, event_end_date)
    };
    List<Shared<mission_list_t>> mission_list;
    FIELDS(mission_list)
};
struct Response : common::Data<result_t> {};
}  // namespace progress

namespace get_reward {
struct Request : common::RequestTo<URL> {
    struct reward_get_list_t {
        u64 user_mission_id = 0;
        FIELDS(user_mission_id)
    };
    // A list, so one request can collect the rewards of several missions.
    List<Shared<reward_get_list_t>> reward_get_list;
    FIELDS_AFTER(common::Request, reward_get_list)
};
struct Response : common::Answer<common::collected_t> {};
}  // namespace get_reward

}  // namespace webif::mission
