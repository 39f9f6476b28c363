#include "collection/rules/StatusPage.h"

#include <algorithm>

#include "ChangeTable.h"
#include "core/GameUtil.h"
#include "core/Global.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBSkill.h"
#include "player/ShippedData.h"
#include "units/CharaParameterBoard.h"

using namespace UIDetail;

struct DetailRulesTest : ShippedData {};

TEST_F(DetailRulesTest, OnlyValuesThatTheBoardRaisesAreMarked) {
    auto plain = Shared<CharaData>::Make(1, Rarity::Star_6, 90, 1, CharaData::SkillLevelParam());
    EXPECT_TRUE(RaisedByBoard(*plain).empty());
    auto grown = AtHighestLevel(1);
    auto raised = RaisedByBoard(*grown);
    ASSERT_FALSE(raised.empty());
    auto attack = grown->CurrentParam()->m_AttackType;
    auto own = SpecOf(*grown, false), merged = SpecOf(*grown, true);
    for (int i = 0; i < Idx(BoardAnimKind::Num); ++i) {
        auto kind = static_cast<BoardAnimKind>(i);
        EXPECT_EQ(std::ranges::count(raised, kind), ValueOf(merged, kind, attack) > ValueOf(own, kind, attack)) << i;
    }
}

TEST_F(DetailRulesTest, NothingIsLeftToLearnAtTheHighestLevel) {
    auto last = [](Rarity stars) { return GameUtil::I()->GetLevelMax(stars, SpAttackKind::Default); };
    int first = last(Rarity::Star_1);
    auto below = LevelOf(CharaData(1, Rarity::Star_1, first - 1, 1, CharaData::SkillLevelParam()));
    EXPECT_EQ(below.MaxLv, first);
    EXPECT_GT(below.NextExp, 0u);
    EXPECT_EQ(LevelOf(CharaData(1, Rarity::Star_1, first, 1, CharaData::SkillLevelParam())).NextExp, 0u);
    auto grown = AtHighestLevel(1);
    EXPECT_EQ(grown->Level(), last(Rarity::Star_6));
    EXPECT_EQ(grown->SpAttackLevel(), 10);
    EXPECT_FALSE(AtHighestLevel(987654321));
}

TEST_F(DetailRulesTest, ASkillInTwoSlotsTellsItsEffectOnce) {
    auto grown = AtHighestLevel(1);
    constexpr u64 luck = 10008;
    auto& effects = grown->GetAllSkillEffect().At(luck);
    effects.push_back(effects.front());
    EXPECT_EQ(grown->GetSkillEffectText(luck), effects.front()->m_Text);
}

TEST_F(DetailRulesTest, TheRadarKeepsEachCornerVisible) {
    ChangeConstant(ConstCategory::ParamMax_Hp, 13000);
    ChangeConstant(ConstCategory::ParamMax_Atk, 4200);
    DetailSpecData spec{.MaxHP = 26000, .AttackShort = 4200, .AttackLong = 1050};
    auto near = RadarOf(spec, AttackType::Short), far = RadarOf(spec, AttackType::None);
    EXPECT_FLOAT_EQ(near[0], 2);
    EXPECT_FLOAT_EQ(near[1], 1);
    EXPECT_FLOAT_EQ(far[1], 0.25f);
    EXPECT_FLOAT_EQ(near[4], 0.02f);
}

