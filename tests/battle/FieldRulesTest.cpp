// Reach, targets, and what a unit does by itself.
#include "battle/OwnRate.h"
#include "battle/TestField.h"
#include "battle/rules/Aim.h"
#include "units/rules/Sides.h"

using GridMap::Point2;
using Skill::Effect;
using A = GridMap::Attribute;
using Side = PlayerSide;

namespace {

class FieldRulesTest : public TestField {
protected:
    // It acts: how far it gets, and what it reaches from there.
    void MarkReach(const Unit& kj) {
        field.m_GridCurrentChr =
            static_cast<int>(std::find(field.m_KaijuList.begin(), field.m_KaijuList.end(), kj) - field.m_KaijuList.begin());
        auto& cells = *field.m_GridMap;
        for (int i = 0; i < cells.Count(); ++i) cells.RemoveAttribute(cells.GetPoint(i), ~A::NOT_ENTER);
        for (auto& other : field.m_KaijuList)
            if (other != kj) cells.AddAttribute(other->FixedGridPoint, IsEnableAttackSide(*kj, *other) ? A::EXIST_ENEMY : A::EXIST_FRIEND);
        auto& stat = kj->Stat();
        for (auto& cell : MoveCells(cells, kj->FixedGridPoint, stat.GetMovability())) {
            cells.AddAttribute(cell, A::MOVE_RANGE);
            for (auto& range : {stat.AttackRangeNormal, stat.AttackRangeSp})
                for (auto& hit : AttackCells(cells, cell, range)) cells.AddAttribute(hit, A::ATTACK_RANGE);
        }
    }
    AutoChoice Choose(const Unit& kj, bool mayWalk) { return SelectAttackTargetAuto(field, *kj, CreateAimTargetList(field, *kj), mayWalk); }
    // Its whole action by itself: whether it finds somebody to strike.
    bool Act(const Unit& kj) {
        MarkReach(kj);
        if (auto route = Choose(kj, true).route; !route.empty()) Move(kj, route.back());
        MarkReach(kj);
        return bool(Choose(kj, false).target);
    }
};

// ---- Reach

TEST_F(FieldRulesTest, SkillsWidenTheReachOfNormalAttacks) {
    const std::string own = "1,0&0,1&-1,0&0,-1";
    const struct {
        AttackType type;
        std::vector<int> adds;
        std::string range;
        int max;
    } cases[] = {
        {AttackType::Short, {1}, "2,0&1,1&1,0&1,-1&0,2&0,1&0,-1&0,-2&-1,1&-1,0&-1,-1&-2,0", 2},
        {AttackType::Short,
         {1, 2},  // the most counts
         "3,0&2,1&2,0&2,-1&1,2&1,1&1,0&1,-1&1,-2&0,3&0,2&0,1&0,-1&0,-2&0,-3&-1,2&-1,1&-1,0&-1,-1&-1,-2&-2,1&-2,0&-2,-1&-3,0",
         3},
        {AttackType::Long, {1}, "3,0&2,1&2,0&2,-1&1,2&1,1&1,-1&1,-2&0,3&0,2&0,-2&0,-3&-1,2&-1,1&-1,-1&-1,-2&-2,1&-2,0&-2,-1&-3,0", 2},
        {AttackType::Long,
         {2},
         "4,0&3,1&3,0&3,-1&2,2&2,1&2,0&2,-1&2,-2&1,3&1,2&1,1&1,-1&1,-2&1,-3&0,4&0,3&0,2&0,-2&0,-3&0,-4&-1,3&-1,2&-1,1&-1,-1&-1,-2&-1,-3&"
         "-2,2&-2,1&-2,0&-2,-1&-2,-2&-3,1&-3,0&-3,-1&-4,0",
         3},
        {AttackType::None, {2}, own, 1},
        {AttackType::Short, {}, own, 1},
        {AttackType::Short, {3}, own, 4},  // reported, and nothing but the number changes
    };
    auto unit = Put(Side::Player, {4, 4});
    for (auto& c : cases) {
        Param(unit).m_AttackType = c.type;
        unit->Stat().SkillActiveList.clear();
        unit->CharaData()->NormalAttackRangeAdd(0);
        InitAttackRangeParam(*unit);
        for (int add : c.adds) Give(unit, Effect::AttackRange, 0, add);
        UpdateAttackRangeParam(*unit);
        EXPECT_EQ(unit->Stat().CurAttackRangeNormalStr, c.range);
        EXPECT_EQ(unit->Stat().AttackRangeNormal, CharaData::CreateAttackRangeParam(c.range));
        EXPECT_EQ(unit->CharaData()->NormalAttackRangeMax(), c.max) << c.range;
    }
    EXPECT_TRUE(Logged("Invalid AdditionalAttackRange:3"));
}

TEST_F(FieldRulesTest, ADirectionalAttackHitsOneSideAndAFixedOneAllItsCells) {
    auto cells = [](const char* text) { return CharaData::CreateAttackRangeParam(text); };
    auto lines = cells("1,0&2,0&3,0&-1,0&-2,0&-3,0&0,1&0,2&0,3&0,-1&0,-2&0,-3");
    EXPECT_EQ(SpGroupCells(*field.m_GridMap, {4, 4}, {4, 6}, lines), cells("4,5&4,6&4,7"));
    EXPECT_EQ(SpGroupCells(*field.m_GridMap, {1, 4}, {0, 4}, lines), cells("0,4"));  // the others lie outside
    auto fixed = cells("2001,2000&1999,1999&2000,2002");
    EXPECT_EQ(SpGroupCells(*field.m_GridMap, {4, 4}, {3, 3}, fixed), cells("5,4&3,3&4,6"));
    EXPECT_TRUE(SpGroupCells(*field.m_GridMap, {4, 4}, {4, 6}, {}).empty());
}

TEST_F(FieldRulesTest, WhoAppearsStandsOnTheNearestFreeCell) {
    auto a = Put(Side::Enemy, {4, 4}), b = Put(Side::Enemy, {5, 4});
    EXPECT_EQ(GetAdjustPopPos(field, {2, 2}, nullptr), (Point2{2, 2}));
    EXPECT_EQ(GetAdjustPopPos(field, {4, 4}, a.Get()), (Point2{4, 4}));
    EXPECT_EQ(GetAdjustPopPos(field, {4, 4}, nullptr), (Point2{3, 4}));  // the rest of its row, then the next ones
    field.m_GridMap->AddAttribute({3, 4}, A::NOT_ENTER);
    EXPECT_EQ(GetAdjustPopPos(field, {4, 4}, nullptr), (Point2{4, 5}));
    b->Place().SetPosition(field.m_GridMap->GetPosFromPoint({4, 5}));  // on its way
    EXPECT_EQ(GetAdjustPopPos(field, {4, 4}, nullptr), (Point2{4, 3}));
    for (int i = 0; i < field.m_GridMap->Count(); ++i) field.m_GridMap->AddAttribute(field.m_GridMap->GetPoint(i), A::NOT_ENTER);
    EXPECT_EQ(GetAdjustPopPos(field, {2, 2}, nullptr), Point2::Invalid);
}

// ---- Whom

TEST_F(FieldRulesTest, WhoAttacksWhom) {
    auto player = Put(Side::Player, {1, 1}), ally = Put(Side::NPC_NormalFriend, {2, 1}), enemy = Put(Side::Enemy, {3, 1});
    EXPECT_TRUE(IsEnableAttackSide(*player, *enemy));
    EXPECT_FALSE(IsEnableAttackSide(*player, *ally));
    EXPECT_FALSE(IsEnableAttackSideFromTo(Side::NPC_3rdEnemy, Side::NPC_3rdFriend));
    EXPECT_TRUE(IsEnableAttackSideFromTo(Side::Player, Side::NPC_NonresistanceFriend));
    EXPECT_FALSE(IsEnableAttackSideFromTo(Side::NPC_Object, Side::Enemy));
    EXPECT_TRUE(IsEnableAttackSideFromTo(Side::None, Side::Player));
    Give(player, StatusAilment::Obeying);
    EXPECT_FALSE(IsEnableAttackSide(*player, *enemy));
    EXPECT_TRUE(IsEnableAttackSide(*player, *ally));
    Give(player, StatusAilment::Confusion);
    EXPECT_EQ(CreateAimTargetList(field, *player).size(), 3u);  // itself too
}

TEST_F(FieldRulesTest, ASpecialAttackHitsAllLivingFoesInItsArea) {
    auto player = Put(Side::Player, {1, 1}), target = Put(Side::Enemy, {3, 1}), near = Put(Side::Enemy, {4, 1});
    Put(Side::Player, {2, 1});
    Put(Side::Enemy, {5, 1})->Stat().HP = 0;
    MarkReach(player);
    auto far = Put(Side::Enemy, {6, 1});
    field.m_GridMap->RemoveAttribute({6, 1}, A::ATTACK_RANGE);
    EXPECT_EQ(CreateRangeDamageCharList(field, *player, *target, true), KaijuList{near});
    EXPECT_TRUE(CreateRangeDamageCharList(field, *player, *target, false).empty());
}

TEST_F(FieldRulesTest, SkillsHideUnitsAndDrawAttacks) {
    auto player = Put(Side::Player, {1, 1}), a = Put(Side::Enemy, {3, 1}), b = Put(Side::Enemy, {4, 1});
    PutObject(StageObjectParam::KIND::ENEMY_OBJ_A, {6, 6});
    auto aims = [&] { return CreateAimTargetList(field, *player); };
    EXPECT_EQ(aims().size(), 3u);
    Give(a, Effect::NotAtkTarget, 0);
    EXPECT_EQ(aims()[0], b);
    b->Stat().HP = 0;
    EXPECT_EQ(aims()[0], a);  // the last one can't hide
    a->Stat().SkillActiveList.clear();
    Give(a, Effect::NotAtkTarget, 1);
    EXPECT_EQ(aims().size(), 1u);  // but for good
    a->Stat().SkillActiveList.clear();
    b->Stat().HP = 100;
    Give(b, Effect::CollectAtkTarget);
    EXPECT_EQ(aims(), Targets{b});
    EXPECT_FALSE(IsAimTargetKaiju(field, *player, *a, false));
    EXPECT_TRUE(IsAimTargetKaiju(field, *player, *a, true));
}

TEST_F(FieldRulesTest, BasesComeBeforeOtherObjects) {
    using enum StageObjectParam::KIND;
    auto player = Put(Side::Player, {1, 1}), enemy = Put(Side::Enemy, {3, 1});
    auto rock = PutObject(DEFAULT, {5, 5}), own = PutObject(PLAYER_OBJ_A, {6, 5}), prize = PutObject(PLAYER_OBJ_A, {7, 5});
    auto home = PutObject(PLAYER_BASE_A, {0, 0}), theirs = PutObject(ENEMY_BASE_A, {9, 0});
    PutObject(BEAM_A, {5, 6});
    field.m_WinCondition = Shared<WinConditionParam>::Make(WinConditionParam{WinConditionKind::DestroyObject, 0, 3});
    auto names = [&](const Unit& kj) {
        std::vector<int> indexes;
        for (auto& target : CreateAimTargetList(field, *kj))
            if (auto obj = target.As<StageObject>()) indexes.push_back(obj->Index());
        return indexes;
    };
    EXPECT_EQ(names(enemy), (std::vector{home->Index(), rock->Index(), own->Index()}));  // not what the player is to destroy
    EXPECT_EQ(names(player), (std::vector{theirs->Index(), rock->Index()}));
    EXPECT_EQ(names(Put(Side::NPC_NormalFriend, {2, 1})), names(player));  // nobody besieges his own base
}

// ---- By itself

TEST_F(FieldRulesTest, WalksToTheLastCellFromWhichItReaches) {
    auto kj = Put(Side::Enemy, {4, 4}), target = Put(Side::Player, {5, 4});
    MarkReach(kj);
    auto choice = Choose(kj, true);
    EXPECT_FALSE(choice.target);
    ASSERT_FALSE(choice.route.empty());
    EXPECT_EQ(choice.route.back(), (Point2{5, 5}));
    // Where it is held it attacks from there.
    Param(kj).m_MoveValue = 0;
    EXPECT_EQ(Choose(kj, true).target, target);
    EXPECT_EQ(SearchAttackRoute(field, *kj, {target}, false, true).IsNone(), true);
}

// Whatever a rule makes of where both stand, it seeks the better place, stays there, and strikes whom it serves against.
TEST_F(FieldRulesTest, JudgesABlowFromWhereItWouldStrike) {
    OwnRate fromTheRight([](const Attack& a) { return a.atkPoint.x > a.targetPoint.x ? 1.5f : 1; });
    auto kj = Put(Side::Enemy, {4, 4}), target = Put(Side::Player, {5, 4}, 1000);
    Spec(kj).AttackShort = 100;
    MarkReach(kj);
    ASSERT_FALSE(Choose(kj, true).route.empty());
    EXPECT_EQ(Choose(kj, true).route.back(), (Point2{6, 4}));
    Move(kj, {6, 4});
    MarkReach(kj);
    EXPECT_EQ(Choose(kj, true).target, target);
    Put(Side::Player, {7, 4}, 1000);
    MarkReach(kj);
    EXPECT_EQ(Choose(kj, false).target, target);
    EXPECT_EQ(GetDamageEfficiencyChr(field, *kj, true), target);
}

TEST_F(FieldRulesTest, ApproachesWhatItCannotReach) {
    auto kj = Put(Side::Player, {0, 4}), friendly = Put(Side::Player, {3, 3});
    Put(Side::Enemy, {9, 4});
    MarkReach(kj);
    // Beside the target as far ahead as can be, of which it walks 4 cells, and not onto another unit.
    EXPECT_EQ(Choose(kj, true).route, (std::vector<Point2>{{0, 3}, {1, 3}, {2, 3}}));
    friendly->Stat().HP = 0;
    field.m_GridMap->RemoveAttribute({3, 3}, A::EXIST_FRIEND);
    EXPECT_EQ(Choose(kj, true).route.size(), 4u);
}

// Each in a room of his own, whose door lies at the other end of the hall.
TEST_F(FieldRulesTest, ReachesOneOfTwoWhoStayWhereTheyAre) {
    auto kj = Put(Side::Player, {7, 3});
    Put(Side::Enemy, {0, 0});
    Put(Side::Enemy, {0, 7});
    for (int y = 1; y < 7; ++y) field.m_GridMap->AddAttribute({6, y}, A::NOT_ENTER);
    for (int x = 0; x < 6; ++x) field.m_GridMap->AddAttribute({x, 4}, A::NOT_ENTER);
    while (!Act(kj)) ASSERT_LE(++field.m_GridTurnCount, 15);
}

// Each would rather stand behind the other, and so they follow each other round the rocks.
TEST_F(FieldRulesTest, MeetsWhoGoesRoundTheRocksToo) {
    auto kj = Put(Side::Player, {7, 1}), enemy = Put(Side::Enemy, {2, 4});
    for (auto& unit : {kj, enemy}) {
        Param(unit).m_AttackType = AttackType::Long;
        unit->Stat().AttackRangeNormal = CharaData::CreateAttackRangeParam("2,0&1,1&1,-1&0,2&0,-2&-1,1&-1,-1&-2,0");
        Spec(unit).Movability = 2;
    }
    for (Point2 rock : {Point2{3, 2}, {4, 2}, {3, 3}, {4, 3}, {5, 4}, {6, 4}, {5, 5}, {6, 5}})
        field.m_GridMap->AddAttribute(rock, A::NOT_ENTER);
    while (!Act(kj) && !Act(enemy)) ASSERT_LE(++field.m_GridTurnCount, 15);
}

TEST_F(FieldRulesTest, ADefeatBeatsTheLargerDamage) {
    auto kj = Put(Side::Enemy, {4, 4});
    auto strong = Put(Side::Player, {5, 4}, 1000), weak = Put(Side::Player, {3, 4}, 60), last = Put(Side::Player, {4, 5}, 1000);
    Spec(kj).AttackShort = 100;
    Spec(weak).DefenseShort = 20;  // 70 hurt it, as 78 do the others
    MarkReach(kj);
    EXPECT_EQ(Choose(kj, false).target, weak);
    weak->Stat().HP = 1000;
    EXPECT_EQ(Choose(kj, false).target, last);  // of equal ones the last
    Spec(last).DefenseShort = 20;
    EXPECT_EQ(Choose(kj, false).target, strong);
    auto base = PutObject(StageObjectParam::KIND::PLAYER_BASE_A, {4, 3}, 10);
    EXPECT_EQ(Choose(kj, false).target, strong);
}

TEST_F(FieldRulesTest, AnyCellOfABaseCanBeStruck) {
    auto kj = Put(Side::Enemy, {5, 4});
    auto base = PutObject(StageObjectParam::KIND::PLAYER_BASE_A, {3, 4});
    MarkReach(kj);
    EXPECT_FALSE(Choose(kj, false).target);
    base->Param()->m_GridNumX = 2;
    EXPECT_EQ(Choose(kj, false).target, base.get());
}

// A special attack counts before all normal ones, whatever it deals.
TEST_F(FieldRulesTest, PrefersTheSpecialAttack) {
    auto kj = Put(Side::Enemy, {4, 4}), near = Put(Side::Player, {5, 4}, 10), far = Put(Side::Player, {6, 4}, 1000);
    Spec(kj).AttackShort = 100;
    kj->Stat().AttackRangeSp = CharaData::CreateAttackRangeParam("2002,2000");
    MarkReach(kj);
    EXPECT_EQ(Choose(kj, false).target, near);
    kj->Stat().SpPoint = 100;
    auto choice = Choose(kj, false);
    EXPECT_EQ(choice.target, far);
    EXPECT_TRUE(choice.isSp);
}

TEST_F(FieldRulesTest, LooksWhereMostStands) {
    auto a = Put(Side::Enemy, {2, 2}), b = Put(Side::Enemy, {4, 2}), c = Put(Side::Enemy, {6, 2});
    auto at = [&](Point2 cell) { return field.m_GridMap->GetPosFromPoint(cell); };
    auto pos = GetAttackFocusPos(field, {a, b, c}, *a, {8, 2});
    EXPECT_NEAR(pos.x, (at({2, 2}).x * 3 + at({4, 2}).x + at({6, 2}).x + at({8, 2}).x) / 6, 1e-4f);
}

}  // namespace
