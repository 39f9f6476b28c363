// Owned kaiju: the collection, its flags and teams, growth, DNA and sale.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/OrderedMap.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Describes the requests and answers for owned kaiju as records, one namespace per operation. An
// owned kaiju is named by user_chara_id, while the answers carry whole chara_t records. The lists,
// which are chara_list, book_status_list, team_list and dna_list, use common::Data and are
// incomplete without a result. Operations that change something use common::Answer, whose result
// may be null, or the plain common::Response.
#define API_FAMILY "net/api/chara.inc"
#include "net/api/Urls.inc"

namespace webif::chara {

// Shared by evolution and dna_restore. Mind the s in dna_params: dna_list spells its field
// dna_param.
struct dna_info_t {
    u64 dna_params = 0;
    u32 use_dna_value = 0, rest_dna_value = 0;
    FIELDS(dna_params, use_dna_value, rest_dna_value)
};

namespace chara_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    // Hides common::chara_t within result_t, which is why the base is written with its namespace.
    // The list below holds this longer type.
    struct chara_t : common::chara_t {
        u64 is_belonging = 0;  // 1: a member of one of the teams
        FIELDS_AFTER(common::chara_t, is_belonging)
    };
    List<Shared<chara_t>> chara_list;
    FIELDS(chara_list)
};
struct Response : common::Data<result_t> {};
}  // namespace chara_list

namespace chara_lock {
struct Request : common::RequestTo<URL> {
    // The state asked for; the field of the same name in the answer tells which one holds
    // afterwards.
    u32 is_register = 0;
    u64 user_chara_id = 0;
    FIELDS_AFTER(common::Request, is_register, user_chara_id)
};
struct result_t {
    Shared<common::chara_t> user_chara_info;
    u32 is_register = 0;  // the state now in force
    FIELDS(user_chara_info, is_register)
};
struct Response : common::Answer<result_t> {};
}  // namespace chara_lock

namespace favorite {
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0;
    FIELDS_AFTER(common::Request, user_chara_id)
};
// No kaiju comes back, so the caller has to remember the id it sent.
struct Response : common::Response {};
}  // namespace favorite

namespace support {
// The same fields as in favorite, but a type of its own, since URL stands for a different path in
// each namespace.
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0;
    FIELDS_AFTER(common::Request, user_chara_id)
};
struct Response : common::Response {};
}  // namespace support

namespace edit_user_chara_name {
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0;
    Text name;
    FIELDS_AFTER(common::Request, user_chara_id, name)
};
struct result_t {
    // The whole kaiju comes back and not just its name.
    Shared<common::chara_t> chara_info;
    FIELDS(chara_info)
};
struct Response : common::Answer<result_t> {};
}  // namespace edit_user_chara_name

namespace book_status_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    // With the entries {12, 1} and {15, 2}, 12 is open, 15 is half open, and 13, which has no
    // entry, is closed.
    struct status_list_t {
        u64 chara_param_id = 0;
        u32 status = 0;  // 1 open, 2 half open; what is not listed is closed
        FIELDS(chara_param_id, status)
    };
    List<Shared<status_list_t>> status_list;
    FIELDS(status_list)
};
struct Response : common::Data<result_t> {};
}  // namespace book_status_list

namespace team_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct team_info_t {
        // The position is written out in team_order, so don't rely on the place in the list; for
        // an index from 0, subtract 1.
        struct team_chara_list_t {
            u32 team_order = 0;  // from 1
            Shared<common::chara_t> chara_info;
            FIELDS(team_order, chara_info)
        };
        u32 team_no = 0;
        Text team_name;
        // Stands outside team_chara_list, so a walk through the members doesn't reach it.
        Shared<common::chara_t> gelda_chara_info;
        u32 leader_chara_no = 0;
        List<Shared<team_chara_list_t>> team_chara_list;
        FIELDS(team_no, team_name, gelda_chara_info, leader_chara_no, team_chara_list)
    };
    // Team numbers and not indexes into team_info; team_edit sends the same three.
    u32 current_team_no = 0, arena_offense_team_no = 0, arena_defense_team_no = 0;
    List<Shared<team_info_t>> team_info;
    FIELDS(current_team_no, arena_offense_team_no, arena_defense_team_no, team_info)
};
struct Response : common::Data<result_t> {};
}  // namespace team_list

