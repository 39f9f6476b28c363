#include "battle/rules/Attack.h"

#include "battle/TestField.h"

using engine::Random;
using GridMap::Point2;
using Skill::Effect;

namespace {

class AttackRulesTest : public TestField {
protected:
    Unit atk, def;
    void SetUp() override {
        TestField::SetUp();
        atk = Put(PlayerSide::Player, {4, 4});
        def = Put(PlayerSide::Enemy, {5, 4});
        Param(atk).m_CompatibilityType = Param(def).m_CompatibilityType = CompatibilityType::Nothing;
    }
    Attack On(const BattleObjectBase& target, bool isSp = false, bool isGsp = false) {
        return {*atk, CellOf(field, *atk), target, CellOf(field, target), isSp, isGsp};
    }
    AttackResult Result(bool isSp = false) { return CalcAttackResult(On(*def, isSp)); }
};

TEST_F(AttackRulesTest, Damage) {
    using enum CompatibilityType;
    enum Blow { Short, Long, Sp, Gsp };
    struct {
        Blow blow;
        int attack, defence, otherDefence;
        CompatibilityType atk, def;
        bool isWeak;
        int damage;
    } cases[] = {
        {Short, 100, 0, 999, Nothing, Nothing, false, 78},  {Long, 100, 0, 999, Nothing, Nothing, false, 77},
        {Sp, 100, 0, 0, Nothing, Nothing, false, 78},       {Gsp, 102, 0, 0, Nothing, Nothing, false, 119},  // a half more, see below: 153
        {Short, 10, 100, 0, Nothing, Nothing, false, 0},                                                     // 7.8 - 40
        {Short, 100, -50, 0, Nothing, Nothing, false, 78},                                                   // a negative defence is none
        {Short, -100, -500, 0, Nothing, Nothing, false, 0},                                                  //
        {Sp, 25, 11, 12, Nothing, Nothing, false, 15},                                                       // 19.5 - 0.4 x 11, not 11.5
        {Short, 100, 50, 0, Power, Technique, false, 75},                                                    // 58 x 1.3
        {Long, 100, 50, 0, Technique, Speed, false, 74},                                                     // 57 x 1.3
        {Sp, 100, 50, 50, Speed, Power, false, 75},                                                          //
        {Short, 100, 50, 0, Technique, Power, false, 40},                                                    // 58 x 0.7
        {Short, 100, 50, 0, Power, Power, false, 58},                                                        //
        {Short, 100, 50, 0, Nothing, Power, false, 58},                                                      //
        {Short, 100, 50, 0, Nothing, Nothing, true, 63},                                                     // 58 x 1.1
        {Short, 100, 50, 0, Power, Technique, true, 82},                                                     // 58 x 1.3 x 1.1
        {Sp, 100, 50, 50, Technique, Power, true, 44},                                                       // 58 x 0.7 x 1.1
    };
    for (auto& c : cases) {
        Spec(atk) = {.AttackShort = c.blow == Short ? c.attack : -1,
                     .AttackLong = c.blow == Long ? c.attack : -1,
                     .AttackSp = c.attack,
                     .AttackGspDiff = c.attack / 2};
        Spec(def) = {.DefenseShort = c.blow == Long ? c.otherDefence : c.defence,
                     .DefenseLong = c.blow == Long ? c.defence : c.otherDefence};
        Param(atk).m_AttackType = c.blow == Long ? AttackType::Long : AttackType::Short;
        Param(atk).m_CompatibilityType = c.atk;
        Param(def).m_CompatibilityType = c.def;
        bool isSp = c.blow == Sp || c.blow == Gsp;
        Param(atk).m_NormalAttackAttribute = isSp ? AttributeType::Water : AttributeType::Fire;
        Param(atk).m_SpAttackAttribute = isSp ? AttributeType::Fire : AttributeType::Water;
        Spec(def).WeakAttributeWithSkill(c.isWeak ? AttributeType::Fire : AttributeType::Wind);
        EXPECT_EQ(ForetellDamage(On(*def, isSp, c.blow == Gsp)), c.damage) << "case " << &c - cases;
    }
}

TEST_F(AttackRulesTest, CriticalHitsDrawTheirFactorAndStageObjectsHaveNoWeakness) {
    Spec(atk) = {.AttackShort = 1000, .AttackSp = 1000};
    Random::Script({0, 1, 0, 0.5});
    EXPECT_EQ(CalcNormalAttackDamage(On(*def), true), 820);
    EXPECT_EQ(CalcNormalAttackDamage(On(*def), true), 840);
    EXPECT_EQ(CalcSpAttackDamage(On(*def, true), true), 900);
    EXPECT_EQ(CalcSpAttackDamage(On(*def, true), true), 950);

    auto base = PutObject(StageObjectParam::KIND::ENEMY_BASE_A, {7, 4});
    base->Param()->m_DifficultyParam[0] = {100, 200, 999};
    Param(atk).m_CompatibilityType = CompatibilityType::Power;
    EXPECT_EQ(ForetellDamage(On(*base)), 700);  // 780 - 80
    Give(atk, Effect::DamageUp, 0, 50);
    EXPECT_EQ(ForetellDamage(On(*base)), 750);
    EXPECT_EQ(CalcNormalAttackDamageToStageObject(On(*base), false), 700);
}

TEST_F(AttackRulesTest, SkillsAddToAndTakeFromTheSameDamage) {
    Give(atk, Effect::DamageUp, 0, 30);
    Give(def, Effect::DamageDown, 0, 45);
    EXPECT_EQ(CalcAttackDamageWithAdditionalDamageSkill(100, On(*def), false), 85);
    EXPECT_EQ(CalcAttackDamageWithAdditionalDamageSkill(10, On(*def), false), 0);
    atk->Stat().SkillActiveList.clear();
    EXPECT_EQ(CalcAttackDamageWithAdditionalDamageSkill(100, On(*def), false), 55);
}

TEST_F(AttackRulesTest, HitRateByStats) {
    Param(atk).m_AttackType = AttackType::Long;
    // The share of hit over evasion in percent, where each rate begins and ends.
    constexpr struct {
        int from, to, rate;
    } bands[] = {{25, 100, 100}, {21, 24, 95},   {17, 20, 90},   {14, 16, 85},   {12, 13, 80},   {9, 11, 75},
                 {7, 8, 70},     {4, 6, 65},     {0, 3, 60},     {-8, -1, 55},   {-13, -9, 50},  {-18, -14, 45},
                 {-24, -19, 40}, {-27, -25, 35}, {-29, -28, 30}, {-31, -30, 25}, {-100, -32, 20}};
    for (auto& band : bands)
        for (int share : {band.from, band.to}) {
            Spec(atk).HitRate = 100 + share;
            Spec(def).AvoidRate = 100 - share;
            EXPECT_EQ(CalcHitRate(On(*def)).rate, band.rate) << share;
        }
    Spec(atk).HitRate = 37, Spec(def).AvoidRate = 40;
    EXPECT_EQ(CalcHitRate(On(*def)).rate, 55);  // -3.9 percent are -3
    Spec(atk).HitRate = -5, Spec(def).AvoidRate = 0;
    EXPECT_EQ(CalcHitRate(On(*def)).rate, 60);
}

TEST_F(AttackRulesTest, HitRateByCircumstances) {
    auto rate = [&](bool isSp = false) {
        auto hit = CalcHitRate(On(*def, isSp));
        return std::array{hit.rate, hit.adjShortRange, hit.adjSp, hit.adjAttackCount};
    };
    using Rate = std::array<int, 4>;
    EXPECT_EQ(rate(), (Rate{70, 10, 0, 0}));
    EXPECT_EQ(rate(true), (Rate{75, 10, 5, 0}));
    for (auto [count, bonus] : {std::pair{1, 10}, {2, 15}, {3, 25}, {4, 40}, {5, 40}}) {
        def->Stat().ContinuousAttackedCount = count;
        EXPECT_EQ(rate(), (Rate{std::min(70 + bonus, 100), 10, 0, bonus}));
    }
    Param(atk).m_SpAttackKind = SpAttackKind::GeldaSp;
    EXPECT_EQ(rate(true), (Rate{60, 0, 0, 0}));
    Param(atk).m_SpAttackKind = SpAttackKind::Default;
    def->Stat().ContinuousAttackedCount = 0;

    Give(def, StatusAilment::Drakness);
    EXPECT_EQ(rate()[0], 100);  // 70 + 30
    def->Stat().SkillActiveList.clear();
    Give(atk, StatusAilment::Drakness);
    EXPECT_EQ(rate()[0], 40);
    Give(def, StatusAilment::Faint);
    EXPECT_EQ(rate(), (Rate{70, 10, 0, 0}));  // 100 - 30
    Give(def, Effect::AbsoluteEvasion);
    EXPECT_EQ(rate(), (Rate{0, 0, 0, 0}));

    def->Stat().SkillActiveList.clear();
    constexpr int ByLevel[] = {5, 6, 6, 7, 7, 8, 8, 9, 9, 10};
    for (int level = 1; level <= 10; ++level) {
        atk->DummyInit(Shared<CharaData>::Make(TestUnits::Kaiju, Rarity::Star_3, 1, level, CharaData::SkillLevelParam(1)));
        EXPECT_EQ(rate(true)[2], ByLevel[level - 1]) << level;
    }
}

TEST_F(AttackRulesTest, ChanceDecidesInAFixedOrder) {
    using enum AttackResult::Type;
    Spec(atk).AttackShort = Spec(atk).AttackSp = 1000;
    Param(atk).m_AttackType = AttackType::Short;  // it hits with 70 of 99
    Give(def, Effect::Counter, 0, 0, 50);
    Give(def, Effect::Guard, 0, 0, 50);
    constexpr double Last = 0.77;  // the draw that nobody takes
    struct {
        const char* what;
        bool isSp;
        std::initializer_list<double> draws;
        AttackResult::Type type;
        int damage;
        bool isCounter, isCritical;
    } cases[] = {
        {"counter rolled, no critical, hit: no guard roll", false, {0.5, 0.5, 0.7, Last}, DAMAGE, 780, true, false},
        {"no counter, no critical, hit, guarded", false, {0.51, 0.5, 0.7, 0.5, Last}, DEFENSE, 390, false, false},
        {"no counter, no critical, hit, not guarded", false, {0.51, 0.5, 0.7, 0.51, Last}, DAMAGE, 780, false, false},
        {"no counter, critical, missed", false, {0.51, 0.01, 0.71, Last}, AVOID, 0, false, false},
        {"no counter, critical, hit, guarded, its factor", false, {0.51, 0.01, 0.7, 0.5, 1, Last}, DEFENSE, 420, false, true},
        {"countered though missed", false, {0.5, 0.5, 0.71, Last}, AVOID, 0, true, false},
        {"special: no counter roll", true, {0.5, 0.7, 0.51, Last}, DAMAGE, 780, false, false},
    };
    for (auto& c : cases) {
        Random::Script(c.draws);
        auto result = Result(c.isSp);
        EXPECT_EQ(result.m_Type, c.type) << c.what;
        EXPECT_EQ(result.m_Damage, c.damage) << c.what;
        EXPECT_EQ(result.m_BaseDamage, c.damage) << c.what;
        EXPECT_EQ(result.IsCounter(), c.isCounter) << c.what;
        EXPECT_EQ(result.m_IsCritical, c.isCritical) << c.what;
        EXPECT_FLOAT_EQ(Random::Value(), static_cast<float>(Last)) << c.what;
    }
    // Whoever takes a blow for another neither counters nor evades nor guards.
    Random::Script({0.5, Last});
    Attack attack = On(*def);
    attack.isSure = true;
    EXPECT_EQ(CalcAttackResult(attack).m_Damage, 780);
    EXPECT_FLOAT_EQ(Random::Value(), static_cast<float>(Last));
}

TEST_F(AttackRulesTest, LuckMakesHitsCritical) {
    constexpr struct {
        int luck;
        double draw;
        bool isCritical;
    } cases[] = {{0, 0.0149, true}, {0, 0.0151, false}, {300, 0.399, true}, {300, 0.401, false}, {751, 1, true}};
    for (auto& c : cases) {
        Spec(atk).Luck = c.luck;
        Random::Script({c.draw, 0});
        EXPECT_EQ(Result().m_IsCritical, c.isCritical) << c.luck << " " << c.draw;
    }
}

TEST_F(AttackRulesTest, GuardHalvesWhatSkillsAddedToo) {
    Spec(atk).AttackShort = 130;  // 101.4
    Give(atk, Effect::DamageUp, 0, 4);
    Give(def, Effect::Guard);
    Random::Script({0.5, 0, 0});
    auto result = Result();
    EXPECT_EQ(result.m_BaseDamage, 50);
    EXPECT_EQ(result.m_Damage, 52);
}

TEST_F(AttackRulesTest, AMissTakesNothingWhateverSkillsAdd) {
    Spec(atk).AttackShort = 100;
    Give(atk, Effect::DamageUp, 0, 30);
    Random::Script({0.5, 0.5});
    EXPECT_EQ(CalcBlow(On(*def)).m_Damage, 108);
    Random::Script({0.5, 0.99});
    EXPECT_EQ(CalcBlow(On(*def)).m_Damage, 0);
}

TEST_F(AttackRulesTest, WhoMayCounter) {
    auto may = [&](Point2 from, bool isSp = false) { return IsCounterCheckEnable({*atk, from, *def, {5, 4}, isSp}); };
    EXPECT_TRUE(may({4, 4}));
    EXPECT_FALSE(may({4, 3}));  // it reaches its neighbours only
    EXPECT_FALSE(may({4, 4}, true));
    def->CharaData()->NormalAttackRangeAdd(1);
    EXPECT_TRUE(may({4, 3}));
    EXPECT_FALSE(may({3, 3}));
    Give(def, Effect::Counter, Idx(Skill::CounterType::IgnoreRange));
    EXPECT_TRUE(may({0, 0}));
    Give(def, Effect::Seal, Idx(Skill::SealCategory::Counter));
    EXPECT_FALSE(may({4, 4}));
    def->Stat().SkillActiveList.clear();
    EXPECT_TRUE(IsGuardCheckEnable(*def));
    for (auto ailment : {StatusAilment::Faint, StatusAilment::Stone, StatusAilment::Paralysis}) {
        Give(def, ailment);
        EXPECT_FALSE(may({4, 4}) || IsGuardCheckEnable(*def));
        def->Stat().SkillActiveList.clear();
    }
    def->prop_PlayerSide(PlayerSide::NPC_NonresistanceNeutral);
    EXPECT_FALSE(may({4, 4}));
}

TEST_F(AttackRulesTest, SkillDamageSpreads) {
    using Skill::DamageAdjustRangeType;
    Random::Script({0, 1, 0, 1});
    EXPECT_EQ(GetSkillAdjustRandomValue(1000, DamageAdjustRangeType::PlusMinus20), 800);
    EXPECT_EQ(GetSkillAdjustRandomValue(1000, DamageAdjustRangeType::PlusMinus20), 1199);
    EXPECT_EQ(GetSkillAdjustRandomValue(-1000, DamageAdjustRangeType::PlusMinus5), -950);
    EXPECT_EQ(GetSkillAdjustRandomValue(1000, DamageAdjustRangeType::PlusMinus0), 1000);
    using enum Skill::EffectValueType;
    EXPECT_EQ(GetSkillDamage({.m_EffectValueType = Rate, .m_EffectValueTypeValue = 2500}, 300), 75);  // a quarter of its HP
    EXPECT_EQ(GetSkillDamage({.m_EffectValueType = Value, .m_EffectValueTypeValue = 50}, 300), 50);
    EXPECT_EQ(GetSkillDamage({.m_EffectValueType = Value, .m_EffectValueTypeValue = -50}, 300), 50);
}

}  // namespace
