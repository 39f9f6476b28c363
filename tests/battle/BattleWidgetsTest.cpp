// Parts of the battle's display on their own.
#include "TestWorld.h"
#include "battle/ui/UIBattleObjectPopupSkill.h"
#include "battle/ui/UIBattleOptionCtrl.h"
#include "battle/ui/UIBattleVsScreen.h"
#include "battle/ui/UITeamMember.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "ui/MakeWidget.h"

using engine::Driver;
using namespace UIBattle;

// ---- Before the battle

struct VsScreenTest : testing::Test {
    engine::Ref<UIBattleVsScreen> screen = MakeWidget<UIBattleVsScreen>();
    void SetUp() override {
        screen->InScreen("訓練", "港を[LF]守れ", "敵の全滅", "・味方の全滅\n・5ターン経過", "相手チーム", {"ガウラ", "メルド"});
    }
};

TEST_F(VsScreenTest, TellsOfTheBattleUntilItMayLeave) {
    ASSERT_TRUE(Driver::WaitUntil([&] { return screen->IsLoopEnd(); }, 10));
    for (auto text : {"訓練", "港を", "守れ", "敵の全滅", "・5ターン経過", "ガウラ", "メルド", "NOW LOADING"})
        EXPECT_TRUE(Driver::Sees(text)) << text;
    Driver::Wait(10);
    EXPECT_TRUE(Driver::Sees("相手チーム"));
    EXPECT_FALSE(screen->IsEnd());
    screen->OutScreen();
    EXPECT_TRUE(Driver::WaitUntil([&] { return screen->IsEnd(); }, 10));
    EXPECT_FALSE(Driver::Sees("相手チーム"));
}
TEST_F(VsScreenTest, LeavesBeforeItHasCome) {
    screen->OutScreen();
    EXPECT_TRUE(Driver::WaitUntil([&] { return screen->IsEnd(); }, 10));
}

// ---- In the battle

TEST(BattleOptionsTest, TheModeDecidesWhatCanBePressed) {
    using Kind = UIBattleOptionCtrl::BTN_KIND;
    using Mode = UIBattleOptionCtrl::DISP_MODE;
    auto bar = MakeWidget<UIBattleOptionCtrl>();
    auto enabled = [&](Mode mode) {
        bar->ChangeDispMode(mode);
        Frames(1);
        std::string kinds;
        for (int i = 0; i < Idx(Kind::Num); ++i)
            if (bar->IsBtnEnable(static_cast<Kind>(i))) kinds += Str(i);
        return kinds;
    };
    EXPECT_EQ(enabled(Mode::OPERATION_PHASE), "012");
    EXPECT_EQ(enabled(Mode::FIELD), "012346");
    EXPECT_EQ(enabled(Mode::ATTACK_PREDICTION), "4") << "an attack can still be left to the computer";
    EXPECT_EQ(enabled(Mode::FULL_SCREEN), "45");
    EXPECT_EQ(enabled(Mode::TUTORIAL), "");
    EXPECT_EQ(enabled(Mode::FIELD), "") << "who is led through a battle stays led";
    EXPECT_EQ(enabled(Mode::TUTORIAL2), "4");
}

TEST(TeamMemberTest, SkillsOfTwoOfAKindHaveNamesOfTheirOwn) {
    DB::DBCharaParam kaiju;
    kaiju.m_Id = 7;
    kaiju.m_Code = "KJ007";
    kaiju.m_Name = "ヴォルガ";
    GameDataMgr::I()->SetTable<DB::DBCharaParam>({kaiju});
    for (int place : {1, 3}) {
        auto member = MakeWidget<UITeamMember>();
        member->Init(place, {.BaseData = {.m_ID = "KJ007"}}, true);
        member->EnableSkillButton(true);
    }
    Frames(1);
    for (auto name : {"P2 ヴォルガのスキル", "P4 ヴォルガのスキル"}) EXPECT_TRUE(Driver::Sees(name)) << name;
}

TEST(TeamMemberTest, ALongPressTakesASecond) {
    auto member = MakeWidget<UITeamMember>();
    member->Init(0, {}, true);
    int clicks = 0, holds = 0;
    member->Ref_Button->OnClick.Add([&] { ++clicks; });
    member->Ref_Button->m_OnLongPress.Add([&] { ++holds; });
    for (auto [seconds, isLong] : {std::pair(0.9f, 0), {1.1f, 1}}) {
        EXPECT_TRUE(Driver::Tap(&member->Ref_Button->Owner(), seconds));
        EXPECT_EQ(std::pair(clicks, holds), std::pair(1, isLong)) << seconds;
    }
}

TEST(SkillTextTest, TellsWhatASkillDoes) {
    using Skill::Effect;
    struct {
        Effect effect;
        int value;
        std::string up, down;
    } cases[] = {{Effect::Attack, 0, "攻撃力アップ", "攻撃力ダウン"},
                 {Effect::DamageDown, 0, "ダメージダウン", "ダメージアップ"},
                 {Effect::Seal, 1, "", "移動封印"},
                 {Effect::Seal, 7, "", "復活無効"},
                 {Effect::ResistSeal, 8, "必殺技封印耐性", ""},
                 {Effect::ResistStatusAliment, 1, "毒耐性アップ", "毒耐性ダウン"},
                 {Effect::ResistStatusAliment, 0, "", ""},
                 {Effect::Summon, 9, "召喚", "召喚"},
                 {Effect::InactiveCommonSkill, 1, "継承スキル無効化\n攻撃", "継承スキル無効化\n攻撃"}};
    for (auto& c : cases) {
        DB::DBSkillEffect data{.m_Effect = c.effect, .m_EffectValue = c.value};
        EXPECT_EQ(UIBattleObjectPopupSkill::GetEffectString(true, data), c.up) << Idx(c.effect);
        EXPECT_EQ(UIBattleObjectPopupSkill::GetEffectString(false, data), c.down) << Idx(c.effect);
    }
}
