#include "units/CharaData.h"

#include "TestWorld.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Skill.h"
#include "net/api/shared.h"
#include "units/CharaParameterBoard.h"
#include "units/QuestChara.h"

using DB::DBCharaParam;

namespace {

// Kaiju 1 grows threefold until level 200 in every stat; 2 is another form of it.
constexpr u64 Kaiju = 1, OtherForm = 2;
constexpr u64 Leader = 30001, Unique = 20001, SpAttack = 40001, Combination = 70001, OtherUnique = 20002, OtherSpAttack = 40002;
constexpr u64 Common(u64 slot) { return 10001 + slot; }

class CharaDataTest : public testing::Test {
protected:
    DBCharaParam kaiju{.m_Id = Kaiju,
                       .m_Code = "KAIJU",
                       .m_SpAttackKind = SpAttackKind::Default,
                       .m_CharacterRank = CharacterRank::Collector,
                       .m_Rarity = Rarity::Star_2,
                       .m_Vitality = 1000,
                       .m_AttackType = AttackType::Long,
                       .m_LeaderSkillId = Leader,
                       .m_UniqueSkillId = Unique,
                       .m_CommonSkillId = {Common(0), Common(1), Common(2), Common(3), Common(4), Common(5)},
                       .m_CombinationSkillId = {Combination},
                       .m_SpAtackSkillId = SpAttack,
                       .m_NormalAttackRangeTypeStr = "1,0&0,1&-1,0&0,-1"};

