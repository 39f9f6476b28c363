// The games in which two units measure themselves.
#include "battle/minigame/GRXQTE.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Driver.h"
#include "engine/Input.h"
#include "masterdata/enums/PlayerSide.h"
#include "masterdata/enums/Skill.h"
#include "player/ShippedData.h"
#include "units/KaijuModel.h"

using engine::Driver;

namespace {

class Contest : public engine::Component {
    COMPONENT(Contest, engine::Component)
    engine::Routine Run(Skill::GRXQteType type) { static_cast<void>(co_await GRXQTE_Main::Play(type, {}, &Owner(), {}, {})); }
};
DESCRIBE(Contest) {}

struct MinigameTest : ShippedData {
    static void Begin(Skill::GRXQteType type) {
        auto canvas = engine::SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        auto contest = canvas->Add<Contest>();
        contest->StartRoutine(contest->Run(type));
    }
};

TEST_F(MinigameTest, AGaugeIsSeenAndStopped) {
    Begin(Skill::GRXQteType::SpeedBattle);
    ASSERT_TRUE(Driver::WaitFor("自分 ■■", 5) && engine::Input::IsTapAwaited());
    Driver::TapScreen();
    auto shown = [] {
        for (auto& item : Driver::Look())
            if (item.text.starts_with("自分")) return item.text;
        return std::string();
    };
    std::string stopped = shown();
    Driver::Wait(0.3f);
    EXPECT_EQ(shown(), stopped);
}

TEST_F(MinigameTest, EachTapCountsForThePlayer) {
    Begin(Skill::GRXQteType::AttackBattle);
    ASSERT_TRUE(Driver::WaitUntil(engine::Input::IsTapAwaited, 5) && Driver::Sees("自分 100"));
    for (int i = 0; i < 3; ++i) Driver::TapScreen();
    EXPECT_TRUE(Driver::Sees("自分 160"));
}

TEST_F(MinigameTest, ColoursShowWhenTheyCanBeChosen) {
    Begin(Skill::GRXQteType::CommandBattle);
    Driver::Wait(0.5f);
    EXPECT_FALSE(Driver::Sees("未決定") || Driver::Find("赤"));
    ASSERT_TRUE(Driver::WaitUntil([] { return bool(Driver::Find("赤")); }, 2));
    EXPECT_TRUE(Driver::Tap("赤"));
    EXPECT_TRUE(Driver::WaitFor("（赤）", 20));  // the end tells what was chosen
}

// However fast the battle is: these are seconds of the player's.
TEST_F(MinigameTest, ColoursStayInSightInAFastBattle) {
    engine::Time::TimeScale(4);
    Begin(Skill::GRXQteType::CommandBattle);
    ASSERT_TRUE(Driver::WaitFor("成功", 20));
    Driver::Wait(1);
    EXPECT_TRUE(Driver::Sees("成功"));
    engine::Time::TimeScale(1);
}

}  // namespace
