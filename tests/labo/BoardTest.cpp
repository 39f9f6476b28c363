#include "engine/Driver.h"
#include "labo/LaboData.h"
#include "labo/board/UILaboBoardElementWindow.h"
#include "labo/board/UILaboBoardPanel.h"
#include "labo/rules/Board.h"
#include "labo/rules/Skills.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBSkill.h"
#include "net/Records.h"
#include "player/TeamSet.h"
#include "player/UserParam.h"
#include "ui/MakeWidget.h"

using engine::Driver;
using namespace Labo;
using enum OutGameDef::FoctorPriorityKind;
using Ids = std::vector<u64>;

// Two boards: the first one, at the highest level, for an item; the second one for currency, when two elements of the first are
// released.
struct BoardTest : LaboData {
    static constexpr u64 Universal = 77;  // factors that fit all

    BoardTest() {
        for (auto& kaiju : charas) kaiju.m_ParameterBoardGroupId = 1;
        Const(ConstCategory::AllPurposeFactorId, {Universal});
        Const(ConstCategory::FreeElementResetCost, {100});
        Load();
        using enum BoardCostType;
        auto* data = GameDataMgr::I();
        data->SetTable(Table<DB::DBItem>({{.m_Id = Universal}}));
        data->SetTable(Table<DB::DBParameterBoard>({
            {.m_Id = 11,
             .m_ParameterBoardGroupId = 1,
             .m_BoardNo = 1,
             .m_OpenAbleCondition = BoardOpneCondition::RarityAndLevelMax,
             .m_CostType = Item,
             .m_ReferenceValue = 5,
             .m_NeedNum = 9},
            {.m_Id = 12,
             .m_ParameterBoardGroupId = 1,
             .m_BoardNo = 2,
             .m_OpenAbleCondition = BoardOpneCondition::BeforeBoardElement,
             .m_OpenAbleConditionValue = 2,
             .m_CostType = Currency,
             .m_NeedNum = 10,
             .m_BeforeParameterBoardId = 11},
        }));
        DB::DBBoardElement hp{.m_Id = 1, .m_ParameterBoardId = 11, .m_ElementType = BoardElementType::HP, .m_RiseValue = 300};
        hp.m_CostType1 = Factor;
        hp.m_NeedNum1 = 5;
        DB::DBBoardElement attack{
            .m_Id = 2, .m_ParameterBoardId = 11, .m_PosX = 1, .m_ElementType = BoardElementType::Attack, .m_RiseValue = -5};
        attack.m_CostType1 = Factor;
        attack.m_NeedNum1 = 10;
        attack.m_CostType2 = Gold;
        attack.m_NeedNum2 = 1000;
        attack.m_BeforeElementId = 1;
        DB::DBBoardElement both{
            .m_Id = 3, .m_ParameterBoardId = 11, .m_PosX = 1, .m_PosY = 1, .m_ElementType = BoardElementType::NickNameAndSkill_6};
        both.m_CostType1 = Chara;
        both.m_ReferenceValue1 = 3;
        both.m_NeedNum1 = 1;
        both.m_BeforeElementId = 2;
        DB::DBBoardElement free{.m_Id = 9,
                                .m_ParameterBoardId = 12,
                                .m_PosX = 4,
                                .m_PosY = 7,
                                .m_ElementType = BoardElementType::Free,
                                .m_FreeElementGroupId = 1};
        free.m_CostType1 = Gold;
        free.m_NeedNum1 = 70;
        DB::DBBoardElement gold{.m_Id = 10, .m_ParameterBoardId = 13, .m_CostType1 = Gold, .m_NeedNum1 = 70};
        DB::DBBoardElement currency{.m_Id = 11, .m_ParameterBoardId = 13, .m_CostType1 = Currency, .m_NeedNum1 = 1};
        data->SetTable(Table<DB::DBBoardElement>({hp, attack, both, free, gold, currency}));
        data->SetTable(Table<DB::DBFreeElement>(
            {{.m_Id = 21, .m_FreeElementGroupId = 1, .m_ParameterType = BoardParameterType::Luck, .m_RiseValue = 3}}));
    }
    // The player's kaiju with these elements and boards.
    static Shared<User::UserCharaData> With(Ids elements, u64 factor = 0, int level = 90, Ids boards = {}) {
        webif::common::chara_t kaiju{
            .user_chara_id = 50, .chara_param_id = Power, .rarity = 3, .level = level, .strengthen_factor = factor};
        for (u64 id : elements) AddRecord(kaiju.element_list) = {id};
        for (u64 id : boards) AddRecord(kaiju.parameter_board_list) = {id};
        if (std::ranges::count(elements, 9u)) AddRecord(kaiju.free_element_list) = {9, 21};
        return Shared<User::UserCharaData>::Make(kaiju);
    }
    static Row<DB::DBBoardElement> Element(u64 id) { return GameDataMgr::I()->GetDBBoardElement(id); }
};

