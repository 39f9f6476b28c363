#include "units/KaijuModel.h"

#include "TestWorld.h"
#include "units/TestUnits.h"

using State = KaijuModel::MoveState;

namespace {

class KaijuModelTest : public testing::Test {
protected:
    Shared<GridMap::Cells> cells = Shared<GridMap::Cells>::Make(4, 3);
    engine::Ref<KaijuModel> unit;

    void SetUp() override {
        TestUnits().Load();
        unit = engine::SceneObject::Make("model")->Add<KaijuModel>();
        auto setup = unit->SetupCharaDataAsync(TestUnits::Data(), false, false);
        while (setup.Step()) Frames(1);
        unit->InitStatus();
        unit->SetVisible(true);
    }
};

TEST_F(KaijuModelTest, WalksCellByCell) {
    unit->Place().SetPosition(cells->GetPosFromPoint({0, 0}));
    unit->FixedGridPoint = {0, 0};
    ASSERT_TRUE(unit->StartMoveGrid(cells, {0, 0}, {1, 1}));
    Frames(30);  // the second of two cells, in the fifth tenth of a second
    EXPECT_EQ(unit->GetMoveState(), State::MoveGrid);
    EXPECT_EQ(unit->GetGridPoint(), GridMap::Point2(1, 0));
    EXPECT_EQ(unit->MoveEndGridPoint, GridMap::Point2(1, 1));
    EXPECT_NEAR(unit->Place().EulerAngles().y, 180, 0.1f);
    Frames(21);
    EXPECT_EQ(unit->GetMoveState(), State::MoveGridEnd);
    EXPECT_NEAR(engine::Vector3::Distance(unit->Place().Position(), cells->GetPosFromPoint({1, 1})), 0, 0.001f);
    EXPECT_EQ(unit->GetGridPoint(), GridMap::Point2(0, 0));  // the battle says where it stands
    EXPECT_FALSE(unit->StartMoveGrid(cells, {1, 1}, {1, 1}));
}

TEST_F(KaijuModelTest, TheDeadVanishUnlessSomethingAwaitsThem) {
    unit->Stat().AwaitRevival();
    unit->ChangeMoveToDeath(true, true);
    Frames(150);
    EXPECT_TRUE(unit->IsVisible() && unit->IsDead());
    unit->Stat().EndRevival();
    Frames(1);
    EXPECT_FALSE(unit->IsVisible());
}

TEST_F(KaijuModelTest, ComesBackFromACutSceneAsItWas) {
    unit->Place().SetPosition({3, 0, 2});
    unit->ChangeMove(State::MoveGridEnd);
    auto stage = engine::SceneObject::Make("stage");
    unit->EnterCutScene();
    unit->Owner().SetParent(stage);
    unit->Place().SetPosition({50, 9, 0});
    Frames(2);
    EXPECT_EQ(unit->GetMoveState(), State::CutScene);
    unit->ExitCutScene();
    EXPECT_EQ(unit->Place().Position(), engine::Vector3(3, 0, 2));
    EXPECT_FALSE(unit->Owner().Parent());
    EXPECT_EQ(unit->GetMoveState(), State::MoveGridEnd);
}

}  // namespace
