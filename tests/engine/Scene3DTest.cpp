// What a finger meets in the scene: boxes, nearest first, as the battle's cells and units.
#include "TestWorld.h"
#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/Graphics.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"
#include "engine/Template.h"

using engine::Driver;
using engine::Physics;
using engine::RaycastHit;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr float Cell = 1.5f;

// The position is the centre of the box, so a floor one unit high at y = -0.5 has its top at 0.
Ref<engine::BoxCollider> MakeBox(const Vector3& at, const Vector3& size) {
    auto box = SceneObject::Make("box")->Add<engine::BoxCollider>();
    box->Place().SetPosition(at);
    box->Size = size;
    return box;
}
// Steps back 20 units along its own view, so the origin lies in the middle of the screen at any
// pitch. The angles must be set first, as Forward depends on them.
Ref<engine::Camera> LookDown(float pitch) {
    auto camera = SceneObject::Make("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 30;
    camera->Place().SetEulerAngles({pitch, 0, 0});
    camera->Place().SetPosition(camera->Place().Forward() * -20);
    return camera;
}
// Rows are centred on multiples of Cell: row 1 begins at z = 0.75, where 0.75 / 1.5 + 0.5 = 1. The
// floor keeps this even below zero, where a bare cast would round towards zero.
int Row(const Vector3& p) { return static_cast<int>(std::floor(p.z / Cell + 0.5f)); }

TEST(Scene3DTest, ACellBehindAUnitIsTappedWhereItShows) {
    auto camera = LookDown(50);
    MakeBox({0, -0.5f, 0}, {100, 1, 100});
    // Stands on the floor and ends at z = 0.6375. The sight line to the middle of row 1 passes
    // there at a height of about 0.92, below the top at 1.2, so the unit hides it.
    auto unit = MakeBox({0, 0.6f, 0}, {1.275f, 1.2f, 1.275f});
    RaycastHit hit;
    auto pixel = camera->WorldToScreenPoint({0, 0, Cell});
    ASSERT_TRUE(Physics::Raycast(camera->ScreenPointToRay({pixel.x, pixel.y}), hit));
    ASSERT_EQ(hit.collider, unit);  // its middle is covered

    // Offers TapScene a flat box the size of the cell and a test for what a ray meets, so it can
    // choose another point of the cell when the middle is covered.
    auto tapRow = [&](int row, float seconds = 0) {
        return Driver::TapScene(
            {{0, 0, static_cast<float>(row) * Cell}, {Cell, 0, Cell}}, [&](auto& h) { return Row(h.point) == row; }, seconds);
    };
    Vector3 touched;
    double began = 0, held = 0;
    engine::World::I().Pumps.push_back([&] {  // sees the touches of the frame before
        if (engine::Input::Touches().empty()) return;
        auto& touch = engine::Input::Touches()[0];
        if (touch.Phase == engine::TouchPhase::Began) began = engine::Time::Now();
        // Grows as long as a touch is there, so after a tap it tells how long the finger stayed
        // down.
        held = engine::Time::Now() - began;
        if (Physics::Raycast(camera->ScreenPointToRay(touch.Position), hit)) touched = hit.point;
    });
    EXPECT_TRUE(tapRow(1));
    EXPECT_EQ(Row(touched), 1);
    EXPECT_LT(held, 0.2);
    EXPECT_TRUE(Driver::TapScene({{0, 0.6f, 0}, unit->Size}, [&](auto& h) { return h.collider == unit; }, 1.1f));
    EXPECT_GT(held, 1);
    EXPECT_FALSE(tapRow(40));  // beyond the screen
    // Covers the cells near the middle, so the tap must fail instead of landing on the roof. That
    // it works again once the roof is gone shows what stopped it.
    auto roof = MakeBox({0, 2, 0}, {9, 0.1f, 9});
    EXPECT_FALSE(tapRow(0));
    roof->Owner().DestroyNow();
    EXPECT_TRUE(tapRow(1));
    auto window = SceneObject::Make("window");
    window->Add<engine::Canvas>();
    // Takes touches over the whole screen, so a ray that would meet the cell is not enough for a
    // tap.
    window->Add<engine::TouchArea>()->Everywhere = true;
    EXPECT_FALSE(tapRow(1));
    // The pump refers to local variables of this test and must be gone before they are.
    engine::World::I().Pumps.pop_back();
}

TEST(Scene3DTest, WhatLiesBesideTheScreenIsDraggedIntoIt) {
    auto camera = LookDown(50);
    MakeBox({0, -0.5f, 0}, {200, 1, 200});
    Vector3 touched;
    engine::World::I().Pumps.push_back([&] {
        for (auto& touch : engine::Input::Touches()) {
            // Moves the camera against the finger, so the ground follows it as on a dragged map.
            // Without this, dragging could not bring a far row into view.
            camera->Place().SetPosition(camera->Place().Position() - Vector3(touch.Delta.x, 0, touch.Delta.y) * 0.02f);
            RaycastHit hit;
            if (Physics::Raycast(camera->ScreenPointToRay(touch.Position), hit)) touched = hit.point;
        }
    });
    // These rows lie 30 units ahead of and behind the middle, so each pass has to drag in the
    // opposite direction. The second check makes sure that the last touch landed on the row and
    // not only that TapScene said so.
    for (int row : {20, -20})
        EXPECT_TRUE(
            Driver::TapScene({{0, 0, static_cast<float>(row) * Cell}, {Cell, 0, Cell}}, [&](auto& h) { return Row(h.point) == row; }) &&
            Row(touched) == row);
    engine::World::I().Pumps.pop_back();
}

TEST(Scene3DTest, BoxesTurnAndScaleWithTheirObjects) {
    // Gives the distance along z to the first box, or -1 if the ray meets none.
    auto meets = [](const Vector3& from) {
        RaycastHit hit;
        return Physics::Raycast({from, {0, 0, 1}}, hit, 1000) ? hit.distance : -1;
    };
    auto box = MakeBox({0, 0, 10}, {2, 2, 2});
    EXPECT_FLOAT_EQ(meets({}), 9);
    EXPECT_FLOAT_EQ(meets({1.2f, 0, 0}), -1);
    EXPECT_FLOAT_EQ(meets({0, 0, 10}), -1);  // from inside it does not count
    box->Place().SetLocalEulerAngles({0, 45, 0});
    // Turned by 45 degrees, the box reaches sqrt(2), about 1.414, to the side. At x = 1.2 its face
    // lies 0.214 before the centre, so the ray meets it at about 9.786.
    EXPECT_NEAR(meets({1.2f, 0, 0}), 10 - (std::sqrt(2.0f) - 1.2f), 1e-4f);
    box->Place().SetLocalEulerAngles({});
    box->Place().SetLocalScale({2, 1, 3});
    // The scale doubles the half width to 2, so x = 1.2 is inside again, and triples the half
    // depth to 3: 10 - 3 = 7.
    EXPECT_FLOAT_EQ(meets({1.2f, 0, 0}), 7);
    // The empty braces are a scale of zero, not of one.
    box->Place().SetLocalScale({});
    EXPECT_FLOAT_EQ(meets({}), -1);  // shrunk to nothing
}

TEST(Scene3DTest, ACopyChangesOnlyItsOwnMaterial) {
    auto model = SceneObject::Make("model")->Add<engine::Renderer>();
    model->Materials = {std::make_shared<engine::Material>()};
    model->OwnMaterial().SetFloat("_Cut", 1);
    // The model already owns its material here. The copy must not take that over, or its changes
    // would show on the model.
    auto copy = engine::Instantiate(model);
    copy->OwnMaterial().SetFloat("_Cut", 2);
    // Asking again must give the same material; a fresh one would lose the _Cut set just before.
    copy->OwnMaterial().SetFloat("_Fade", 3);
    EXPECT_EQ(model->Materials[0]->GetFloat("_Cut"), 1);
    EXPECT_EQ(copy->Materials[0]->GetFloat("_Cut"), 2);
    EXPECT_EQ(copy->Materials[0]->GetFloat("_Fade"), 3);
}

TEST(Scene3DTest, BoxesAtOneSpotKeepTheirOrder) {
    Ref<engine::BoxCollider> boxes[] = {MakeBox({0, 0, 5}, {1, 1, 1}), MakeBox({0, 0, 5}, {1, 1, 1}), MakeBox({0, 0, 2}, {1, 1, 1})};
    auto hits = [] { return Physics::RaycastAll({{}, {0, 0, 1}}); };
    // Switching a box off and on must not move it behind its equal: boxes[0] still comes before
    // boxes[1], both after the nearer boxes[2].
    boxes[0]->SetEnabled(false);  // as while a part is selected
    EXPECT_EQ(hits().size(), 2u);
    boxes[0]->SetEnabled(true);
    ASSERT_EQ(hits().size(), 3u);
    EXPECT_EQ(hits()[0].collider, boxes[2]);
    EXPECT_EQ(hits()[1].collider, boxes[0]);
}

}  // namespace
