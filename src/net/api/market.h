// The kaiju market: lots, bids, payment, rankings, reservations and news.
#pragma once
#include <optional>
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"
#include "net/api/shared.h"

// Follows a bid from the list of lots to the payment. goods_list fetches the lots, bid offers a
// price for one, cancel withdraws the offer, and successful_bid pays for a lot that was won. Those
// last three return the lot as a goods_t, so a caller can replace its copy without loading the
// list again. Around this stand the ranking of a lot, the watch list, reservations, notices and
// announcements. Watching goes by market_goods_id, reserving by chara_param_id.
#define API_FAMILY "net/api/market.inc"
#include "net/api/Urls.inc"

namespace webif::market {

// One lot: several copies of a kaiju, which the highest bids win.
struct goods_t {
    // A bonus for a quick bid, with the levels of a bonus kaiju.
    struct prompt_decision_bonus_item_t {
        u64 type = 0, variable_id = 0;
        u32 level = 0, rarity = 0;
        u64 quantity = 0;
        u32 sp_attack_level = 0, unique_skill_level = 0;
        u32 common_skill_level_1 = 0, common_skill_level_2 = 0, common_skill_level_3 = 0, common_skill_level_4 = 0;
        FIELDS(type, variable_id, level, rarity, quantity, sp_attack_level, unique_skill_level, common_skill_level_1, common_skill_level_2,
               common_skill_level_3, common_skill_level_4)
    };
    u64 market_goods_id = 0;
    // The prices of a lot are s32 and so end at 2147483647, while the bid request sends its
    // bid_price as u64.
    s32 highest_price = 0;
    // With 3 copies and bids of 500, 400, 300 and 200, highest_price is 500 and lowest_price is
    // 300, the third best bid.
    s32 lowest_price = 0;  // the lowest bid that still wins a copy
    s32 visitors_num = 0;
    s32 in_range = 0;       // 1: the player's bid wins a copy
    s32 waiting_count = 0;  // above 0: the bid waits for others to cancel
    s32 bid_price = 0;      // the player's own, 0 for none
    // A lot at 2 is one for successful_bid, with payment_deadline as the time limit. in_range is a
    // different matter: it tells how the bid stands, not that the lot is won.
    s32 status = 0;         // 0 no bid, 1 bid placed, 2 won and to be paid, 3 paid
    s32 is_canceled = 0, is_sold_out = 0, is_watch = 0;
    s32 market_type = 0, type = 0;  // KaijuMarket::MarketType and GoodsType
    u64 variable_id = 0;
    s32 level = 0, rarity = 0;
    List<Shared<prompt_decision_bonus_item_t>> prompt_decision_bonus_item;
    s32 start_price = 0;
    // With a limit of 1000, a bid of 1000 wins without waiting for end_date, while one of 999 has
    // to hold its place among the others.
    s32 limit_price = 0;     // a bid this high wins at once
    s32 listing_number = 0;  // the number of copies
    u64 start_date = 0, end_date = 0, payment_deadline = 0;
    u64 get_kaiju_coin = 0;
    u32 is_roundup = 0;
    // Names every member above in the order of declaration. A new member needs an entry here too
    // if it is to be part of the record.
    FIELDS(market_goods_id, highest_price, lowest_price, visitors_num, in_range, waiting_count, bid_price, status, is_canceled, is_sold_out,
           is_watch, market_type, type, variable_id, level, rarity, prompt_decision_bonus_item, start_price, limit_price, listing_number,
           start_date, end_date, payment_deadline, get_kaiju_coin, is_roundup)
};

namespace goods_list {
struct Request : common::RequestTo<URL> {
    // Optional, so that asking for all lots is not confused with an id of 0. The reply is a list
    // in either case.
    std::optional<u64> market_goods_id;  // none asks for all lots
    u32 is_admission = 0, use_ticket = 0;
    FIELDS_AFTER(common::Request, market_goods_id, is_admission, use_ticket)
};
struct result_t {
    List<Shared<goods_t>> goods_list;
    // From here on the values belong to the reply as a whole and not to a single lot.
    u32 is_vip = 0;
    u64 month_pay_yen = 0, prompt_decision_market_buy_limit = 0;
    u32 is_bid_price_limit = 0;
    FIELDS(goods_list, is_vip, month_pay_yen, prompt_decision_market_buy_limit, is_bid_price_limit)
};
struct Response : common::Data<result_t> {};
}  // namespace goods_list

namespace bid {
struct Request : common::RequestTo<URL> {
    // The transaction_id has the same name and width as the one that common::get_transaction
    // returns. successful_bid sends one as well, cancel does not.
    u64 transaction_id = 0, market_goods_id = 0, bid_price = 0;
    FIELDS_AFTER(common::Request, transaction_id, market_goods_id, bid_price)
};
struct result_t {
    Shared<goods_t> goods;
    FIELDS(goods)
};
struct Response : common::Answer<result_t> {};
}  // namespace bid

// the payment of a lot that was won
namespace successful_bid {
struct Request : common::RequestTo<URL> {
    // No price is sent: the request names only the lot, so the caller has no say in the amount.
    u64 transaction_id = 0, market_goods_id = 0;
    FIELDS_AFTER(common::Request, transaction_id, market_goods_id)
};
struct result_t {
    Shared<goods_t> goods;
    Shared<common::property_t> property;
    u64 received_ticket_num = 0;
    u32 ticket_num = 0;
    // goods_t has a get_kaiju_coin too; the one here is a separate value beside the lot.
    u64 extend_ticket_num = 0, get_kaiju_coin = 0, total_buy_count = 0;
    u32 is_general_open = 0, is_vip_open = 0, is_new_chara = 0;
    FIELDS(goods, property, received_ticket_num, ticket_num, extend_ticket_num, get_kaiju_coin, total_buy_count, is_general_open,
           is_vip_open, is_new_chara)
};
struct Response : common::Answer<result_t> {};
}  // namespace successful_bid

namespace cancel {
struct Request : common::RequestTo<URL> {
    // The lot's id is enough to find the bid, as goods_t holds a single bid_price for the player.
    u64 market_goods_id = 0;
    FIELDS_AFTER(common::Request, market_goods_id)
};
struct result_t {
    Shared<goods_t> goods;
    FIELDS(goods)
};
struct Response : common::Answer<result_t> {};
}  // namespace cancel

namespace ranking_list {
struct Request : common::RequestTo<URL> {
    u64 market_goods_id = 0;
    FIELDS_AFTER(common::Request, market_goods_id)
};
struct result_t {
    struct ranking_list_t {
        u64 user_id = 0;
        Text user_name;
        s32 bid_price = 0, rank = 0;
        u64 bid_date = 0;
        FIELDS(user_id, user_name, bid_price, rank, bid_date)
    };
    List<Shared<ranking_list_t>> ranking_list;
    // self_rank gives the player's own place directly, without a search through the rows for the
    // player's user_id.
    s32 visitors_num = 0, self_rank = 0;
    FIELDS(ranking_list, visitors_num, self_rank)
};
struct Response : common::Data<result_t> {};
}  // namespace ranking_list

namespace add_watch_list {
struct Request : common::RequestTo<URL> {
    // Serves both to add a lot and to take it off again; is_register says which. Callers should
    // show the state from the reply, not the one they asked for.
    u64 is_register = 0, market_goods_id = 0;
    FIELDS_AFTER(common::Request, is_register, market_goods_id)
};
struct result_t {
    u32 is_register = 0;  // the state now in force
    u64 market_goods_id = 0;
    FIELDS(is_register, market_goods_id)
};
struct Response : common::Answer<result_t> {};
}  // namespace add_watch_list

namespace reservation_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct reservation_list_t {
        u64 chara_param_id = 0;
        u32 is_register = 0;
        FIELDS(chara_param_id, is_register)
    };
    List<Shared<reservation_list_t>> reservation_list;
    FIELDS(reservation_list)
};
struct Response : common::Data<result_t> {};
}  // namespace reservation_list