    void SetUp() override {
        std::vector<DB::DBCharaRankParam> ranks;
        DB::DBCharaRankParam growth;
        growth.m_Vitality = 300;
        growth.m_Technique = growth.m_Grace = growth.m_Sp = 100;
        ranks.assign(5, growth);
        GameDataMgr::I()->SetTable<DB::DBCharaRankParam>(ranks);
        SetKaiju();
        std::vector<DB::DBSkillEffect> effects;
        auto add = [&](u64 skill, int level, const char* text = "") {
            effects.push_back({.m_ID = effects.size(), .m_Text = text, .m_RefSkillID = skill, .m_Level = level});
        };
        for (u64 skill : {Leader, Unique, SpAttack, Combination, OtherUnique, OtherSpAttack}) add(skill, 1, "locked");
        for (u64 slot = 0; slot < 6; ++slot) add(Common(slot), 1);
        add(Unique, 10, "攻撃[LF]<color=#ff0000>アップ</color>");
        add(Unique, 11, "<more=A>one</more>し、<more=B>two</more>続く");
        add(Unique, 12);
        GameDataMgr::I()->SetTable<DB::DBSkillEffect>(effects);
    }
    void SetKaiju() {
        auto form = kaiju;
        form.m_Id = OtherForm;
        form.m_Vitality *= 2;
        form.m_UniqueSkillId = OtherUnique;
        form.m_SpAtackSkillId = OtherSpAttack;
        GameDataMgr::I()->SetTable<DBCharaParam>({kaiju, form});
    }
    Shared<CharaData> Make(Rarity rarity, int level = 1, int spAttackLevel = 1, CharaData::SkillLevelParam skills = 1,
                           Shared<CharaParameterBoard> board = {}) {
        return Shared<CharaData>::Make(Kaiju, rarity, level, spAttackLevel, skills, board);
    }
    std::vector<u64> Registered(const CharaData& unit) {
        std::vector<u64> ids;
        for (auto& [id, effects] : const_cast<CharaData&>(unit).GetAllSkillEffect()) ids.push_back(id);
        return ids;
    }
};

TEST_F(CharaDataTest, StatsGrowWithLevelWithinTheirRarity) {
    struct {
        Rarity rarity;
        int level, hp;
        bool isBad;
    } cases[] = {{Rarity::Star_3, 1, 1500, false},  {Rarity::Star_3, 20, 1785, false}, {Rarity::Star_3, 40, 2087, false},
                 {Rarity::Star_3, 50, 2238, false}, {Rarity::Star_3, 55, 2313, false}, {Rarity::Star_3, 60, 2389, false},
                 {Rarity::Star_3, 70, 2389, true},  {Rarity::Star_3, 0, 1500, true},   {Rarity::Star_3, -5, 1500, true},
                 {Rarity(9), 1, 1000, true}};
    for (auto& c : cases) {
        g_Lines.clear();
        EXPECT_EQ(Make(c.rarity, c.level)->Spec().HP, c.hp) << c.level;
        EXPECT_EQ(Logged("不正"), c.isBad) << c.level;
    }
    kaiju.m_ParameterPattern = 7;
    kaiju.m_Vitality = 2'000'000;
    SetKaiju();
    EXPECT_EQ(Make(Rarity::Star_6)->Spec().HP, 4'900'000);  // as the last pattern, and without overflow
    EXPECT_TRUE(Logged("パラメータパターン不正値:7"));
}

TEST_F(CharaDataTest, SpAttackPowerFollowsItsLevel) {
    kaiju.m_Sp = 200;
    kaiju.m_Technique = 33;
    kaiju.m_Grace = 101;
    struct {
        SpAttackKind kind;
        Rarity rarity;
        int level, power;
    } cases[] = {{SpAttackKind::Default, Rarity::Star_1, 5, 237},
                 {SpAttackKind::Default, Rarity::Star_1, 10, 280},
                 {SpAttackKind::Default, Rarity::Star_1, 99, 280},
                 {SpAttackKind::Default, Rarity::Star_1, -1, 216},
                 {SpAttackKind::GeldaSp, Rarity::Star_1, 10, 235},
                 {SpAttackKind::GeldaSp, Rarity::Star_1, 11, 216},
                 {SpAttackKind::GeldaSp, Rarity::Star_1, 99, 235},
                 {SpAttackKind::GeldaSp, Rarity::Star_1, -1, 216},
                 // the last level before a star is weaker than the first with it
                 {SpAttackKind::GeldaSp, Rarity::Star_2, 10, 258},
                 {SpAttackKind::GeldaSp, Rarity::Star_2, 20, 283},
                 {SpAttackKind::GeldaSp, Rarity::Star_3, 20, 322}};
    for (auto& c : cases) {
        kaiju.m_SpAttackKind = c.kind;
        SetKaiju();
        auto unit = Make(c.rarity, 1, c.level);
        EXPECT_EQ(unit->Spec().AttackSp, c.power) << c.level;
    }
    EXPECT_EQ(Make(Rarity::Star_1)->Spec().HitRate, 50 + 49);  // each part is cut by itself
}

TEST_F(CharaDataTest, TotalPowerIgnoresNegativeStatsExceptHp) {
    CharaData::SpecParam spec;
    spec.HP = -10;
    spec.AttackShort = -500;
    spec.AttackLong = 100;
    spec.HitRate = spec.AvoidRate = spec.AttackSp = 3;
    CharaData::UpdateTotalPower(spec);
    EXPECT_EQ(spec.TotalPower, 93);
}

TEST_F(CharaDataTest, BoardRaisesBattleStatsAlone) {
    GameDataMgr::I()->SetTable<DB::DBBoardElement>({{.m_Id = 5, .m_ElementType = BoardElementType::Attack, .m_RiseValue = 30},
                                                    {.m_Id = 6, .m_ElementType = BoardElementType::Free},
                                                    {.m_Id = 7, .m_ElementType = BoardElementType::NickNameAndSkill_6}});
    GameDataMgr::I()->SetTable<DB::DBFreeElement>({{.m_Id = 60, .m_ParameterType = BoardParameterType::HP, .m_RiseValue = 100}});
    OrderedMap<u64, u64> chosen;
    chosen.Add(6, 60);
    auto board = Shared<CharaParameterBoard>::Make(std::vector<u64>{5, 6, 7, 404}, chosen);
    board->NickName("ポチ");
    auto unit = Make(Rarity::Star_1, 1, 1, 1, board);
    EXPECT_EQ(unit->Spec().HP, 1000);
    EXPECT_EQ(unit->DefaultBattleSpec().HP, 1100);
    EXPECT_EQ(unit->DefaultBattleAttack(), 30);
    EXPECT_EQ(unit->DefaultBattleSpec().TotalPower, unit->Spec().TotalPower + 160);
    EXPECT_EQ(unit->NickName(), "ポチ");
    EXPECT_TRUE(unit->IsUnLockCommonSKill6());
    EXPECT_TRUE(board->IsOpenNickNameElement());
    EXPECT_EQ(board->GetSelectFreeElement(6)->m_Id, 60u);
    EXPECT_FALSE(board->GetSelectFreeElement(5));
}

TEST_F(CharaDataTest, OnlyUsableSkillsHaveEffects) {
    struct {
        Rarity rarity;
        int uniqueLevel;
        std::vector<u64> skills;
    } cases[] = {{Rarity::Star_2, 1, {Leader, Unique, Common(0)}},
                 {Rarity::Star_3, 10, {Leader, Unique, SpAttack, Common(0), Combination}},
                 {Rarity::Star_4, 11, {Leader, Unique, SpAttack, Common(0), Common(1), Common(4), Combination}}};
    for (auto& c : cases) {
        auto unit = Make(c.rarity, 1, 1, c.uniqueLevel);
        EXPECT_EQ(Registered(*unit), c.skills);
        EXPECT_EQ(unit->SpSkill()->m_ID, SpAttack);
        EXPECT_EQ(unit->SpSkillUnlocked()->m_ID, c.rarity >= Rarity::Star_3 ? SpAttack : 0);
        EXPECT_EQ(unit->IsOpenCombinationSkill(), c.uniqueLevel >= 10);
    }
    EXPECT_EQ(Make(Rarity::Star_2, 1, 1, 10)->GetSkillEffectList(Unique).size(), 1u);
    EXPECT_EQ(Make(Rarity::Star_2, 1, 1, 11)->GetSkillEffectList(Unique).size(), 2u);
    EXPECT_EQ(Make(Rarity::Star_2, 1, 1, 12)->GetSkillEffectList(Unique).size(), 1u);
}

TEST_F(CharaDataTest, EffectTextsLoseTheirMarkup) {
    auto unit = Make(Rarity::Star_2, 1, 1, 11);
    EXPECT_EQ(unit->GetSkillEffectText(Unique), "攻撃\nアップし、続く");
    EXPECT_EQ(unit->GetSkillEffectText(Unique, true), "攻撃\nアップ<more=A>one</more>し、<more=B>two</more>続く");
    EXPECT_EQ(unit->GetSkillEffectText(SpAttack), "locked");
    EXPECT_EQ(Make(Rarity::Star_2, 1, 5)->GetSkillEffectText(Combination), "locked");  // of its own level
    EXPECT_EQ(unit->GetSkillEffectText(0), "");
    EXPECT_FALSE(Logged("不正"));
    EXPECT_EQ(unit->GetSkillEffectText(12345), "");
    EXPECT_TRUE(Logged("不正なスキル効果テキスト取得：キャラID[1] スキルID[12345]"));
}

TEST_F(CharaDataTest, ServerRecordFillsOpenAndClosedSlots) {
    webif::common::chara_t chara{.chara_param_id = Kaiju, .exp = 77, .rarity = 4, .level = 50, .sp_attack_level = 3};
    auto skill = [](u64 type, u64 id, u64 slot, int level) {
        return Shared<webif::common::chara_t::skill_t>::Make(webif::common::chara_t::skill_t{1, type, id, slot, level});
    };
    chara.skill_list = {skill(2, Unique, 0, 10), skill(1, Common(5), 2, 1), skill(1, Common(3), 0, 1), skill(1, Common(3), 7, 1),
                        skill(9, 1, 1, 1)};
    CharaData unit(chara);
    EXPECT_EQ(unit.Exp(), 77u);
    EXPECT_EQ(unit.UniqueSkill()->m_Level, 10);
    EXPECT_EQ(unit.LeaderSkill()->m_Level, 4);
    EXPECT_EQ(unit.SpSkill()->m_Level, 3);
    u64 slots[] = {0, Common(5), Common(2), Common(3), Common(4), Common(5)};
    for (int i = 0; i < 6; ++i) EXPECT_EQ(unit.CommonSkill(i)->m_ID, slots[i]) << i;
    EXPECT_FALSE(unit.CommonSkill(6));
    EXPECT_TRUE(Logged("想定していないスキルタイプ:9"));
}

TEST_F(CharaDataTest, SkillKindsFollowFromTheId) {
    struct {
        u64 id;
        Skill::Type type;
    } cases[] = {{5, Skill::Type::None},
                 {1110001, Skill::Type::Common},
                 {70001, Skill::Type::Combination},
                 {80001, Skill::Type::Common},
                 {90001, Skill::Type::Common}};
    for (auto& c : cases) EXPECT_EQ(CharaData::SkillParam(c.id).m_Type, c.type) << c.id;
    EXPECT_TRUE(Logged("Invalid skill id:90001"));
    CharaData::SkillLevelParam levels(3, {2, 2, 2, 2, 2, 2, 2});
    EXPECT_EQ(levels.m_CommonSkillLevel[5], 2);
    EXPECT_TRUE(Logged("共通スキルスロット数が不正"));
}

TEST_F(CharaDataTest, AttackRangeTexts) {
    struct {
        std::string text;
        size_t cells;
        std::string line;
    } cases[] = {{"", 0, ""},
                 {"5", 0, ""},
                 {"1,-2", 1, ""},
                 {"1,0&0,1", 2, ""},
                 {"1,2,3", 0, "Invalid attack range param 1,2,3"},
                 {"1,0&7", 0, "Invalid attack range param :idx:1][7] in 1,0&7"},
                 {"1,x", 0, "Invalid attack range param 1,x"}};
    for (auto& c : cases) {
        g_Lines.clear();
        EXPECT_EQ(CharaData::CreateAttackRangeParam(c.text).size(), c.cells) << c.text;
        EXPECT_EQ(g_Lines, c.line.empty() ? std::vector<std::string>() : std::vector{c.line});
    }
    EXPECT_EQ(CharaData::CreateAttackRangeParamList("1,0/0,1&0,2/x").size(), 2u);

    auto unit = Make(Rarity::Star_1);
    EXPECT_EQ(unit->NormalAttackRangeText(), "1");
    unit->NormalAttackRangeAdd(1);
    EXPECT_EQ(unit->NormalAttackRangeText(), "1～2");
    kaiju.m_NormalAttackRangeTypeStr = "0,0";
    SetKaiju();
    EXPECT_EQ(Make(Rarity::Star_1)->NormalAttackRangeMin(), 100);
}

TEST_F(CharaDataTest, BattleResetTakesBackTheForm) {
    auto unit = Make(Rarity::Star_3, 1, 5, 10);
    unit->SetExpAndQeustPopID(9, 8);
    for (int battle = 0; battle < 2; ++battle) {
        unit->ChangeParamRef(GameDataMgr::I()->GetDBCharaParam(OtherForm));
        CharaData form(*unit, {});
        EXPECT_EQ(form.UniqueSkill()->m_ID, OtherUnique);
        unit->ChangeUniqueSkill({form.UniqueSkill()});
        unit->ChangeSpAttackSkill(form.SpSkill());
        unit->NormalAttackRangeAdd(3);
        EXPECT_EQ(unit->Spec().HP, 3000);
        EXPECT_EQ(unit->UniqueSkill()->m_ID, OtherUnique);
        EXPECT_EQ(unit->UniqueSkill()->m_Level, 10);
        EXPECT_EQ(unit->SpSkill()->m_Level, 5);
        EXPECT_EQ(Registered(*unit),
                  (std::vector<u64>{Leader, OtherUnique, OtherSpAttack, Common(0), Combination}));  // they boot in this order

        unit->BattleReset();
        EXPECT_EQ(unit->Spec().HP, 1500);
        EXPECT_EQ(unit->UniqueSkill()->m_ID, Unique);
        EXPECT_EQ(unit->SpSkill()->m_ID, SpAttack);
        EXPECT_EQ(unit->NormalAttackRangeMax(), 1);
        EXPECT_EQ(unit->Exp(), 9u);
        EXPECT_EQ(unit->QuestPopID(), 8u);
        EXPECT_EQ(Registered(*unit), (std::vector<u64>{Leader, Unique, SpAttack, Common(0), Combination}));
    }
}

TEST_F(CharaDataTest, SkillsGrantedInBattleCanBeTakenAway) {
    auto unit = Make(Rarity::Star_1);
    size_t skills = unit->AllSkillList().size();
    unit->ForceAddSkill(SpAttack, 1);
    EXPECT_EQ(unit->GetSkillEffectList(SpAttack).size(), 1u);
    unit->ForceRemoveSkill(SpAttack, 1);
    EXPECT_TRUE(unit->GetSkillEffectList(SpAttack).empty());
    EXPECT_EQ(unit->AllSkillList().size(), skills - 1);  // its own, of the same id, goes with it
}

TEST_F(CharaDataTest, OtherSources) {
    CharaData plain(GameDataMgr::I()->GetDBCharaParam(Kaiju));
    EXPECT_EQ(plain.Rarity(), Rarity::Star_2);
    EXPECT_EQ(plain.CommonSkill(5)->m_ID, Common(5));
    EXPECT_FALSE(plain.CharaBoard());

    CharaData stronger(*Make(Rarity::Star_3, 30, 2, 7), 9);
    EXPECT_EQ(stronger.SpSkill()->m_Level, 9);
    EXPECT_EQ(stronger.UniqueSkill()->m_Level, 7);

    QuestChara enemy;
    enemy.m_CharaID = Kaiju;
    enemy.m_Rarity = Rarity::Star_1;
    enemy.m_Level = 1;
    EXPECT_EQ(CharaData(enemy, 12).QuestPopID(), 12u);
}

TEST_F(CharaDataTest, UnknownKaijuIsAnEmptyUnit) {
    for (auto unit : {Shared<CharaData>::Make(404, Rarity::Star_3, 1, 1, 1), Shared<CharaData>::Make(Row<DBCharaParam>())}) {
        EXPECT_FALSE(unit->CurrentParam());
        EXPECT_EQ(unit->Rarity(), Rarity::None);
        EXPECT_EQ(unit->UniqueSkill()->m_ID, 0u);
        EXPECT_EQ(unit->CommonSkill(0)->m_ID, 0u);
        EXPECT_FALSE(unit->IsSkillInheritChara());
    }
    EXPECT_TRUE(Logged("存在しないキャラID:404"));
    EXPECT_TRUE(Logged("キャラパラメータ=null"));
}

}  // namespace
