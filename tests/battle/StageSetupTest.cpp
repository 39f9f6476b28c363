// What a stage's scene brings with it, and what a battle does without a stage.
#include "battle/flow/BattleControlLoader.h"
#include "battle/flow/FallbackStage.h"
#include "engine/Driver.h"
#include "player/ShippedData.h"
#include "units/StageParam.h"

using StageSetupTest = ShippedData;

TEST_F(StageSetupTest, TheControlContentsStandBelowTheirLoader) {
    auto loader = engine::SceneObject::Make("BattleControl")->Add<BattleControlLoader>();
    ASSERT_TRUE(engine::Driver::WaitUntil([&] { return bool(loader->BattleControlRoot()); }, 5));
    EXPECT_EQ(loader->BattleControlRoot()->Parent(), engine::Ref(&loader->Owner()));
}

TEST_F(StageSetupTest, ABattleWithoutAStageHasOne) {
    auto stage = LoadFallbackStage();
    ASSERT_TRUE(stage);
    auto cells = stage->MakeCells();
    auto start = cells.GetPointFromPos(stage->GetStartPos(cells, PlayerSide::Player, 0).Pos);
    EXPECT_FALSE(cells.IsAttributeAny(start, GridMap::Attribute::NOT_ENTER));
}