// The same, but with any skill taken over, and all free elements spent on one value.
Shared<CharaData> WithChoices(const DB::DBCharaParam& kaiju, size_t choice) {
    auto& data = *GameDataMgr::I();
    CharaData::SkillList skills = {
        Shared<CharaData::SkillParam>::Make(kaiju.m_UniqueSkillId, GameUtil::I()->GetUniqueSkillLevelMax(&kaiju))};
    for (u64 common : {10001, 10002, 10003, 10004, 10005, 10006, 10008})
        skills.push_back(Shared<CharaData::SkillParam>::Make(common, Global::CommonSkillLevelMax, 0));
    std::vector<u64> elements;
    OrderedMap<u64, u64> chosen;
    for (auto& board : data.GetDBParameterBoardList_GroupId(kaiju.m_ParameterBoardGroupId))
        for (auto& element : data.GetDBBoardElementList_BoardId(board->m_Id)) {
            elements.push_back(element->m_Id);
            auto choices = data.GetDBFreeElementList_GroupId(element->m_FreeElementGroupId);
            if (choice < choices.size()) chosen.Set(element->m_Id, choices[choice]->m_Id);
        }
    int level = GameUtil::I()->GetLevelMax(Rarity::Star_6, SpAttackKind::Default);
    return Shared<CharaData>::Make(kaiju.m_Id, Rarity::Star_6, level, Global::DefaultSpAttackLevelMax, skills,
                                   Shared<CharaParameterBoard>::Make(std::move(elements), chosen));
}
TEST_F(DetailRulesTest, NobodyHasMoreThanTheHighestValue) {
    auto expect = [](const CharaData& grown) {
        auto values = RadarOf(SpecOf(grown, true), grown.BaseParam()->m_AttackType);
        EXPECT_LE(*std::ranges::max_element(values), 1)
            << grown.BaseParam()->m_Name << " leaves the radar: raise ParamMax_... among the constants";
    };
    for (auto param : data.GetDBCharaParamList()) {
        if (param->m_Id > 80 && param->m_Id < 100) continue;  // nobody owns them
        expect(*AtHighestLevel(param->m_Id));
        if (param->m_SpAttackKind == SpAttackKind::GeldaSp || param->m_Race == Race::SkillInherit) continue;
        for (size_t choice = 0; choice < 8; ++choice) expect(*WithChoices(*param, choice));
    }
}

TEST_F(DetailRulesTest, APageSaysWhatThereIsToSay) {
    constexpr u64 Kaiju = 1;
    u64 hero = 0, material = 0;
    for (auto param : data.GetDBCharaParamList()) {
        if (param->m_SpAttackKind == SpAttackKind::GeldaSp) hero = param->m_Id;
        else if (param->m_Race == Race::SkillInherit) material = param->m_Id;
    }
    std::string lastLevel = std::to_string(GameUtil::I()->GetLevelMax(Rarity::Star_6, SpAttackKind::Default));
    using enum BoardAnimKind;
    struct {
        u64 id;
        Look look;
        std::string lv, needSpText;
        std::string maxHp, spAttack;  // empty: as its values are
        bool hasBoard;
    } cases[] = {{Kaiju, Look::Kaiju, lastLevel, "必要SP", "", "", true},
                 {hero, Look::Hero, "-", "必要GSP", "-", "", false},
                 {material, Look::Material, "1", "SP", "100", "0", false}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.id);
        auto kaiju = AtHighestLevel(c.id);
        ASSERT_TRUE(kaiju);
        auto spec = SpecOf(*kaiju, false);
        auto page = PageOf({.CharaData = kaiju, .Hp = spec.MaxHP / 2, .SpecData = spec});
        EXPECT_EQ(std::tuple(page.look, page.lv, page.needSpText, page.hasBoard), std::tuple(c.look, c.lv, c.needSpText, c.hasBoard));
        EXPECT_EQ(ValueText(*kaiju, spec, MaxHP), c.maxHp.empty() ? Str(spec.MaxHP) : c.maxHp);
        EXPECT_EQ(ValueText(*kaiju, spec, AttackSp), c.spAttack.empty() ? Str(spec.AttackSp) : c.spAttack);
        EXPECT_EQ(page.name, kaiju->CurrentParam()->m_Name);
    }
}

TEST(DetailTextTest, RemainingTurns) {
    for (auto [turns, text] : {std::pair(10000, "1ターン"), {3, "3ターン"}, {0, "0ターン"}, {-1, "∞"}})
        EXPECT_EQ(RemainTurnText(turns), text);
}
