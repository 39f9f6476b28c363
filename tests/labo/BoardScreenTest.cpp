#include "ChangeTable.h"
#include "labo/LaboScreens.h"
#include "masterdata/DBBoard.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"
#include "system/TutorialMgr.h"

using namespace webif::chara;
using enum OutGameDef::SCREEN_KIND;
using User::UserParam;

// A kaiju at its highest level, and a small one of the same kind.
struct BoardScreenTest : LaboScreens {
    static constexpr u64 Id = 100, Gift = 101;
    BoardScreenTest() {
        Add(Id, 109, 6, 90);
        Add(Gift, 109, 3, 1);
    }
    void SetUp() override {
        LaboScreens::SetUp();
        ChangeTable<DB::DBBoardElement>([](auto& element) {
            if (element.m_Id == 2101) element.m_NeedNum1 = 5, element.m_NeedNum2 = 1000;
            if (element.m_Id == 2102) element.m_RiseValue = 50, element.m_NeedNum1 = 10, element.m_NeedNum2 = 2000;
        });
        ChangeTable<DB::DBParameterBoard>([](auto& board) { board.m_NeedNum = 500, board.m_SubstituteNeedNum = 10; });
    }
    LaboScreens::Kaiju& Kaiju() { return *charas.result->chara_list[0]; }
    void Release(std::vector<u64> elements) {  // the first board, and these on it
        if (Kaiju().parameter_board_list.empty()) AddRecord(Kaiju().parameter_board_list) = {21};
        for (u64 id : elements) AddRecord(Kaiju().element_list) = {id};
    }
    void OpenBoard() {
        Answer();
        Open(LABO__PARAMETER_BOARD);
        ASSERT_TRUE(Tap("ツララント / ★6"));
        ASSERT_TRUE(Driver::WaitFor("カスタムマトリクス"));
        Driver::Wait(0.3f);
    }
};