TEST_F(BoardTest, ASkillInItsSlotStaysUsableAsItGrows) {
    constexpr u64 Skill = 10001;
    constexpr int Slot = Global::CommonSkillEquipMax;  // the last one
    GameDataMgr::I()->SetTable(Table<DB::DBSkillEffect>({{.m_ID = 1, .m_Text = "弱い", .m_RefSkillID = Skill, .m_Level = 1},
                                                         {.m_ID = 2, .m_Text = "強い", .m_RefSkillID = Skill, .m_Level = 2}}));
    webif::common::chara_t record{.chara_param_id = Power, .rarity = 3, .level = 90, .sp_attack_level = 1};
    AddRecord(record.element_list) = {3};
    AddRecord(record.skill_list) = {1, 1, Skill, static_cast<u64>(Slot), 1};
    auto kaiju = Shared<User::UserCharaData>::Make(record);
    EXPECT_EQ(kaiju->GetSkillEffectText(Skill), "弱い");
    EXPECT_EQ(PlanSkill(kaiju, Slot, 2).after->GetSkillEffectText(Skill), "強い");
}
TEST_F(BoardTest, ATeamIsAsStrongAsItsMembersShow) {
    auto kaiju = With({1});
    User::TeamData team;
    team.m_UsreCharaDataList[0] = kaiju;
    EXPECT_GT(team.GetTeamTotalPower(), kaiju->Spec().TotalPower);
    EXPECT_EQ(team.GetTeamTotalPower(), kaiju->DefaultBattleSpec().TotalPower);
}
TEST_F(BoardTest, ABoardOpensUnderItsCondition) {
    using enum BoardLock;
    const struct {
        Shared<User::UserCharaData> kaiju;
        int board;
        BoardLock lock;
    } cases[] = {
        {With({}, 0, 89), 1, Locked}, {With({}), 1, Openable},     {With({}, 0, 1, {11}), 1, Open},
        {With({1}), 2, Locked},       {With({1, 2}), 2, Openable}, {With({1, 2, 3}), 3, Locked},
    };
    for (auto& c : cases) EXPECT_EQ(LockOf(*c.kaiju, c.board), c.lock) << &c - cases;
    EXPECT_EQ(FirstBoard(*With({1, 2})), 1);
    EXPECT_EQ(FirstBoard(*With({1, 2, 3})), 2);
    EXPECT_EQ(FirstBoard(*With({1, 2, 3, 9})), 3);

    auto board = GameDataMgr::I()->GetDBParameterBoard(11);
    auto plan = PlanBoard(*With({}), *board, LaboBoardCostType::Cost);
    EXPECT_EQ(plan.needs, (std::vector<Need>{{RewardType::Item, 5, 9}}));
    EXPECT_TRUE(plan.isAllowed);
    EXPECT_FALSE(PlanBoard(*With({}), *board, LaboBoardCostType::SubstituteCost).isAllowed);  // it has no other price
}

TEST_F(BoardTest, FactorsOfOneKindPayFirst) {
    const struct {
        Factors held;
        OutGameDef::FoctorPriorityKind first;
        Factors used;
    } cases[] = {
        {{4, 20}, Focter, {4, 6}},
        {{4, 20}, AllPurpose, {0, 10}},
        {{30, 4}, AllPurpose, {6, 4}},
        {{3, 2}, Focter, {3, 2}},  // not enough
        {{30, 30}, OutGameDef::FoctorPriorityKind::None, {0, 0}},
    };
    for (auto& c : cases) EXPECT_EQ(SplitFactor(10, c.held, c.first), c.used) << &c - cases;
}

