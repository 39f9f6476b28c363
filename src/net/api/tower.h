// Towers: their periods, the chosen one, and the rewards for mission points.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

#define API_FAMILY "net/api/tower.inc"
#include "net/api/Urls.inc"

namespace webif::tower {

namespace home {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct tower_list_t {
        u64 tower_id = 0, start_date = 0, end_date = 0;
        u64 status = 0;  // 1: the one that the player has chosen
        FIELDS(tower_id, start_date, end_date, status)
    };
    List<Shared<tower_list_t>> tower_list;
    FIELDS(tower_list)
};
struct Response : common::Data<result_t> {};
}  // namespace home

namespace select_tower {
struct Request : common::RequestTo<URL> {
    u64 tower_id = 0;
    FIELDS_AFTER(common::Request, tower_id)
};
struct Response : common::Response {};
}  // namespace select_tower

namespace mission_point_progress {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct mission_point_reward_list_t {
        u64 tower_id = 0, tower_mission_point_reward_id = 0, user_tower_mission_point_reward_id = 0;
        u64 mission_point_reward_status = 0;  // 1 not reached, 2 waiting, 3 received
        FIELDS(tower_id, tower_mission_point_reward_id, user_tower_mission_point_reward_id, mission_point_reward_status)
    };
    struct mission_point_list_t {
        u64 tower_id = 0, mission_point = 0;
        FIELDS(tower_id, mission_point)
    };
    List<Shared<mission_point_reward_list_t>> mission_point_reward_list;
    List<Shared<mission_point_list_t>> mission_point_list;
    FIELDS(mission_point_reward_list, mission_point_list)
};
struct Response : common::Data<result_t> {};
}  // namespace mission_point_progress

namespace get_mission_point_reward {
struct Request : common::RequestTo<URL> {
    struct reward_get_list_t {
        u64 user_tower_mission_point_reward_id = 0;
        FIELDS(user_tower_mission_point_reward_id)
    };
    List<Shared<reward_get_list_t>> reward_get_list;
    FIELDS_AFTER(common::Request, reward_get_list)
};
struct Response : common::Answer<common::collected_t> {};
}  // namespace get_mission_point_reward

}  // namespace webif::tower
