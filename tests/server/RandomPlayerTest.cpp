// A player who asks for whatever the screens can ask for, in any order, while days pass, the clock goes back and the game ends at any
// moment. Whatever comes of it, what he has must add up.
#include <algorithm>
#include <random>
#include <set>

#include "KeptServerTest.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBTradeShop.h"
#include "net/LaboBoardCostType.h"
#include "net/QuestEndParam.h"
#include "net/api/AccountApi.h"
#include "net/api/ArenaApi.h"
#include "net/api/CharaApi.h"
#include "net/api/CommonApi.h"
#include "net/api/DioramaApi.h"
#include "net/api/MarketApi.h"
#include "net/api/MissionApi.h"
#include "net/api/PresentApi.h"
#include "net/api/QuestApi.h"
#include "net/api/ShopApi.h"
#include "net/api/common.h"
#include "net/api/mission.h"
#include "player/TeamSet.h"
#include "player/UserDiorama.h"

using Net = GameNetworkMgr;

namespace {

struct RandomPlayer : KeptServerTest, testing::WithParamInterface<unsigned> {
    void SetUp() override {
        KeptServerTest::SetUp();
        for (auto load : {&GameDataMgr::InitAsync_Arena, &GameDataMgr::InitAsync_Tower}) {
            auto loading = (data.*load)();
            while (loading.Step()) Frames(1);
        }
        StartAnew();
        ASSERT_TRUE(LogIn());
        Change([](KeptPlayer& player) {
            player.ResUserInfo->property->free_currency = 2000;
            player.ResUserInfo->property->gold = 3'000'000;
            for (u64 item : {1001, 1002, 1003, 2002, 2003, 3001, 3004, 4004, 5001, 5002, 6001, 6002, 6003, 7001, 8001, 8002})
                AddRecord(player.ResItemList->item_list) = {item, 3000};
            for (u64 kaiju : {106, 107, 113, 120}) AddRecord(player.ResDnaList->dna_list) = {kaiju, 500};
        });
        now = Kept();
    }
    u64 Up(u64 below) { return chance() % below; }
    template <class T>
    Shared<T> Any(const List<Shared<T>>& list) {  // a blank one when there is none
        return list.empty() ? Shared<T>::Make() : list[Up(list.size())];
    }
    template <class T>
    u64 AnyId(const Table<T>& table) {
        return table.At(static_cast<int>(Up(table.size())))->m_Id;
    }
    auto Kaiju() { return Any(now.ResCharaList->chara_list); }
    u64 Transaction() {
        EXPECT_TRUE(Ask([&] { net.Common()->RequestGetTransaction(); }));
        return net.Common()->ResGetTransaction()->result->transaction_id;
    }
    Shared<webif::market::goods_t> Lot(s32 status) {
        EXPECT_TRUE(Ask([&] { net.Market()->RequestGoodsList(std::optional<u64>(), false, false, true); }));
        auto lots = net.Market()->ResGoodsList()->result->goods_list;
        std::erase_if(lots, [=](auto& lot) { return lot->status != status; });
        return Any(lots);
    }
    std::string Teams();
    std::string Again(double minutes);
    void Check(const KeptPlayer& before, bool mayEarn, const std::string& refusal);

