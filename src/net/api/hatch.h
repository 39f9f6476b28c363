// The egg hatchery: skill seeds, blank eggs and what hatches from them.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Puts skill seeds to work on blank eggs and hatches characters from them. skill_seed_list and
// blank_egg_list read what the player holds, set_blank_egg pairs seeds with eggs, and generate
// hatches the seeds it is given and returns a chara_param_id for each result. Two ids must not be
// mixed up: skill_seed_id is a kind of seed, user_skill_seed_id is one particular seed of the
// player's. blank_egg_drop_list stands apart and links quests with eggs.
#define API_FAMILY "net/api/hatch.inc"
#include "net/api/Urls.inc"

namespace webif::hatch {

// Stands outside the operations because blank_egg_list and blank_egg_drop_list both use it, each
// through an alias of the same name.
struct blank_egg_list_t {
    u64 blank_egg_id = 0;
    FIELDS(blank_egg_id)
};

namespace skill_seed_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    // Seeds counted by kind, without ids of their own. The list below it has a row for each single
    // seed, with its progress.
    struct skill_seed_count_list_t {
        u64 skill_seed_id = 0, skill_seed_num = 0;
        FIELDS(skill_seed_id, skill_seed_num)
    };
    struct skill_seed_list_t {
        u64 user_skill_seed_id = 0, skill_seed_id = 0;
        std::optional<u64> blank_egg_id;  // none: the seed is not at work
        u64 progress_value = 0, use_count = 0;
        FIELDS(user_skill_seed_id, skill_seed_id, blank_egg_id, progress_value, use_count)
    };
    List<Shared<skill_seed_count_list_t>> skill_seed_count_list;
    List<Shared<skill_seed_list_t>> skill_seed_list;
    FIELDS(skill_seed_count_list, skill_seed_list)
};
struct Response : common::Data<result_t> {};
}  // namespace skill_seed_list

namespace blank_egg_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    using blank_egg_list_t = hatch::blank_egg_list_t;
    List<Shared<blank_egg_list_t>> blank_egg_list;
    FIELDS(blank_egg_list)
};
struct Response : common::Data<result_t> {};
}  // namespace blank_egg_list

namespace set_blank_egg {
struct Request : common::RequestTo<URL> {
    // A seed from the stock is named by its kind alone: none, 7, 3 puts a seed of kind 7 to egg 3.
    // A seed with an id of its own sends that id as well.
    struct set_blank_egg_list_t {
        std::optional<u64> user_skill_seed_id;  // none for a seed from the stock
        u64 skill_seed_id = 0, blank_egg_id = 0;
        FIELDS(user_skill_seed_id, skill_seed_id, blank_egg_id)
    };
    List<Shared<set_blank_egg_list_t>> set_blank_egg_list;
    FIELDS_AFTER(common::Request, set_blank_egg_list)
};
struct Response : common::Response {};
}  // namespace set_blank_egg

namespace generate {
struct Request : common::RequestTo<URL> {
    struct generate_list_t {
        u64 user_skill_seed_id = 0;
        FIELDS(user_skill_seed_id)
    };
    List<Shared<generate_list_t>> generate_list;
    FIELDS_AFTER(common::Request, generate_list)
};
struct result_t {
    // Repeats the seed and the egg beside the character, so a result can be matched by id and not
    // by its place in the request.
    struct generated_info_list_t {
        u64 user_skill_seed_id = 0, skill_seed_id = 0, blank_egg_id = 0, chara_param_id = 0;
        FIELDS(user_skill_seed_id, skill_seed_id, blank_egg_id, chara_param_id)
    };
    List<Shared<generated_info_list_t>> generated_info_list;
    Shared<common::user_param_t> user_params;
    FIELDS(generated_info_list, user_params)
};
struct Response : common::Answer<result_t> {};
}  // namespace generate

namespace blank_egg_drop_list {
struct Request : common::RequestTo<URL> {
    u64 kind = 0;  // a QuestKind
    FIELDS_AFTER(common::Request, kind)
};
struct result_t {
    // Eggs by difficulty within the requested kind; the next type gives them by single quest
    // instead.
    struct kind_blank_egg_list_t {
        using blank_egg_list_t = hatch::blank_egg_list_t;
        u64 difficulty = 0;
        List<Shared<blank_egg_list_t>> blank_egg_list;
        FIELDS(difficulty, blank_egg_list)
    };
    struct quest_blank_egg_list_t {
        using blank_egg_list_t = hatch::blank_egg_list_t;
        u64 quest_id = 0;
        List<Shared<blank_egg_list_t>> blank_egg_list;
        FIELDS(quest_id, blank_egg_list)
    };
    List<Shared<kind_blank_egg_list_t>> kind_blank_egg_list;
    List<Shared<quest_blank_egg_list_t>> quest_blank_egg_list;
    FIELDS(kind_blank_egg_list, quest_blank_egg_list)
};
struct Response : common::Data<result_t> {};
}  // namespace blank_egg_drop_list

}  // namespace webif::hatch
