// Quests: progress, support players and the road of one battle from start to end.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Carries a battle through its stages, with two reads to prepare it. progress tells what is
// cleared and support_list who can help. start then names the team and the quest and returns a
// battle_id, which commit, update_remain_hp and end all send, so none of them can come before
// start has answered. end reports what happened in the battle and brings back experience, rewards,
// vitality and the progress of skill seeds.
#define API_FAMILY "net/api/quest.inc"
#include "net/api/Urls.inc"

namespace webif::quest {

// Shared by update_remain_hp and end, since both replies report seed progress. A missing
// blank_egg_id means the same as in the hatchery's list: the seed is not at work.
struct skill_seed_progress_list_t {
    u64 user_skill_seed_id = 0, skill_seed_id = 0;
    std::optional<u64> blank_egg_id;
    u64 progress_value = 0;
    FIELDS(user_skill_seed_id, skill_seed_id, blank_egg_id, progress_value)
};

namespace progress {
struct Request : common::RequestTo<URL> {
    u64 kind = 0;  // a QuestKind
    FIELDS_AFTER(common::Request, kind)
};
struct result_t {
    struct quest_list_t {
        struct challenge_list_t {
            u64 quest_challenge_id = 0;
            FIELDS(quest_challenge_id)
        };
        u64 kind = 0, quest_id = 0;
        // May be empty for a cleared quest. A quest that is absent from quest_list is not cleared;
        // one that is present without challenges is cleared with none achieved.
        List<Shared<challenge_list_t>> quest_challenge_list;  // those already achieved
        FIELDS(kind, quest_id, quest_challenge_list)
    };
    struct dna_chara_list_t {
        u64 chara_param_id = 0;
        FIELDS(chara_param_id)
    };
    // Keyed by quest, while update_remain_hp reports the HP by battle_id.
    struct enemy_remain_hp_list_t {
        u64 quest_id = 0, enemy_remain_hp = 0;
        FIELDS(quest_id, enemy_remain_hp)
    };
    List<Shared<quest_list_t>> quest_list;  // the quests already cleared
    List<Shared<dna_chara_list_t>> dna_chara_list;
    List<Shared<enemy_remain_hp_list_t>> enemy_remain_hp_list;  // enemies whose HP carries over to the next battle
    FIELDS(quest_list, dna_chara_list, enemy_remain_hp_list)
};
struct Response : common::Data<result_t> {};
}  // namespace progress

namespace support_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct support_list_t : common::friend_t {
        // Needed because support players are not all friends of the player.
        u32 is_friend = 0;
        FIELDS_AFTER(common::friend_t, is_friend)
    };
    List<Shared<support_list_t>> support_list;
    FIELDS(support_list)
};
struct Response : common::Data<result_t> {};
}  // namespace support_list

namespace start {
struct Request : common::RequestTo<URL> {
    u64 use_team_no = 0;
    // None when the player goes without a support player; tower_id below is likewise none outside
    // a tower.
    std::optional<u64> support_user_id;
    u64 quest_id = 0;
    // The default of 0 is out of range, so a caller must set this even for a battle without a
    // boost.
    u32 boost_rate = 0;  // at least 1
    u64 is_rechallenge = 0;
    std::optional<u64> tower_id;
    FIELDS_AFTER(common::Request, use_team_no, support_user_id, quest_id, boost_rate, is_rechallenge, tower_id)
};
struct result_t {
    struct enemy_list_t {
        struct reward_list_t {
            u64 reward_detail_id = 0;
            FIELDS(reward_detail_id)
        };
        // Marks one appearance and not a kind of enemy: a kind that is placed twice in the pop
        // list has two ids, each with rewards of its own.
        u64 enemy_id = 0;  // the pop id in the quest's pop list
        List<Shared<reward_list_t>> reward_list;
        FIELDS(enemy_id, reward_list)
    };
    u64 quest_id = 0;
    // An enemy that is not found here simply drops nothing, so a failed look-up is no error.
    List<Shared<enemy_list_t>> enemy_list;  // those that drop something
    u64 battle_id = 0;
    FIELDS(quest_id, enemy_list, battle_id)
};
struct Response : common::Data<result_t> {};
}  // namespace start