namespace team_edit {
struct Request : common::RequestTo<URL> {
    // Leaner than the type of the same name in team_list: members are bare ids, and there is no
    // team name.
    struct team_info_t {
        struct team_chara_list_t {
            // An entry can exist without an id: key 2 with an empty value names the second place
            // but puts no kaiju there.
            std::optional<u64> user_chara_id;
            FIELDS(user_chara_id)
        };
        u32 team_no = 0;
        // The key does the work of team_order: a member with team_order 3 in team_list belongs
        // under key 3.
        OrderedMap<s32, Shared<team_chara_list_t>> team_chara_list;  // by member number, from 1
        u32 leader_chara_no = 0;
        // Belongs to the team as a whole, unlike the user_chara_id of a member above.
        std::optional<u64> user_chara_id;  // the hero special attack
        FIELDS(team_no, team_chara_list, leader_chara_no, user_chara_id)
    };
    List<Shared<team_info_t>> team_info;
    u32 current_team_no = 0, arena_offense_team_no = 0, arena_defense_team_no = 0;
    FIELDS_AFTER(common::Request, team_info, current_team_no, arena_offense_team_no, arena_defense_team_no)
};
struct Response : common::Response {};
}  // namespace team_edit

namespace compose {
struct Request : common::RequestTo<URL> {
    // A kaiju is one entry each, without a count, whereas items are counted: three of item 8 make
    // the single entry {8, 3}.
    struct material_chara_t {
        u64 user_chara_id = 0;
        FIELDS(user_chara_id)
    };
    struct material_item_t {
        u64 item_id = 0;
        u32 use_num = 0;
        FIELDS(item_id, use_num)
    };
    // The kaiju that grows; the ones spent on it go into material_chara.
    u64 user_chara_id = 0;
    List<Shared<material_chara_t>> material_chara;
    List<Shared<material_item_t>> material_item;
    FIELDS_AFTER(common::Request, user_chara_id, material_chara, material_item)
};
struct result_t {
    u32 is_levelup = 0;
    u64 get_exp = 0;
    // Separate from the result_code in common::Response, which tells how the request itself went.
    u32 compose_result_code = 0;
    Shared<common::chara_t> chara_info;
    Shared<common::user_param_t> user_params;
    Shared<common::property_t> property;
    FIELDS(is_levelup, get_exp, compose_result_code, chara_info, user_params, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace compose

namespace skill_inherit {
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0, inherit_user_skill_id = 0;
    u32 slot_no = 0;
    FIELDS_AFTER(common::Request, user_chara_id, inherit_user_skill_id, slot_no)
};
struct result_t {
    // The resulting kaiju is target_chara_info here, but after_chara_info or chara_info in other
    // operations, so shared handling has to allow for three names.
    Shared<common::chara_t> target_chara_info;
    Shared<common::user_param_t> user_params;
    Shared<common::property_t> property;
    FIELDS(target_chara_info, user_params, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace skill_inherit

namespace skill_strengthen {
struct Request : common::RequestTo<URL> {
    // Goes by the skill and names no kaiju; that one comes back in after_chara_info. The level is
    // the one to reach and not the number of steps: from 3 to 5, send 5.
    u64 user_skill_id = 0, strengthen_target_level = 0;
    FIELDS_AFTER(common::Request, user_skill_id, strengthen_target_level)
};
struct result_t {
    Shared<common::chara_t> after_chara_info;
    Shared<common::property_t> property;
    FIELDS(after_chara_info, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace skill_strengthen

namespace sp_attack_strengthen {
struct Request : common::RequestTo<URL> {
    // Goes by the kaiju, where skill_strengthen goes by the skill; the answer adds the id of the
    // attack.
    u64 user_chara_id = 0, strengthen_target_level = 0;
    FIELDS_AFTER(common::Request, user_chara_id, strengthen_target_level)
};
struct result_t {
    u64 sp_attack_id = 0;
    Shared<common::chara_t> after_chara_info;
    Shared<common::property_t> property;
    FIELDS(sp_attack_id, after_chara_info, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace sp_attack_strengthen

namespace evolution {
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0;
    // The default 0 is neither of the two orders, so the caller has to set it.
    u64 use_order_type = 0;  // 2: universal DNA first, else 1
    FIELDS_AFTER(common::Request, user_chara_id, use_order_type)
};
struct result_t {
    using dna_info_t = chara::dna_info_t;
    Shared<common::chara_t> chara_info;
    Shared<dna_info_t> dna_info;
    Shared<common::property_t> property;
    u32 is_diorama_item = 0;
    FIELDS(chara_info, dna_info, property, is_diorama_item)
};
struct Response : common::Answer<result_t> {};
}  // namespace evolution

namespace level_limit_break {
struct Request : common::RequestTo<URL> {
    // No target level goes along, unlike in the strengthening requests; read the outcome from
    // after_chara_info.
    u64 user_chara_id = 0;
    FIELDS_AFTER(common::Request, user_chara_id)
};
struct result_t {
    Shared<common::chara_t> after_chara_info;
    Shared<common::property_t> property;
    FIELDS(after_chara_info, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace level_limit_break

namespace board_open {
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0, parameter_board_id = 0;
    // The default 0 is neither cost, so this too has to be set before sending.
    u64 cost_type = 0;  // 1: the normal cost, 2: the substitute
    FIELDS_AFTER(common::Request, user_chara_id, parameter_board_id, cost_type)
};
struct result_t {
    Shared<common::chara_t> chara_info;
    Shared<common::property_t> property;
    FIELDS(chara_info, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace board_open

namespace element_open {
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0, element_id = 0, free_element_id = 0, use_order_type = 0;
    // The answer doesn't name the kaiju used up, so the caller has to keep this id in order to
    // drop it from its own collection.
    u64 material_user_chara_id = 0;  // 0: no kaiju is used up
    FIELDS_AFTER(common::Request, user_chara_id, element_id, free_element_id, use_order_type, material_user_chara_id)
};
struct result_t {
    Shared<common::chara_t> chara_info;
    Shared<common::property_t> property;
    FIELDS(chara_info, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace element_open

namespace free_element_select {
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0, free_element_id = 0, parameter_type = 0;
    FIELDS_AFTER(common::Request, user_chara_id, free_element_id, parameter_type)
};
// Has no property record, unlike the answers of element_open and free_element_reset.
struct result_t {
    Shared<common::chara_t> chara_info;
    FIELDS(chara_info)
};
struct Response : common::Answer<result_t> {};
}  // namespace free_element_select

namespace free_element_reset {
// Needs element_id beside free_element_id, which free_element_select does without.
struct Request : common::RequestTo<URL> {
    u64 user_chara_id = 0, element_id = 0, free_element_id = 0;
    FIELDS_AFTER(common::Request, user_chara_id, element_id, free_element_id)
};
struct result_t {
    Shared<common::chara_t> chara_info;
    Shared<common::property_t> property;
    FIELDS(chara_info, property)
};
struct Response : common::Answer<result_t> {};
}  // namespace free_element_reset

namespace dna_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct dna_list_t {
        u64 dna_param = 0, dna_num = 0;
        FIELDS(dna_param, dna_num)
    };
    List<Shared<dna_list_t>> dna_list;
    FIELDS(dna_list)
};
struct Response : common::Data<result_t> {};
}  // namespace dna_list

namespace dna_extraction {
struct Request : common::RequestTo<URL> {
    // A record around a single id, so that several kaiju can go into one request.
    struct user_chara_info_t {
        u64 user_chara_id = 0;
        FIELDS(user_chara_id)
    };
    List<Shared<user_chara_info_t>> user_chara_info;
    FIELDS_AFTER(common::Request, user_chara_info)
};
struct result_t {
    struct extracted_dna_info_t {
        u64 dna_params = 0;
        u32 value = 0;
        FIELDS(dna_params, value)
    };
    List<Shared<extracted_dna_info_t>> extracted_dna_info;
    Shared<common::user_param_t> user_params;
    // Whole records of the kaiju that are gone, so a held collection can be brought up to date
    // from the answer alone.
    List<Shared<common::chara_t>> deleted_chara_info;
    FIELDS(extracted_dna_info, user_params, deleted_chara_info)
};
struct Response : common::Answer<result_t> {};
}  // namespace dna_extraction

namespace dna_restore {
struct Request : common::RequestTo<URL> {
    // One kind of DNA and an amount per request, where dna_extraction takes a list.
    u64 dna_params = 0, dna_value = 0;
    FIELDS_AFTER(common::Request, dna_params, dna_value)
};
struct result_t {
    using dna_info_t = chara::dna_info_t;
    Shared<common::chara_t> chara_info;
    Shared<dna_info_t> dna_info;
    Shared<common::user_param_t> user_params;
    Shared<common::property_t> property;
    u32 is_new_chara = 0;
    FIELDS(chara_info, dna_info, user_params, property, is_new_chara)
};
struct Response : common::Answer<result_t> {};
}  // namespace dna_restore

// the sale of owned kaiju
namespace buy {
struct Request : common::RequestTo<URL> {
    // These are kaiju given away and not acquired, whatever the name suggests.
    struct buy_chara_list_t {
        u64 user_chara_id = 0;
        FIELDS(user_chara_id)
    };
    List<Shared<buy_chara_list_t>> buy_chara_list;
    FIELDS_AFTER(common::Request, buy_chara_list)
};
struct result_t {
    // What this sale brought in, to be kept apart from the player's values in the two records
    // below.
    u64 get_gold = 0, get_egg_shell = 0;
    Shared<common::user_param_t> user_params;
    Shared<common::property_t> property;
    FIELDS(get_gold, get_egg_shell, user_params, property)
};
// Neither the result nor the common fields name the kaiju sold, so the list in the request is the
// only record of them.
struct Response : common::Answer<result_t> {};
}  // namespace buy

}  // namespace webif::chara