namespace reserve {
struct Request : common::RequestTo<URL> {
    // A reservation is for a kaiju and not for a lot. The flag is s64 here and in the reply but
    // u32 in reservation_list, so passing it between them converts it.
    s64 is_register = 0;
    u64 chara_param_id = 0;
    FIELDS_AFTER(common::Request, is_register, chara_param_id)
};
struct result_t {
    s64 chara_param_id = 0;
    s64 is_register = 0;  // the state now in force
    FIELDS(chara_param_id, is_register)
};
struct Response : common::Answer<result_t> {};
}  // namespace reserve

namespace notice_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct notice_list_t {
        // A shortened lot that cannot stand in for a goods_t: it has no prices or bid state, and
        // its market_type, type and rarity are unsigned. The price belongs to the notice around
        // it.
        struct goods_list_t {
            u64 market_goods_id = 0;
            u32 market_type = 0, type = 0;
            u64 variable_id = 0;
            u32 rarity = 0;
            u64 payment_deadline = 0, end_date = 0;
            u32 is_target_prompt_decision_bonus = 0;
            FIELDS(market_goods_id, market_type, type, variable_id, rarity, payment_deadline, end_date, is_target_prompt_decision_bonus)
        };
        List<Shared<goods_list_t>> goods_list;
        u32 type = 0;
        u64 date = 0;
        u32 price = 0;
        FIELDS(goods_list, type, date, price)
    };
    List<Shared<notice_list_t>> notice_list;
    FIELDS(notice_list)
};
struct Response : common::Data<result_t> {};
}  // namespace notice_list

namespace announcement {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct announcement_list_t {
        u64 market_announcement_id = 0, chara_param_id = 0;
        u32 display_order = 0;
        // Two separate spans: the display dates bound the showing of the announcement, the other
        // two what it announces, so news can appear ahead of its start.
        u64 display_start_date = 0, display_end_date = 0, start_date = 0, end_date = 0;
        FIELDS(market_announcement_id, chara_param_id, display_order, display_start_date, display_end_date, start_date, end_date)
    };
    List<Shared<announcement_list_t>> announcement_list;
    FIELDS(announcement_list)
};
struct Response : common::Data<result_t> {};
}  // namespace announcement

}  // namespace webif::market
