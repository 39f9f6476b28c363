#include "core/Global.h"

#include <gtest/gtest.h>

#include "core/CopyrightDef.h"
#include "core/enums/EventPos.h"
#include "core/enums/EventType.h"
#include "core/enums/StatusAilment.h"
#include "core/enums/TreasureBoxKind.h"
#include "engine/Log.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBConstParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Chara.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/Diorama.h"
#include "masterdata/enums/HelpBigCategory.h"
#include "masterdata/enums/PlayerSide.h"
#include "masterdata/enums/Skill.h"
#include "units/CharaData.h"

namespace {

struct GlobalTest : testing::Test {
    GlobalTest() {
        m_OldSink = engine::log::SetSink([this](auto, std::string_view text, bool) { m_Log += text; });
    }
    ~GlobalTest() override {
        engine::log::SetSink(m_OldSink);
        engine::ResetSingletons();
    }
    // What was logged since the last call.
    std::string Logged() { return std::exchange(m_Log, ""); }

    std::string m_Log;
    engine::log::Sink m_OldSink;
};

template <class E>
E Set(std::initializer_list<E> members) {
    int bits = Idx(E::MultiOffset);
    for (E m : members) bits |= 1 << Idx(m);
    return E(bits);
}

}  // namespace

TEST_F(GlobalTest, SetsMeetOnlyInAMember) {
    using enum AttributeType;
    const AttributeType fireWater = Set({Fire, Water});
    EXPECT_TRUE(Global::IncludeAttributeAinB(Fire, fireWater));
    EXPECT_FALSE(Global::IncludeAttributeAinB(Wind, fireWater));
    EXPECT_TRUE(Global::IncludeAttributeAinB(Set({Water, Wind}), fireWater));
    EXPECT_FALSE(Global::IncludeAttributeAinB(Set({Wind, Earth}), fireWater));  // the mark of a set is no member

    const auto power = Set({CompatibilityType::Power}), both = Set({CompatibilityType::Power, CompatibilityType::Speed});
    EXPECT_FALSE(Global::IncludeCompatibilityTypeAinB_All(power, both));
    EXPECT_TRUE(Global::IncludeCompatibilityTypeAinB_All(both, power));
    EXPECT_TRUE(Global::IncludeCompatibilityTypeAinB_All(CompatibilityType::Power, power));
}

TEST_F(GlobalTest, EachSideBelongsToOneOfTwoCamps) {
    const std::pair<PlayerSide, PlayerSide> cases[] = {
        {PlayerSide::None, PlayerSide::Enemy},
        {PlayerSide::Player, PlayerSide::Player},
        {PlayerSide::NPC_3rdFriend, PlayerSide::Enemy},
        {PlayerSide::NPC_EnemyTarget, PlayerSide::Player},
        {PlayerSide::NPC_PlayerTarget, PlayerSide::Enemy},
    };
    for (auto [side, camp] : cases) EXPECT_EQ(Global::BisectPlayerSide(side), camp) << NameOf(side);
    EXPECT_EQ(Logged(), "");
    EXPECT_EQ(Global::BisectPlayerSide(PlayerSide::Num), PlayerSide::Enemy);
    EXPECT_EQ(Logged(), "Invalid PlayerSide");
}

TEST_F(GlobalTest, Events) {
    const std::pair<EventType, EventPos> positions[] = {
        {EventType::RareCharaPickup, EventPos::DnaQuest},
        {EventType::GrowthSupport, EventPos::LimitedTimeQuest},
        {EventType::CampaignMission, EventPos::None},
        {EventType::StrengthenSuperSuccessRate_100, EventPos::LaboStrengthen},
        {EventType::Num, EventPos::None},
        {EventType(-1), EventPos::None},
    };
    for (auto [type, pos] : positions) EXPECT_EQ(Global::GetEventPos(type), pos) << NameOf(type);

    EXPECT_TRUE(Global::IsEventTypeCharaExp(EventType::DnaQuestCharaExp_x2));
    EXPECT_FALSE(Global::IsEventTypeCharaExp(EventType::MaterialQuestExp_x2));
    EXPECT_TRUE(Global::IsEventTypeStamina(EventType::DnaQuestStamina_1l2));
    EXPECT_EQ(Global::GetEventBonusRateText(EventType::StrengthenSuccessRate_x4), "4倍");
    EXPECT_EQ(Global::GetEventBonusRateText(EventType::MainQuestStamina_1l2), "");
    EXPECT_EQ(Logged(), "Unsupported event :MainQuestStamina_1l2");
}

