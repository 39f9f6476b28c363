#include "core/RewardInfo.h"

#include "TestWorld.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"
#include "net/api/shared.h"
#include "units/CharaData.h"

using webif::common::reward_info_t;

namespace {

template <class T>
List<Shared<T>> Entries(std::initializer_list<T> entries) {
    auto list = List<Shared<T>>::Empty();
    for (auto& e : entries) list.push_back(Shared<T>::Make(e));
    return list;
}

TEST(RewardInfo, LeavesOutWhatTheMasterDataLacks) {
    GameDataMgr::I()->SetTable<DB::DBItem>({{.m_Id = 1}, {.m_Id = 3}});
    GameDataMgr::I()->SetTable<DB::DBCharaParam>({{.m_Id = 8}});
    GameDataMgr::I()->SetTable<DB::DBBlankEgg>({{.m_Id = 6}});
    auto drops = Shared<reward_info_t>::Make(), hatched = Shared<reward_info_t>::Make();
    drops->get_coin = 100;
    drops->get_item_list = Entries<reward_info_t::get_item_list_t>({{1, 10}, {2, 20}, {3, 30}});
    drops->get_chara_list = Entries<reward_info_t::get_chara_list_t>({{8, 3, 5, 1}, {0, 1, 1, 0}, {9, 1, 1, 0}});
    drops->get_blank_egg_list = Entries<reward_info_t::get_blank_egg_list_t>({{6, 9}});
    hatched->get_coin = 5;
    hatched->get_blank_egg_list = Entries<reward_info_t::get_blank_egg_list_t>({{6, 2}});

    RewardInfo info(drops, hatched);
    EXPECT_EQ(info.GetGold(), 100u);
    ASSERT_EQ(info.GetItemList().size(), 2u);
    EXPECT_EQ(info.GetItemList()[1].m_Item->m_Id, 3u);
    EXPECT_EQ(info.GetItemList()[1].m_GetNum, 30u);
    EXPECT_TRUE(Logged("<color=yellow>存在しないアイテムID:</color>2"));
    EXPECT_EQ(info.GetCharaDataList().size(), 1u);
    EXPECT_TRUE(Logged("<color=yellow>存在しないキャラID:</color>0"));
    EXPECT_TRUE(Logged("<color=yellow>存在しないキャラID:</color>9"));
    ASSERT_EQ(info.GetBlankEggList().size(), 1u);
    EXPECT_EQ(info.GetBlankEggList()[0].m_GetNum, 2u);
    EXPECT_TRUE(info.GetDnaList().IsNone());
}

TEST(RewardInfo, NoneIsNotEmpty) {
    auto drops = Shared<reward_info_t>::Make();
    drops->get_dna_list = List<Shared<reward_info_t::get_dna_list_t>>::Empty();
    EXPECT_FALSE(RewardInfo(drops).GetDnaList().IsNone());
    EXPECT_TRUE(RewardInfo(nullptr, drops).GetDnaList().IsNone());
}

}  // namespace
