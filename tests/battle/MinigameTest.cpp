// The games in which two units measure themselves.
#include "battle/minigame/GRXQTE.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "masterdata/enums/PlayerSide.h"
#include "masterdata/enums/Skill.h"
#include "player/ShippedData.h"
#include "units/KaijuModel.h"

using engine::Driver;

namespace {

class Contest : public engine::Component {
    COMPONENT(Contest, engine::Component)
    engine::Routine Run() { static_cast<void>(co_await GRXQTE_Main::Play(Skill::GRXQteType::CommandBattle, {}, &Owner(), {}, {})); }
};
DESCRIBE(Contest) {}

struct MinigameTest : ShippedData {};

TEST_F(MinigameTest, ColoursShowWhenTheyCanBeChosen) {
    auto canvas = engine::SceneObject::Make("Canvas");
    canvas->Add<engine::Canvas>();
    auto contest = canvas->Add<Contest>();
    contest->StartRoutine(contest->Run());
    Driver::Wait(0.5f);
    EXPECT_FALSE(Driver::Sees("未決定") || Driver::Find("赤"));
    ASSERT_TRUE(Driver::WaitUntil([] { return bool(Driver::Find("赤")); }, 2));
    EXPECT_TRUE(Driver::Tap("赤"));
}

}  // namespace
