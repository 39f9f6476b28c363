#include "battle/flow/BattleCamera.h"

#include "TestWorld.h"
#include "engine/Input.h"

// A tap must hit what the player saw when his finger came down.
TEST(BattleCameraTest, OnlyAFingerThatMovesTurnsItAway) {
    auto object = engine::SceneObject::Make("Camera");
    object->Add<engine::Camera>();
    auto camera = object->Add<BattleCamera>();
    camera->controlable(true);
    camera->ChangeFocusPos({camera->m_ParamDefault.TransMax.x + 3, 0, 0}, false);  // a unit near the edge
    Frames(60);
    auto seen = object->Place().Position();
    engine::Input::Press({.on = {}, .at = {100, 100}});
    Frames(3);
    EXPECT_LT((object->Place().Position() - seen).Length(), 0.001f);
    engine::Input::Move(engine::Vector2(140, 100));
    Frames(1);
    EXPECT_LT(object->Place().Position().x, seen.x);
    engine::Input::Release();
}
