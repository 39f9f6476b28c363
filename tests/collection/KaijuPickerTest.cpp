#include "collection/KaijuPicker.h"
#include "net/api/CharaApi.h"

#include "collection/CollectionScreens.h"
#include "outgame/StateScreen.h"

using namespace OutGame;
using enum OutGameDef::SCREEN_KIND;

ENUM(FeastState, IDLE, ASK)

// A screen that asks for kaiju, in place of the friends.
class FeastMain : public StateScreen<FeastState> {
    COMPONENT(FeastMain, StateScreen<FeastState>)
    FeastMain() { m_ScreenName = "宴"; }
    void Ask(KaijuPicker::Choice choice) {
        m_Answers = 0;
        Run(FeastState::ASK, Choose(choice), FeastState::IDLE);
        Frames(2);
    }
    KaijuPicker m_Picker{this, true};
    std::optional<Chosen> m_Guests;
    int m_Answers = 0;

private:
    void OnLoaded() override { m_State.Set(FeastState::IDLE); }
    engine::Routine Choose(KaijuPicker::Choice choice) {
        m_Guests = co_await m_Picker.Choose(choice);
        ++m_Answers;
    }
};
DESCRIBE(FeastMain) {}

struct KaijuPickerTest : CollectionScreens {
    KaijuPickerTest() { Edit("builtin/4_outgame.index", "# Home\n", "template UI/Friend/pfb_ctl_Friend_ListMain: FeastMain\n"); }
    void SetUp() override {
        CollectionScreens::SetUp();
        Open(FRIEND);
        net.Chara()->RequestCharaList();
        User::UserParam::I()->SetUserCharaData(net.Chara()->ResCharaList());
        feast = engine::SceneObject::FindAny<FeastMain>();
    }
    static RowState Free(const User::UserCharaData& kaiju) { return RowState::Unless(ProtectedBy(kaiju)); }
    engine::Ref<FeastMain> feast;
};

TEST_F(KaijuPickerTest, TheFirstTapDecidesOnOne) {
    Kaiju("ホムラギバ").IsLock = true;
    feast->Ask({.m_Title = "誰を招く？", .m_Row = Free});
    EXPECT_TRUE(Driver::Sees("誰を招く？"));
    EXPECT_FALSE(Driver::Find("選択完了"));
    EXPECT_TRUE(Driver::Tap("アビロス", "アビロス"));
    ASSERT_EQ(feast->m_Answers, 1);
    EXPECT_EQ(feast->m_Guests, (Chosen{{IdOf("アビロス")}, {}}));
    EXPECT_FALSE(Driver::Sees("アビロス"));  // the list is gone

    feast->Ask({.m_Row = Free, .m_Ticked = {{IdOf("アビロス")}}});
    EXPECT_TRUE(Driver::Hold("アビロス"));  // who is chosen already isn't locked now
    EXPECT_TRUE(Driver::WaitFor("必殺技の詳細"));
    EXPECT_FALSE(Driver::Tap("ロック"));
    EXPECT_TRUE(Tap("閉じる"));
    Frames(1);
    Driver::Back();
    EXPECT_EQ(feast->m_Answers, 1);
    EXPECT_EQ(feast->m_Guests, std::nullopt);
    EXPECT_TRUE(Stands({FRIEND}));
}

TEST_F(KaijuPickerTest, TicksStayOnTheirKaijuAndEndAtTheMaximum) {
    u64 first = IdOf("イワガラド"), second = IdOf("アビロス");
    feast->Ask({.m_Row = Free, .m_Max = 2, .m_Ticked = {{first}}});
    EXPECT_TRUE(Driver::Tap("アビロス"));
    EXPECT_TRUE(Driver::Tap("モグラドーン"));
    EXPECT_NE(Cell("モグラドーン").find("選択不可"), std::string::npos);
    EXPECT_TRUE(Driver::Tap("昇順・降順"));
    EXPECT_TRUE(Driver::Tap("昇順・降順"));
    EXPECT_TRUE(Driver::Tap("イワガラド"));
    EXPECT_EQ(Cell("モグラドーン").find("選択不可"), std::string::npos);
    EXPECT_TRUE(Driver::Tap("イワガラド"));
    EXPECT_TRUE(Driver::Tap("選択完了"));
    ASSERT_EQ(feast->m_Answers, 1);
    EXPECT_EQ(feast->m_Guests, (Chosen{{second, first}, {}}));
}

TEST_F(KaijuPickerTest, NobodyStaysChosenWhomTheRuleRefusesByNow) {
    feast->Ask({.m_Row = Free, .m_Max = 3});
    EXPECT_TRUE(Driver::Tap("イワガラド"));
    EXPECT_TRUE(Driver::Tap("アビロス"));
    Kaiju("イワガラド").IsFavorite = true;
    EXPECT_TRUE(Driver::Hold("モグラドーン"));
    EXPECT_TRUE(Tap("ロック"));
    EXPECT_TRUE(Tap("閉じる"));
    EXPECT_TRUE(Driver::WaitUntil([] { return Driver::Find("アビロス") && !Driver::Find("イワガラド"); }, 5));  // it comes last now
    EXPECT_TRUE(Driver::Scroll("", 20));
    EXPECT_TRUE(Driver::Tap("モグラドーン"));
    EXPECT_TRUE(Driver::Tap("選択完了"));
    ASSERT_EQ(feast->m_Answers, 1);
    EXPECT_EQ(feast->m_Guests, (Chosen{{IdOf("アビロス")}, {}}));
}

TEST_F(KaijuPickerTest, ItemsCountUnderTheSameMaximum) {
    auto items = List<Shared<ItemCounterCellData>>::Empty();
    auto item = Shared<ItemCounterCellData>::Make();
    item->m_ItemCellData = Shared<ItemCellData>::Make();
    item->m_ItemCellData->m_ItemParam = GameDataMgr::I()->GetDBItem(1001);
    item->m_ItemCellData->m_Count = 9;
    items.push_back(item);
    std::vector<int> counts;
    auto isMoreAllowed = [&](auto& chosen) {
        counts.push_back(chosen.Count());
        return true;
    };
    feast->Ask({.m_Row = Free, .m_Max = 3, .m_Items = items, .m_IsMoreAllowed = isMoreAllowed});
    EXPECT_FALSE(Driver::Tap("選択完了"));
    EXPECT_TRUE(Driver::Tap("アビロス"));
    EXPECT_TRUE(Driver::Scroll("", 1));
    ASSERT_FALSE(Driver::Find("モグラドーン"));
    EXPECT_TRUE(Driver::Tap("アイテム"));
    for (int i = 0; i < 4; ++i) Driver::Tap("PLUS");
    EXPECT_TRUE(Driver::Tap("怪獣"));
    EXPECT_FALSE(Driver::Find("モグラドーン"));  // the list stands where he left it
    EXPECT_TRUE(Driver::Scroll("", -1));
    EXPECT_NE(Cell("モグラドーン").find("選択不可"), std::string::npos);
    EXPECT_TRUE(Driver::Tap("選択完了"));
    ASSERT_EQ(feast->m_Answers, 1);
    EXPECT_EQ(feast->m_Guests, (Chosen{{IdOf("アビロス")}, {{1001, 2}}}));
    EXPECT_EQ(counts.front(), 0);
    EXPECT_EQ(counts.back(), 3);
}