    std::mt19937 chance{GetParam()};
    KeptPlayer now;
};

std::string RandomPlayer::Teams() {
    User::TeamSet teams;
    for (auto& team : teams.m_TeamData) {
        std::set<u64> members;
        for (size_t i = 0; i < 4; ++i)
            if (auto kaiju = Kaiju(); members.insert(kaiju->user_chara_id).second)
                team.m_UsreCharaDataList[i] = Shared<User::UserCharaData>::Make(*kaiju);
    }
    return Refusal([&] { net.Chara()->RequestTeamEdit(teams); });
}

// The game ends, and begins at another time: at the same one it finds him as he was.
std::string RandomPlayer::Again(double minutes) {
    EXPECT_TRUE(Ask([&] { net.Account()->RequestUserInfo(); }));
    auto then = Kept();
    EXPECT_TRUE(StartAt(engine::Time::DeviceNow().AddMinutes(minutes)));
    auto found = Kept();
    then.ResUserInfo->user->last_login_date = found.ResUserInfo->user->last_login_date;
    then.memory.m_Auctions = found.memory.m_Auctions;  // others bid meanwhile, and he hears of it
    then.ResNoticeList = found.ResNoticeList;
    if (minutes == 0) EXPECT_TRUE(engine::PackRecord(found) == engine::PackRecord(then));
    return "";
}

void RandomPlayer::Check(const KeptPlayer& before, bool mayEarn, const std::string& refusal) {
    constexpr u64 Much = 1'000'000'000;  // more than he can have: a count that has gone below 0
    auto &purse = *now.ResUserInfo->property, &old = *before.ResUserInfo->property;
    auto& vitality = *now.ResUserInfo->vitality;
    std::vector<u64> counts = {purse.gold,       purse.free_currency,  purse.pay_currency,
                               vitality.stamina, vitality.arena_count, vitality.dna_quest_count};
    for (auto& item : now.ResItemList->item_list) counts.push_back(item->item_num);
    for (auto& dna : now.ResDnaList->dna_list) counts.push_back(dna->dna_num);
    for (auto& part : now.ResDioramaItemList->item_list) counts.push_back(part->item_num);

    std::set<u64> ids, skills, members;
    for (auto& kaiju : now.ResCharaList->chara_list) {
        EXPECT_TRUE(kaiju->user_chara_id != 0 && ids.insert(kaiju->user_chara_id).second) << "two kaiju " << kaiju->user_chara_id;
        std::set<u64> slots, elements;
        for (auto& skill : kaiju->skill_list)
            EXPECT_TRUE(skills.insert(skill->user_skill_id).second && slots.insert(skill->skill_type * 10 + skill->slot_no).second);
        for (auto& element : kaiju->element_list) EXPECT_TRUE(elements.insert(element->board_element_id).second) << "paid twice";
        counts.push_back(kaiju->strengthen_factor);
    }
    if (now.ResTeamList)
        for (auto& team : now.ResTeamList->team_info)
            for (auto& member : team->team_chara_list)
                if (member->chara_info) members.insert(member->chara_info->user_chara_id);
    EXPECT_TRUE(std::ranges::includes(ids, members)) << "one in a team has gone";
    for (auto& kaiju : now.ResCharaList->chara_list) EXPECT_EQ(kaiju->is_belonging, members.contains(kaiju->user_chara_id));
    EXPECT_LT(*std::ranges::max_element(counts), Much);

    if (!mayEarn) EXPECT_TRUE(purse.gold <= old.gold && purse.free_currency <= old.free_currency) << "money from nothing";
    if (refusal.empty()) return;
    EXPECT_EQ(purse.gold + purse.free_currency, old.gold + old.free_currency) << "paid for nothing";
    EXPECT_EQ(ids.size(), before.ResCharaList->chara_list.size());
}

TEST_P(RandomPlayer, WhatHeHasAddsUp) {
    auto presents = [this] {
        EXPECT_TRUE(Ask([&] { net.Present()->RequestPresentList(); }));
        return Refusal(
            [&] { net.Present()->RequestGetPresent(List<u64>{Any(net.Present()->ResPresentList()->result->present_list)->present_id}); });
    };
    auto missions = [this] {
        EXPECT_TRUE(Ask([&] { net.Mission()->RequestMissionProgress(MissionType::None); }));
        return Refusal([&] {
            net.Mission()->RequestMissionGetReward(
                List<u64>{Any(net.Mission()->ResMissionProgress()->result->mission_list)->user_mission_id});
        });
    };
    auto mix = [this] {
        OrderedMap<u64, u32> items;
        items.Set(1001 + Up(5), static_cast<u32>(Up(3)));
        return Refusal([&] { net.Chara()->RequestCompose(Kaiju()->user_chara_id, List<u64>{Kaiju()->user_chara_id}, items); });
    };
    auto quest = [this] {
        auto refusal =
            Refusal([&] { net.Quest()->RequestQuestStart(1 + Up(5), u64(0), u64(1001001011), 1u, false, std::optional<u64>()); });
        return refusal.empty() ? Refusal([&] { net.Quest()->RequestQuestCommit(net.Quest()->ResQuestStart()->result->battle_id); })
                               : refusal;
    };
    auto questEnd = [this] {
        List<u64> enemies;
        if (now.ResQuestStart)
            for (auto& enemy : now.ResQuestStart->enemy_list) enemies.push_back(enemy->enemy_id);
        return Refusal([&] { net.Quest()->RequestQuestEnd(now.memory.m_Battle.id, enemies, List<u64>{1}, Shared<QuestEndParam>::Make()); });
    };
    auto arena = [this] {
        if (auto refusal = Refusal([&] { net.Arena()->RequestArenaMatchPvp(); }); !refusal.empty()) return refusal;
        auto opponent = Any(net.Arena()->ResArenaMatchPvp()->result->matching_list);
        auto refusal = Refusal([&] { net.Arena()->RequestArenaStart(opponent->user->user_id, opponent->match_no); });
        if (refusal.empty()) EXPECT_TRUE(Ask([&] { net.Arena()->RequestArenaCommit(net.Arena()->ResArenaStart()->result->battle_id); }));
        return refusal;
    };
    auto diorama = [this] {
        auto scene = Shared<User::UserDioramaData>::Make();
        scene->m_ArrangementDataList.push_back(Shared<User::UserDioramaData::ArrangementData>::Make());
        scene->m_ArrangementDataList[0]->m_DioramaItemId = Any(now.ResDioramaItemList->item_list)->diorama_item_id;
        return Refusal([&] { net.Diorama()->RequestDioramaSave(1 + Up(6), scene); });
    };
    auto product = [this] {
        EXPECT_TRUE(Ask([&] { net.Shop()->RequestProductList(); }));
        return Refusal([&] {
            net.Shop()->RequestProductBuy(Any(net.Shop()->ResProductList()->result->item_product_list)->product_id, Transaction());
        });
    };
    auto bid = [this] {
        auto lot = Lot(0);
        return Refusal(
            [&] { net.Market()->RequestBid(lot->market_goods_id, Up(2) ? lot->limit_price : lot->lowest_price + 1, Transaction()); });
    };
    struct Deed {
        const char* name;
        std::function<std::string()> request;  // tells why it was refused
        bool mayEarn = false;
    };
    const std::vector<Deed> deeds = {
        {"receives a present", presents, true},
        {"receives a reward", missions, true},
        {"mixes", mix},
        {"edits his teams", [this] { return Teams(); }},
        {"locks", [this] { return Refusal([&] { net.Chara()->RequestCharaLock(Kaiju()->user_chara_id, Up(2) == 1); }); }},
        {"has a favourite", [this] { return Refusal([&] { net.Chara()->RequestFavorite(Kaiju()->user_chara_id); }); }},
        {"takes over a skill",
         [this] {
             return Refusal([&] {
                 net.Chara()->RequestSkillInherit(Kaiju()->user_chara_id, Any(Kaiju()->skill_list)->user_skill_id,
                                                  static_cast<u32>(1 + Up(6)));
             });
         }},
        {"raises a skill",
         [this] { return Refusal([&] { net.Chara()->RequestSkillStrengthen(Any(Kaiju()->skill_list)->user_skill_id, 1 + Up(4)); }); }},
        {"raises a special attack",
         [this] { return Refusal([&] { net.Chara()->RequestSpAttackStrengthen(Kaiju()->user_chara_id, 1 + Up(4)); }); }},
        {"lets one evolve", [this] { return Refusal([&] { net.Chara()->RequestEvolution(Kaiju()->user_chara_id, Up(2) == 1); }); }},
        {"releases an element",
         [this] {
             return Refusal([&] {
                 net.Chara()->RequestCharaElementOpen(Kaiju()->user_chara_id, AnyId(data.GetTable<DB::DBBoardElement>()), u64(0),
                                                      static_cast<u32>(Up(3)), u64(0));
             });
         }},
        {"extracts DNA", [this] { return Refusal([&] { net.Chara()->RequestDnaExtraction(List<u64>{Kaiju()->user_chara_id}); }); }},
        {"restores one",
         [this] { return Refusal([&] { net.Chara()->RequestDnaRestore(Any(now.ResDnaList->dna_list)->dna_param, u64(1)); }); }},
        {"sells one", [this] { return Refusal([&] { net.Chara()->RequestBuy(List<u64>{Kaiju()->user_chara_id}); }); }, true},
        {"starts a quest", quest},
        {"wins it", questEnd, true},
        {"attacks", arena},
        {"wins in the arena",
         [this] { return Refusal([&] { net.Arena()->RequestArenaEnd(now.own.arena.battle, Shared<QuestEndParam>::Make()); }); }},
        {"builds a diorama", diorama},
        {"buys a product", product},
        {"buys parts",
         [this] { return Refusal([&] { net.Shop()->RequestDioramaProductBuy(AnyId(data.GetDBDioramaProductList()), Transaction()); }); }},
        {"trades",
         [this] { return Refusal([&] { net.Shop()->RequestTradeBuy(Transaction(), AnyId(data.GetDBTradeShopGoodsList()), 1 + Up(3)); }); },
         true},
        {"bids", bid},
        {"pays for a lot", [this] { return Refusal([&] { net.Market()->RequestSuccessfulBid(Lot(2)->market_goods_id, Transaction()); }); }},
        {"cancels one", [this] { return Refusal([&] { net.Market()->RequestCancel(Lot(2)->market_goods_id); }); }},
        {"begins anew", [this] { return Again(0); }},
        {"comes later, or earlier", [this] { return Again(static_cast<double>(Up(4000)) - 1000); }},
    };
    for (int i = 0; i < 300 && !HasFailure(); ++i) {
        auto& deed = deeds[Up(deeds.size())];
        auto before = Kept();
        std::string refusal = deed.request();
        now = Kept();
        SCOPED_TRACE(Str("deed ", i, ": ", deed.name, " ", refusal));
        Check(before, deed.mayEarn, refusal);
    }
}
INSTANTIATE_TEST_SUITE_P(, RandomPlayer, testing::Values(1u, 2u));

}  // namespace