TEST_F(GlobalTest, ValuesOutsideATableAreHarmless) {
    EXPECT_EQ(Global::GetRarityStr(Rarity::Star_6), "★6");
    EXPECT_EQ(Global::GetHelpTitleName(HelpBigCategory::Tower), "探査");
    EXPECT_EQ(Global::GetStatusAilmentStr(StatusAilment::Paralysis), "麻痺");
    EXPECT_EQ(Global::GetStatusAilmentCategory(StatusAilment::Obeying), StatusAilmentCategory::Limit);
    for (int outside : {-1, 12}) {
        EXPECT_EQ(Global::GetRarityStr(Rarity(outside)), "");
        EXPECT_EQ(Global::GetHelpTitleName(HelpBigCategory(outside)), "");
        EXPECT_EQ(Global::GetStatusAilmentStr(StatusAilment(outside)), "");
        EXPECT_EQ(Global::GetStatusAilmentCategory(StatusAilment(outside)), StatusAilmentCategory::Damage);
        EXPECT_EQ(Global::GetDioramaItmePutNumMax(DioramaItemType(outside)), 0u);
    }
}

TEST_F(GlobalTest, DioramaLimitsStandInTheConstTable) {
    GameDataMgr::I()->SetTable<DB::DBConstParam>(
        {{Idx(ConstCategory::DioramaPutLimit_Base), 1}, {Idx(ConstCategory::DioramaPutLimit_PostEffect), 8}});
    EXPECT_EQ(Global::GetDioramaItmePutNumMax(DioramaItemType::None), 1u);
    EXPECT_EQ(Global::GetDioramaItmePutNumMax(DioramaItemType::Base), 1u);
    EXPECT_EQ(Global::GetDioramaItmePutNumMax(DioramaItemType::PostEffect), 8u);
}

TEST_F(GlobalTest, CommonSkillSlots) {
    int expected = 0;
    for (int count : {0, 0, 1, 1, 2, 3, 4}) EXPECT_EQ(Global::GetCommonSkillUnlockCount(Rarity(expected++)), count);
    EXPECT_EQ(Global::GetCommonSkillUnlockCount(Rarity::Num), 0);
    EXPECT_EQ(Logged(), "Invalid CommonSkillUnlockRarity :Num");
    EXPECT_EQ(Global::GetCommonSkillUnlockRarity(6), Rarity::Star_1);
    EXPECT_FALSE(Global::IsCommonSkillUnlocked(nullptr, -1));
    EXPECT_EQ(Logged(), "Invalid CommonSkillIndex :6Invalid CommonSkillIndex :-1");
}

TEST_F(GlobalTest, TheUniqueSkillOpensTheFifthSlot) {
    DB::DBCharaParam param;
    auto chara = Shared<CharaData>::Make(Row<DB::DBCharaParam>(&param));
    using enum Skill::UniqueSkillStep;
    const struct {
        int level;
        bool isUnlocked;
        Skill::UniqueSkillStep step;
    } cases[] = {{10, false, Normal}, {11, true, Upgrade}, {12, true, Awakening}, {13, true, Normal}};
    for (auto& c : cases) {
        chara->UniqueSkill(Shared<CharaData::SkillParam>::Make(1, c.level));
        EXPECT_EQ(Global::IsCommonSkillUnlocked(chara, 4), c.isUnlocked) << c.level;
        EXPECT_EQ(Global::GetUniqueSkillStep(chara), c.step) << c.level;
    }
    EXPECT_FALSE(Global::IsCommonSkillUnlocked(chara, 5));  // that one opens by the parameter board
    EXPECT_EQ(Global::GetUniqueSkillStep(nullptr), Normal);
}

TEST_F(GlobalTest, ShownNumbersAreCapped) {
    EXPECT_EQ(Global::GetDispStaminaMaxIfExceed(u64(1) << 32), 999u);
    EXPECT_EQ(Global::GetDispCharaPossessionMaxIfExceed(-5), -5);
}

TEST(CopyrightDef, FourLineBreaksFollowEachNotice) {
    const std::string& text = CopyrightDef::s_Copyright;
    EXPECT_TRUE(text.starts_with("\n©"));
    EXPECT_NE(text.find("含まれています。\n\n\n\n■"), text.npos);
    EXPECT_TRUE(text.ends_with("です。\n\n\n\n"));
}
