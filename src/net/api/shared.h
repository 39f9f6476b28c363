// Records that many answers carry. A date is a number whose digits read yyyyMMddHHmmss, 0 for none; a flag
// is set only when it is exactly 1.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace webif::common {

// One owned kaiju.
struct chara_t {
    struct parameter_board_list_t {
        u64 parameter_board_id = 0;
        FIELDS(parameter_board_id)
    };
    struct element_list_t {
        u64 board_element_id = 0;
        FIELDS(board_element_id)
    };
    struct free_element_list_t {
        u64 board_element_id = 0, free_element_id = 0;
        FIELDS(board_element_id, free_element_id)
    };
    struct skill_t {
        u64 user_skill_id = 0;
        u64 skill_type = 0;   // 1 common, 2 unique
        u64 variable_id = 0;  // the master skill, 0 for an empty slot
        u64 slot_no = 0;      // of a common skill, from 1
        s32 level = 0;
        FIELDS(user_skill_id, skill_type, variable_id, slot_no, level)
    };
    u64 user_chara_id = 0, chara_param_id = 0;
    Text name;  // the player's name for it
    u64 exp = 0;
    s32 rarity = 0, level = 0;
    u64 is_lock = 0, is_favorite = 0, is_support = 0;
    u64 level_limit_break_count = 0;
    List<Shared<parameter_board_list_t>> parameter_board_list;  // the opened boards
    List<Shared<element_list_t>> element_list;                  // the opened elements
    List<Shared<free_element_list_t>> free_element_list;
    u64 strengthen_factor = 0;
    s32 sp_attack_level = 0;
    List<Shared<skill_t>> skill_list;
    FIELDS(user_chara_id, chara_param_id, name, exp, rarity, level, is_lock, is_favorite, is_support, level_limit_break_count,
           parameter_board_list, element_list, free_element_list, strengthen_factor, sp_attack_level, skill_list)
};

// One player.
struct user_t {
    u64 user_id = 0;
    Text user_name, user_profile;
    u64 user_rank = 0, player_code = 0, last_login_date = 0, total_login_count = 0, continuous_login_count = 0, game_start_date = 0;
    FIELDS(user_id, user_name, user_profile, user_rank, player_code, last_login_date, total_login_count, continuous_login_count,
           game_start_date)
};

struct friend_t {
    Shared<user_t> user;
    Shared<chara_t> support_chara_info;
    FIELDS(user, support_chara_info)
};

// The player's currencies after an operation.
struct property_t {
    struct use_item_list_t {
        u64 item_id = 0, item_num = 0;
        FIELDS(item_id, item_num)
    };
    u64 gold = 0, free_currency = 0, pay_currency = 0;
    List<Shared<use_item_list_t>> use_item_list;
    FIELDS(gold, free_currency, pay_currency, use_item_list)
};

// What an operation gave the player.
struct reward_info_t {
    struct get_item_list_t {
        u64 item_id = 0, num = 0;
        FIELDS(item_id, num)
    };
    struct get_dna_list_t {
        u64 dna_params = 0, dna_num = 0;
        FIELDS(dna_params, dna_num)
    };
    struct get_chara_list_t {
        u64 chara_param_id = 0, rarity = 0, level = 0;
        u32 is_new_chara = 0;
        FIELDS(chara_param_id, rarity, level, is_new_chara)
    };
    struct get_blank_egg_list_t {
        u64 blank_egg_id = 0, blank_egg_num = 0;
        FIELDS(blank_egg_id, blank_egg_num)
    };
    u64 get_coin = 0, get_free_currency = 0, get_market_ticket = 0;
    List<Shared<get_item_list_t>> get_item_list;
    List<Shared<get_dna_list_t>> get_dna_list;
    List<Shared<get_chara_list_t>> get_chara_list;
    List<Shared<get_blank_egg_list_t>> get_blank_egg_list;
    FIELDS(get_coin, get_free_currency, get_market_ticket, get_item_list, get_dna_list, get_chara_list, get_blank_egg_list)
};

// What the player holds, and may hold.
struct user_param_t {
    u64 use_chara_storage = 0, max_chara_storage = 0, use_friend_storage = 0, max_friend_storage = 0;
    FIELDS(use_chara_storage, max_chara_storage, use_friend_storage, max_friend_storage)
};

// The answer to whoever collects rewards.
struct collected_t {
    Shared<reward_info_t> reward_list;
    Shared<user_param_t> user_params;
    Shared<property_t> property;
    u64 user_rank = 0;
    FIELDS(reward_list, user_params, property, user_rank)
};

// Stamina and limited plays, each with the date of its next recovery.
struct vitality_t {
    u64 stamina = 0, max_stamina = 0, stamina_recovery_date = 0;
    u64 arena_count = 0, max_arena_count = 0, arena_count_recovery_date = 0;
    u64 dna_quest_count = 0, max_dna_quest_count = 0, dna_quest_count_recovery_date = 0;
    u64 strengthen_factor_quest_count = 0, max_strengthen_factor_quest_count = 0, strengthen_factor_count_recovery_date = 0;
    FIELDS(stamina, max_stamina, stamina_recovery_date, arena_count, max_arena_count, arena_count_recovery_date, dna_quest_count,
           max_dna_quest_count, dna_quest_count_recovery_date, strengthen_factor_quest_count, max_strengthen_factor_quest_count,
           strengthen_factor_count_recovery_date)
};

// One thing counted during a battle.
struct mission_info_t {
    u64 category = 0;         // a MissionCategory
    u64 reference_value = 0;  // what is counted: a compatibility type, a turn count, or 0
    u64 value = 0;
    FIELDS(category, reference_value, value)
};

}  // namespace webif::common