namespace commit {
struct Request : common::RequestTo<URL> {
    u64 battle_id = 0;
    FIELDS_AFTER(common::Request, battle_id)
};
struct Response : common::Response {};
}  // namespace commit

namespace update_remain_hp {
struct Request : common::RequestTo<URL> {
    // The HP that is left, not the damage done: an enemy of 10000 HP that lost 7000 is sent as
    // 3000. There is no enemy id beside it, so a request can speak of one enemy only.
    u64 battle_id = 0, enemy_remain_hp = 0;
    FIELDS_AFTER(common::Request, battle_id, enemy_remain_hp)
};
struct result_t {
    using skill_seed_progress_list_t = quest::skill_seed_progress_list_t;
    List<Shared<skill_seed_progress_list_t>> skill_seed_progress_list;
    FIELDS(skill_seed_progress_list)
};
struct Response : common::Answer<result_t> {};
}  // namespace update_remain_hp

namespace end {
struct Request : common::RequestTo<URL> {
    // Holds the id alone, unlike the type of the same name in start; the rewards listed there are
    // not sent back.
    struct enemy_list_t {
        u64 enemy_id = 0;
        FIELDS(enemy_id)
    };
    struct challenge_list_t {
        u64 quest_challenge_id = 0;
        FIELDS(quest_challenge_id)
    };
    using mission_info_t = common::mission_info_t;
    u64 battle_id = 0;
    List<Shared<enemy_list_t>> enemy_list;
    List<Shared<challenge_list_t>> challenge_list;
    List<Shared<mission_info_t>> mission_info;  // none when nothing was counted
    u64 clear_time = 0, total_damage_score = 0, event_damage_score = 0;
    FIELDS_AFTER(common::Request, battle_id, enemy_list, challenge_list, mission_info, clear_time, total_damage_score, event_damage_score)
};
struct result_t {
    struct chara_list_t {
        // is_levelup is a flag although it is as wide as the amounts beside it, and so is
        // is_rankup below.
        u64 user_chara_id = 0, is_levelup = 0, get_chara_exp = 0, get_reinforcement_factor = 0;
        FIELDS(user_chara_id, is_levelup, get_chara_exp, get_reinforcement_factor)
    };
    using skill_seed_progress_list_t = quest::skill_seed_progress_list_t;
    u64 get_user_exp = 0, is_rankup = 0, user_rank = 0, user_exp = 0, chara_exp_bonus = 0, gold_bonus = 0;
    List<Shared<chara_list_t>> chara_list;
    Shared<common::vitality_t> vitality;
    Shared<common::property_t> property;
    // Rewards stay apart by their source, so each can be shown under its own heading. The tower
    // area's reward further down is a fourth of the same type, with a flag of its own.
    Shared<common::reward_info_t> quest_challenge_reward, quest_drop_reward, quest_hatch_reward;
    u32 is_new_encounter_chara = 0, boost_rate = 0;
    Shared<common::reward_info_t> first_clear_tower_area_reward;
    u32 is_first_clear_tower_area = 0;
    List<Shared<skill_seed_progress_list_t>> skill_seed_progress_list;
    FIELDS(get_user_exp, is_rankup, user_rank, user_exp, chara_exp_bonus, gold_bonus, chara_list, vitality, property,
           quest_challenge_reward, quest_drop_reward, quest_hatch_reward, is_new_encounter_chara, boost_rate, first_clear_tower_area_reward,
           is_first_clear_tower_area, skill_seed_progress_list)
};
struct Response : common::Answer<result_t> {};
}  // namespace end

}  // namespace webif::quest
