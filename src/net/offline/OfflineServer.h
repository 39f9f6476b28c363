// Plays the game server for the access point Offline: one player, who owns nearly everything. His kaiju, his market
// and his shops keep what is done to them until the process ends; his purse is never charged.
//
// Most answers are made once, when they are first asked for, and then kept in their slots.
#pragma once
#include "net/Answers.h"

namespace DB {
struct DBRewardDetail;
}
namespace webif::common {
struct Request;
struct chara_t;
struct friend_t;
struct property_t;
struct reward_info_t;
struct user_param_t;
struct user_t;
struct vitality_t;
}  // namespace webif::common
namespace webif::account::user_info {
struct result_t;
}
namespace webif::market {
struct goods_t;
}

class OfflineServer {
public:
    explicit OfflineServer(const Answers& answers) : m_Answers(answers) {}

    // Fills the slot of the request's operation.
#define API(family, name, slot) void Answer(const webif::family::name::Request& request);
#define QUIET_API(family, name, slot)
#include "net/Apis.inc"
    void Answer(const webif::common::Request&) {}  // to all others nothing

private:
    // ---- The player (OfflineServer_Player.cpp)
    const webif::account::user_info::result_t& Player();
    Shared<webif::common::property_t> Purse();  // what he has: purchases and claims leave it as it is
    Shared<webif::common::user_param_t> Storage();
    Shared<webif::common::vitality_t> Vitality();
    static Shared<webif::common::property_t> DebugCreateProperty();  // more than anything costs
    static Shared<webif::common::user_param_t> DebugCreateUserParam();
    static Shared<webif::common::reward_info_t> DebugCreateRewardInfo(const DB::DBRewardDetail& detail);

    // ---- His kaiju, and other players (OfflineServer_Chara.cpp, OfflineServer_Friend.cpp)
    static Shared<webif::common::chara_t> DebugCreateChara(u64 id);
    void DebugCreateResCharaList();
    Shared<webif::common::chara_t> DebugFindChara(u64 userId) const;  // in the collection, or none
    Shared<webif::common::chara_t> DebugGetChara(u64 userId) const;
    static Shared<webif::common::user_t> DebugUserInfo();
    static Shared<webif::common::friend_t> DebugCreateFriend();
    template <class T>
    static void DebugFriends(List<Shared<T>>& list);

    // ---- The market (OfflineServer_Market.cpp)
    void DebugCreateDebugGoodsList();
    Shared<webif::market::goods_t> DebugGetGoods(u64 goodsId) const;

    Answers m_Answers;
    Shared<webif::market::goods_list::Response> m_DebugResGoodsList;  // its lots are in all answers that name them
};