TEST_F(BoardScreenTest, AnElementTakesWhatThePlayerSaw) {
    Release({});
    Kaiju().strengthen_factor = 2;
    Add(8002, 5);
    OpenBoard();
    EXPECT_TRUE(Tap("A"));
    EXPECT_TRUE(Driver::Sees("強化因子の使用数 2") && Driver::Sees("万能強化因子の使用数 3"));
    EXPECT_TRUE(Tap("万能強化因子を優先"));
    EXPECT_TRUE(Driver::Sees("強化因子の使用数 0") && Driver::Sees("万能強化因子の使用数 5"));
    EXPECT_TRUE(Tap("強化因子を優先"));
    EXPECT_TRUE(Tap("解放する"));
    EXPECT_TRUE(Driver::WaitFor("『強化因子』 『万能強化因子』 『ゴールド』"));
    EXPECT_TRUE(Tap("いいえ"));
    EXPECT_EQ(CountOf("/chara/element_open"), 0u);

    EXPECT_TRUE(Tap("A"));
    EXPECT_TRUE(Tap("解放する"));
    Release({2101});
    Kaiju().strengthen_factor = 0;
    items.result->item_list[0]->item_num = 2;
    AnswerWith<element_open::Request, element_open::Response>(Kaiju(), 49'000);
    EXPECT_TRUE(Tap("はい"));
    EXPECT_TRUE(Driver::WaitFor("能力エレメントが解放されました。"));
    auto sent = server.Last<element_open::Request>();
    ASSERT_TRUE(sent);
    EXPECT_EQ(std::tuple(sent->user_chara_id, sent->element_id, sent->use_order_type), std::tuple(Id, 2101u, 1u));
    EXPECT_TRUE(Tap("OK"));
    EXPECT_TRUE(Driver::WaitFor("マトリクス1 1/8"));
    EXPECT_TRUE(Driver::Sees("B 攻撃力 +50  強化因子 10、ゴールド 2000"));
    EXPECT_EQ(UserParam::I()->Gold(), 49'000u);
    EXPECT_EQ(UserParam::I()->AllPurposeFactor(), 2u);
    EXPECT_TRUE(Tap("B"));
    EXPECT_FALSE(Driver::Tap("解放する"));  // too dear by now
}

TEST_F(BoardScreenTest, AKaijuThatWasJustLockedIsNotGiven) {
    auto giveToNickname = [] {
        EXPECT_TRUE(Tap("H"));
        EXPECT_FALSE(Driver::Tap("解放する"));
        EXPECT_TRUE(Tap("素材にする怪獣を選ぶ"));
        EXPECT_FALSE(Driver::Tap("解放する"));
        EXPECT_TRUE(Tap("ツララント / ★3"));
        EXPECT_TRUE(Tap("解放する"));
        EXPECT_TRUE(Driver::WaitFor("『ツララント ★3』"));
        EXPECT_TRUE(Driver::Sees("素材にした怪獣は消失します。"));
    };
    Release({2101, 2103, 2105});
    OpenBoard();
    giveToNickname();
    auto gift = UserParam::I()->GetUserCharaData(Gift);
    gift->IsLock = true;
    EXPECT_TRUE(Tap("はい"));
    EXPECT_TRUE(Driver::WaitUntil([] { return bool(Driver::Find("H")); }));
    EXPECT_EQ(CountOf("/chara/element_open"), 0u);
    Driver::Wait(0.3f);  // a player looks before he taps

    gift->IsLock = false;
    giveToNickname();
    Release({2108});
    charas.result->chara_list.pop_back();
    AnswerWith<element_open::Request, element_open::Response>(Kaiju(), 50'000);
    EXPECT_TRUE(Tap("はい"));
    EXPECT_TRUE(Driver::WaitFor("ニックネーム設定が解放されました。"));
    EXPECT_EQ(server.Last<element_open::Request>()->material_user_chara_id, Gift);
    EXPECT_FALSE(UserParam::I()->GetUserCharaData(Gift));
}

TEST_F(BoardScreenTest, ABoardOpensForCoinsOrCurrency) {
    Add(5001, 499);
    OpenBoard();
    EXPECT_FALSE(Driver::Find("A"));
    EXPECT_TRUE(Tap("マトリクスを解放する"));
    EXPECT_FALSE(Driver::Tap("解放する"));  // one coin is missing
    UserParam::I()->FreeCurrency(9);
    EXPECT_TRUE(Tap("SubstituteCost"));
    EXPECT_TRUE(Tap("解放する"));
    EXPECT_TRUE(Driver::WaitFor("ゲルダストーンが足りません。10個必要です。"));
    EXPECT_TRUE(Driver::Sees("所持数 9"));
    EXPECT_TRUE(Tap("閉じる"));

    UserParam::I()->FreeCurrency(10);
    EXPECT_TRUE(Tap("マトリクスを解放する"));
    EXPECT_TRUE(Tap("SubstituteCost"));
    EXPECT_TRUE(Tap("解放する"));
    EXPECT_TRUE(Driver::WaitFor("『ゲルダストーン』"));
    EXPECT_FALSE(Driver::Sees("使うアイテムを選んでください。"));  // that window has gone
    EXPECT_EQ(CountOf("/chara/board_open"), 0u);
    Release({});
    AnswerWith<board_open::Request, board_open::Response>(Kaiju(), 50'000);
    EXPECT_TRUE(Tap("はい"));
    EXPECT_TRUE(Tap("OK"));
    EXPECT_EQ(server.Last<board_open::Request>()->cost_type, 2u);
    EXPECT_TRUE(Driver::WaitUntil([] { return bool(Driver::Find("A")); }));
    EXPECT_FALSE(Driver::Sees("マトリクスを解放する"));
}

TEST_F(BoardScreenTest, AFreeElementIsChosenAnewForCurrency) {
    Edit("masterdata/DBFreeElementList.tsv", "22\t攻撃+110\t2\tAttack\t110", "22\tHP+100\t2\tHP\t100");
    engine::Resources::Open(folder);
    auto loading = GameDataMgr::I()->InitAsync();
    while (loading.Step()) Frames(1);
    ChangeConstant(ConstCategory::FreeElementResetCost, 10);
    Release({2101, 2102, 2104, 2106});
    AddRecord(Kaiju().free_element_list) = {2106, 21};  // HP +600
    OpenBoard();
    int hp = UserParam::I()->GetUserCharaData(Id)->DefaultBattleSpec().HP;
    EXPECT_TRUE(Tap("選び直し"));
    EXPECT_TRUE(Driver::Sees("選び直した後 0"));
    EXPECT_TRUE(Tap("選び直す"));
    EXPECT_FALSE(Driver::Tap("HP / +600"));
    EXPECT_FALSE(Driver::Tap("決定"));
    EXPECT_TRUE(Tap("防御力 / +100"));
    EXPECT_TRUE(Driver::Sees(Str("HP ", hp - 600)));
    EXPECT_TRUE(Tap("HP / +100"));
    EXPECT_TRUE(Driver::Sees(Str("HP ", hp - 500)));
    Kaiju().free_element_list[0]->free_element_id = 22;
    AnswerWith<free_element_reset::Request, free_element_reset::Response>(Kaiju(), 50'000);
    EXPECT_TRUE(Tap("決定"));
    EXPECT_TRUE(Tap("OK"));
    EXPECT_EQ(server.Last<free_element_reset::Request>()->free_element_id, 22u);
    EXPECT_EQ(UserParam::I()->GetUserCharaData(Id)->DefaultBattleSpec().HP, hp - 500);

    EXPECT_TRUE(Tap("選び直し"));
    EXPECT_TRUE(Driver::WaitFor("ゲルダストーンが足りません。10個必要です。"));
}

TEST_F(BoardScreenTest, ANicknameIsAskedForUntilItIsAccepted) {
    Release({2101, 2103, 2105, 2108});
    OpenBoard();
    EXPECT_TRUE(Tap("ニックネームを決める"));
    auto answer = [](const char* name) {
        EXPECT_TRUE(Driver::WaitUntil([] { return bool(Driver::Find("ref_InputField")); }));
        EXPECT_TRUE(Driver::Type("ref_InputField", name));
        EXPECT_TRUE(Tap("決定"));
    };
    server.Refuse(edit_user_chara_name::Request::url, "E9003");
    answer("ばかばかばかばかばかばか");
    EXPECT_TRUE(Driver::WaitFor("不適切な文字が含まれています。"));
    EXPECT_EQ(server.Last<edit_user_chara_name::Request>()->name, "ばかばかばかばかばか");
    EXPECT_TRUE(Tap("OK"));
    answer("<b>つらら");
    EXPECT_TRUE(Driver::WaitFor("使用できない文字列が含まれています。"));
    EXPECT_EQ(CountOf("/chara/edit_user_chara_name"), 1u);
    EXPECT_TRUE(Tap("OK"));
    Kaiju().name = "つらら";
    auto named = ApiServer::Success<edit_user_chara_name::Response>();
    NewRecord(named.result);
    named.result->chara_info = Shared<LaboScreens::Kaiju>::Make(Kaiju());
    server.Answer(edit_user_chara_name::Request::url, named);
    answer("つらら");
    EXPECT_TRUE(Driver::WaitFor("ニックネームを設定しました。"));
    EXPECT_TRUE(Tap("OK"));
    EXPECT_TRUE(Driver::WaitFor("つらら"));
}

TEST_F(BoardScreenTest, TheFirstVisitIsExplained) {
    TutorialMgr::I()->IsActive(true);
    Answer();
    Open(LABO__PARAMETER_BOARD);
    EXPECT_TRUE(Driver::WaitFor("マトリクスを解放できます。"));
    EXPECT_FALSE(Driver::Tap("ツララント / ★6"));
    EXPECT_TRUE(Driver::WaitUntil([] {
        Driver::TapScreen();
        return Driver::Tap("ツララント / ★6");
    }));
}

TEST_F(BoardScreenTest, TheWayBackFromTheListLeadsToTheBoardUnlessSomethingWasOpened) {
    Release({});
    OpenBoard();
    EXPECT_TRUE(Tap("怪獣を変える"));
    EXPECT_TRUE(Driver::WaitFor("対象選択"));
    Driver::Back();
    EXPECT_TRUE(Driver::WaitFor("マトリクス1 0/8"));
    EXPECT_TRUE(Tap("怪獣を変える"));
    EXPECT_TRUE(Driver::WaitFor("対象選択"));
    EXPECT_TRUE(Driver::Hold("ツララント / ★6"));
    EXPECT_TRUE(Tap("閉じる"));
    Driver::Wait(0.3f);
    Driver::Back();
    EXPECT_TRUE(Stands({LABO}));
}