TEST_F(BoardTest, AnElementTakesWhatItsRecordNames) {
    auto plan = PlanElement(*With({1}, 4), *Element(2), {});
    EXPECT_TRUE(plan.isAllowed);
    EXPECT_EQ(plan.needs, (std::vector<Need>{{RewardType::Item, Universal, 6}, {RewardType::Gold, 0, 1000}}));
    EXPECT_FALSE(PlanElement(*With({}, 99), *Element(2), {}).isAllowed);      // another one comes first
    EXPECT_FALSE(PlanElement(*With({1, 2}, 99), *Element(2), {}).isAllowed);  // released already

    auto kaiju = With({1, 2});
    auto gift = [](u64 id, u64 charaParamId, Rarity rarity) { return User::UserCharaData::Owned(id, Make(charaParamId, 1, rarity)); };
    EXPECT_EQ(PlanElement(*kaiju, *Element(3), {.material = gift(51, Power, Rarity::Star_3)}).kaiju, Ids{51});
    for (auto& wrong :
         {Shared<User::UserCharaData>(), gift(50, Power, Rarity::Star_3), gift(51, Speed, Rarity::Star_3), gift(51, Power, Rarity::Star_2)})
        EXPECT_FALSE(PlanElement(*kaiju, *Element(3), {.material = wrong}).isAllowed);

    EXPECT_TRUE(PlanElement(*kaiju, *Element(9), {.freeElementId = 21}).isAllowed);
    EXPECT_FALSE(PlanElement(*kaiju, *Element(9), {}).isAllowed);
}

TEST_F(BoardTest, APriceThatNoWindowShowsCanNotBePaid) {
    auto window = MakeWidget<OutGame::UILaboBoardElementReleaseItemWindow>();
    User::UserParam::I()->Gold(70);
    for (u64 id : {10, 11}) {
        window->SetupDisplay(With({}), Element(id), 0, {});
        EXPECT_EQ(Driver::Tap("Ok"), id == 10);
    }
}

// Asks once a frame what was tapped.
class BoardScreen : public engine::Component {
    COMPONENT(BoardScreen, engine::Component)
    void OnFrame() override {
        auto panel = Get<OutGame::UILaboBoardPanel>();
        if (panel->IsClickElement()) m_Tapped = panel->SelectUILaboBoaradElement();
    }
    engine::Ref<OutGame::UILaboBoardElementBase> m_Tapped;
};
DESCRIBE(BoardScreen) {}

TEST_F(BoardTest, APlayerSeesTheBoardAndWhatComesNext) {
    auto panel = MakeWidget<OutGame::UILaboBoardPanel>();
    panel->InitPanel(With({1}), 1, true);
    std::string drawn;
    for (auto& item : Driver::Look())
        if (item.kind == "scene") drawn += item.text + "\n";
    EXPECT_EQ(drawn,
              "[A]---(B)  A HP +300\n"
              "       |   B 攻撃力 -5  強化因子 10、ゴールド 1000\n"
              "       C   C ニックネーム 継承6枠目  同じ怪獣 ★3以上\n"
              "[ ] 解放済み  ( ) 解放できる\n");

    auto screen = panel->Owner().Add<BoardScreen>();
    EXPECT_FALSE(Driver::Tap("C"));
    EXPECT_TRUE(Driver::Tap("B"));
    ASSERT_TRUE(screen->m_Tapped);
    EXPECT_EQ(screen->m_Tapped->Element()->m_Id, 2u);

    panel->InitPanel(With({1}), 4, true);
    EXPECT_TRUE(Logged("不正：False:4"));
    EXPECT_TRUE(bool(Driver::Find("B")));
    EXPECT_FALSE(panel->SelectUILaboBoaradElement());

    panel->InitPanel(With({9}), 2, true);
    EXPECT_TRUE(Driver::Sees("A / 選び直し ゲルダストーン 100"));
    panel->InitPanel(With({9}), 2, false);
    EXPECT_TRUE(Driver::Widgets().empty());
}
