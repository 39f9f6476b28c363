// The arena: rankings, opponents and the road of one battle from start to end.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Describes the requests and answers of the arena as records, one namespace per operation. A
// battle starts from match_pvp, which yields opponents with their match numbers; check_matching
// and start both send such a pair back. start then yields the battle id that commit, end and
// giveup carry. Answers needed to go on use common::Data and are incomplete without a result,
// while end and giveup use common::Answer and may come without one.
#define API_FAMILY "net/api/arena.inc"
#include "net/api/Urls.inc"

namespace webif::arena {

// Used for ranking entries and for opponents, so a change here reaches both ranking and match_pvp.
struct team_info_t {
    struct team_chara_list_t {
        u32 team_order = 0;  // from 1
        Shared<common::chara_t> chara_info;
        FIELDS(team_order, chara_info)
    };
    u32 leader_chara_no = 0;
    List<Shared<team_chara_list_t>> team_chara_list;
    FIELDS(leader_chara_no, team_chara_list)
};

// What a finished battle earned, won or given up.
struct battle_result_t {
    struct arena_point_patterns_t {
        u64 arena_point_pattern_id = 0, arena_point = 0;
        FIELDS(arena_point_pattern_id, arena_point)
    };
    struct arena_sp_charas_t {
        u64 arena_sp_chara_id = 0;
        FIELDS(arena_sp_chara_id)
    };
    List<Shared<arena_point_patterns_t>> arena_point_patterns;
    List<Shared<arena_sp_charas_t>> arena_sp_charas;
    // The totals come with the answer; nothing here adds them up from the lists above.
    u64 arena_sp_total_rate = 0, total_arena_point = 0, arena_coin_count = 0;
    FIELDS(arena_point_patterns, arena_sp_charas, arena_sp_total_rate, total_arena_point, arena_coin_count)
};

namespace home {
struct Request : common::RequestTo<URL> {};
struct result_t {
    // One span of places with a single reward. The type of the same name in reward_info holds a
    // list of ids instead.
    struct best_ranking_reward_t {
        u64 ranking_top = 0, ranking_bottom = 0;
        Shared<common::reward_info_t> reward;
        FIELDS(ranking_top, ranking_bottom, reward)
    };
    // One reward per entry, with a list of entries in the result; reward_info turns this round and
    // has one record with a list inside.
    struct defense_reward_t {
        Shared<common::reward_info_t> reward;
        FIELDS(reward)
    };
    u64 self_ranking = 0, best_ranking = 0, daily_best_ranking = 0, self_point = 0, remaining_challenge = 0;
    u64 cool_time = 0;  // the date at which the next attack is open, 0 for now
    List<Shared<best_ranking_reward_t>> best_ranking_reward;
    List<Shared<defense_reward_t>> defense_reward;
    u64 passive_arena_point = 0, arena_id = 0;
    u64 arena_type = 0;  // 2: the new format
    u64 start_date = 0, end_date = 0;
    FIELDS(self_ranking, best_ranking, daily_best_ranking, self_point, remaining_challenge, cool_time, best_ranking_reward, defense_reward,
           passive_arena_point, arena_id, arena_type, start_date, end_date)
};
// Data asks for a result but doesn't look into it, so pointers within it can still be null.
struct Response : common::Data<result_t> {};
}  // namespace home

namespace ranking {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct ranking_t {
        using team_info_t = arena::team_info_t;
        Shared<common::user_t> user;
        u64 ranking = 0, point = 0;
        Shared<common::chara_t> favorite_chara_info;
        Shared<team_info_t> team_info;
        FIELDS(user, ranking, point, favorite_chara_info, team_info)
    };
    u64 self_ranking = 0, best_ranking = 0, daily_best_ranking = 0;
    // Two separate lists of one entry type; nothing in the record rules out a player standing in
    // both.
    List<Shared<ranking_t>> top_ranking, around_ranking;
    FIELDS(self_ranking, best_ranking, daily_best_ranking, top_ranking, around_ranking)
};
struct Response : common::Data<result_t> {};
}  // namespace ranking

