// The way through the out-game screens, with screens that a player reaches from the menu.
#include "OutGameClient.h"

using enum OutGameDef::SCREEN_KIND;

namespace {

struct ScreenStackTest : OutGameClient {
    static size_t ScreensInScene() { return engine::SceneTop().GetAllBelow<OutGame::OutGameBase>(true).size(); }
    static std::string Title() { return Header()->ref_Title->GetBelow<engine::Label>(true)->Text; }
};

TEST_F(ScreenStackTest, CoversUncoversAndReturnsToANewHome) {
    Open();
    auto home = engine::SceneObject::FindAny<OutGame::OutGameBase>();
    EXPECT_TRUE(Tap("メニュー"));
    ASSERT_TRUE(Stands({HOME, MENU}));
    EXPECT_FALSE(Driver::Sees("クエスト"));
    EXPECT_TRUE(Tap("所持アイテム"));
    ASSERT_TRUE(Stands({HOME, MENU, ITEM_LIST}));
    EXPECT_EQ(Title(), "所持アイテム一覧");
    EXPECT_FALSE(Driver::Sees("ヘルプ"));
    Driver::Back();
    ASSERT_TRUE(Stands({HOME, MENU}));
    EXPECT_EQ(Title(), "メニュー");
    EXPECT_TRUE(Tap("その他"));
    ASSERT_TRUE(Stands({HOME, MENU, MENU__OTHERS}));
    EXPECT_TRUE(Tap("ホーム"));
    ASSERT_TRUE(Stands({HOME}));
    EXPECT_TRUE(Driver::Sees("クエスト"));
    EXPECT_EQ(ScreensInScene(), 1u);
    EXPECT_FALSE(home);
    EXPECT_TRUE(Tap("メニュー"));
    EXPECT_TRUE(Stands({HOME, MENU}));
}

TEST_F(ScreenStackTest, TurnsBackToAScreenOrToANewOne) {
    Open();
    for (SCREEN next : {MENU, MENU__OTHERS, ITEM_LIST}) {
        Ctrl::I()->ChangeScreen(next, false);
        ASSERT_TRUE(Driver::WaitUntil([&] { return Ctrl::I()->GetCrntScreenKind() == next; }, 5));
    }
    Ctrl::I()->ChangeTurnOffScreen(MENU, false);
    EXPECT_EQ(Ctrl::I()->GetCrntScreenKind(), MENU);  // without a load
    EXPECT_TRUE(Stands({HOME, MENU}));
    EXPECT_TRUE(Driver::Find("所持アイテム"));
    EXPECT_EQ(ScreensInScene(), 2u);
    Ctrl::I()->ChangeTurnOffScreen(MENU__USER_DATA, false);
    EXPECT_TRUE(Stands({HOME, MENU__USER_DATA}));
    EXPECT_EQ(ScreensInScene(), 2u);
}

TEST_F(ScreenStackTest, TheOnlyScreenIsForgottenWhenAnotherTakesItsPlace) {
    Open(MENU__OTHERS);
    Ctrl::I()->ChangeTurnOffScreen(MENU, false);
    EXPECT_TRUE(Stands({MENU}));
}

// The back key comes when the next screen is already on its way.
TEST_F(ScreenStackTest, AScreenThatIsBeingReplacedNoLongerNavigates) {
    Open();
    EXPECT_TRUE(Tap("メニュー"));
    Driver::Back();
    ASSERT_TRUE(Stands({HOME, MENU}));
    EXPECT_FALSE(Driver::Sees("アプリを終了してもよろしいですか？"));
    EXPECT_TRUE(Tap("所持アイテム"));
    Driver::Back();
    ASSERT_TRUE(Stands({HOME, MENU, ITEM_LIST}));
    Driver::Back();
    EXPECT_TRUE(Stands({HOME, MENU}));
}

TEST_F(ScreenStackTest, AScreenWithNothingBelowLeadsToWhereItUsuallyLies) {
    Open(MENU__HELP);
    for (SCREEN next : {MENU__OTHERS, MENU, HOME}) {
        Driver::Back();
        ASSERT_TRUE(Stands({next}));
        EXPECT_EQ(ScreensInScene(), 1u);
    }
}

TEST_F(ScreenStackTest, AMissingScreenLeavesThePlayerWhereHeIs) {
    Edit("builtin/5_menu.index", "template UI/Menu/pfb_ctl_Menu_HomeMain", "template UI/Menu/none");
    engine::Resources::Open(folder);
    Open(MENU__OTHERS);
    for (int i = 0; i < 2; ++i) {
        Driver::Back();
        EXPECT_TRUE(Stands({MENU__OTHERS}));
    }
    EXPECT_TRUE(Tap("ホーム"));
    ASSERT_TRUE(Stands({HOME}));
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(Tap("メニュー"));
        EXPECT_TRUE(Stands({HOME}));
    }
    Ctrl::I()->ChangeTurnOffScreen(MENU, true);  // clears the stack first
    Driver::Wait(0.5f);
    EXPECT_TRUE(Stands({HOME}));
    EXPECT_TRUE(Driver::Find("クエスト"));
}

TEST_F(ScreenStackTest, AnotherWishReplacesARunningLoad) {
    Open();
    Ctrl::I()->ChangeScreen(MENU, false);
    Frames(2);
    Ctrl::I()->ChangeScreen(ITEM_LIST, false);
    EXPECT_TRUE(Stands({HOME, ITEM_LIST}));
    EXPECT_EQ(ScreensInScene(), 2u);
    Ctrl::I()->ChangeScreen(MENU, false);
    Frames(2);
    Scenes::Load("Title");
    Frames(2);
    EXPECT_EQ(ScreensInScene(), 0u);
    Open(MENU);
    EXPECT_TRUE(Driver::Find("所持アイテム"));
}

}  // namespace