namespace reward_info {
struct Request : common::RequestTo<URL> {};
struct result_t {
    // Only an id, where home carries a whole reward_info_t.
    struct reward_list_t {
        u64 reward_detail_id = 0;
        FIELDS(reward_detail_id)
    };
    struct best_ranking_reward_t {
        u64 ranking_top = 0, ranking_bottom = 0;
        List<Shared<reward_list_t>> reward_list;
        FIELDS(ranking_top, ranking_bottom, reward_list)
    };
    using daily_ranking_reward_t = best_ranking_reward_t;
    struct defense_reward_t {
        List<Shared<reward_list_t>> reward_list;
        FIELDS(reward_list)
    };
    List<Shared<best_ranking_reward_t>> best_ranking_reward;
    // The same type as the list above through the alias, so a field added for one appears in both.
    List<Shared<daily_ranking_reward_t>> daily_ranking_reward;
    Shared<defense_reward_t> defense_reward;
    FIELDS(best_ranking_reward, daily_ranking_reward, defense_reward)
};
struct Response : common::Data<result_t> {};
}  // namespace reward_info

namespace match_pvp {
struct Request : common::RequestTo<URL> {};
struct result_t {
    // Holds what a ranking entry has, plus match_no and battle_status.
    struct matching_list_t {
        using team_info_t = arena::team_info_t;
        u64 match_no = 0;  // sent back with the opponent's user id
        Shared<common::user_t> user;
        // A snapshot from when the list was made; check_matching brings these three again for one
        // opponent.
        u64 ranking = 0, point = 0, battle_status = 0;
        Shared<common::chara_t> favorite_chara_info;
        Shared<team_info_t> team_info;
        FIELDS(match_no, user, ranking, point, battle_status, favorite_chara_info, team_info)
    };
    List<Shared<matching_list_t>> matching_list;
    FIELDS(matching_list)
};
struct Response : common::Data<result_t> {};
}  // namespace match_pvp

namespace check_matching {
// Both values must come from the same matching_list_t entry: match_no 3 with user 77 goes out as
// match_no = 3 and matching_user_id = 77.
struct Request : common::RequestTo<URL> {
    u64 matching_user_id = 0, match_no = 0;
    FIELDS_AFTER(common::Request, matching_user_id, match_no)
};
struct result_t {
    Shared<common::user_t> user;
    u64 ranking = 0, point = 0;
    u64 battle_status = 0;  // 1: in a battle now, cannot be attacked
    FIELDS(user, ranking, point, battle_status)
};
struct Response : common::Data<result_t> {};
}  // namespace check_matching

namespace start {
// The same pair as in check_matching but a separate type, so a change to one doesn't reach the
// other.
struct Request : common::RequestTo<URL> {
    u64 matching_user_id = 0, match_no = 0;
    FIELDS_AFTER(common::Request, matching_user_id, match_no)
};
struct result_t {
    struct matching_info_t {
        Shared<common::user_t> user;
        u64 ranking = 0, point = 0;
        FIELDS(user, ranking, point)
    };
    Shared<matching_info_t> matching_info;
    // Has to be kept until the battle is over: commit, end and giveup have no other way to name
    // it.
    u64 battle_id = 0;
    FIELDS(matching_info, battle_id)
};
struct Response : common::Data<result_t> {};
}  // namespace start

namespace commit {
struct Request : common::RequestTo<URL> {
    u64 battle_id = 0;
    FIELDS_AFTER(common::Request, battle_id)
};
// Brings no new id, so the one from start stays in use.
struct Response : common::Response {};
}  // namespace commit

namespace end {
struct Request : common::RequestTo<URL> {
    using mission_info_t = common::mission_info_t;
    u64 battle_id = 0;
    List<Shared<mission_info_t>> mission_info;  // none when nothing was counted
    // Plain numbers that start at 0, so here a value not set can't be told from a real 0.
    u64 clear_time = 0, total_damage_score = 0, sp_use_count = 0, is_auto_clear = 0;
    FIELDS_AFTER(common::Request, battle_id, mission_info, clear_time, total_damage_score, sp_use_count, is_auto_clear)
};
// Builds on the record that giveup answers with, so code written for battle_result_t can take
// either.
struct result_t : battle_result_t {
    u32 is_rank_up = 0, is_arena_battle_timeout = 0;
    FIELDS_AFTER(battle_result_t, is_rank_up, is_arena_battle_timeout)
};
// The result may be null after a success, so the two flags can't be read without a test.
struct Response : common::Answer<result_t> {};
}  // namespace end

namespace giveup {
struct Request : common::RequestTo<URL> {
    u64 battle_id = 0;
    // Optional, unlike in end: an empty value is distinct from a count of 0.
    std::optional<u64> sp_use_count, is_auto_clear;
    FIELDS_AFTER(common::Request, battle_id, sp_use_count, is_auto_clear)
};
// The shared record as it stands, without the rank and timeout flags that end adds.
struct Response : common::Answer<battle_result_t> {};
}  // namespace giveup

}  // namespace webif::arena
