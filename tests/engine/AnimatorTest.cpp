// When a state begins and when it counts as ended: screens wait for that.
#include "TestWorld.h"
#include "engine/Animator.h"
#include "engine/Describe.h"

using engine::Animator;

namespace {

// Layer 0 gets idle and in, layer 1 gets top and roar: the fourth value of a state is its layer.
// Nothing is played here, so each layer begins in the first state listed for it.
engine::Ref<Animator> MakeAnimator() {
    auto controller = std::make_shared<engine::AnimatorController>();
    controller->States = {{"idle", 1, true}, {"in", 0.5f}, {"top", 1, false, 1}, {"roar", 1, false, 1, {}, "anm_roar_01"}};
    controller->Layers = {"Base Layer", "Over"};
    auto a = engine::SceneObject::Make("a")->Add<Animator>();
    a->Controller = controller;
    return a;
}
float TimeOf(const engine::Ref<Animator>& a) { return a->CurrentState().normalizedTime; }

// A Play takes effect at the next frame's evaluation, so the test looks before and after a frame.
// With a length of 0.5, a frame of 0.25 moves the normalized time by 0.5.
TEST(AnimatorTest, NobodyTakesTheOldEndForTheNewOne) {
    auto a = MakeAnimator();
    a->Play("in");
    EXPECT_TRUE(a->CurrentState().IsName("idle"));
    Frames(1, 0.25f);
    EXPECT_TRUE(a->CurrentState().IsName("in"));
    EXPECT_EQ(TimeOf(a), 0);  // the evaluation that switches reports the start
    Frames(1, 0.25f);
    EXPECT_FLOAT_EQ(TimeOf(a), 0.5f);
    Frames(5, 0.25f);
    // A state that does not loop rests at exactly 1, however many frames follow.
    EXPECT_EQ(TimeOf(a), 1);
    a->Play("in");
    // Until the next frame a replayed state reads above 1, which tells it from one that rests at
    // its end.
    EXPECT_GT(TimeOf(a), 1);
    Frames(1, 0.25f);
    EXPECT_EQ(TimeOf(a), 0);
}

TEST(AnimatorTest, LoopsGoOnAndUnknownStatesEndSoon) {
    auto a = MakeAnimator();
    Frames(5, 0.3f);
    // Five frames of 0.3 on a length of 1: a loop counts on past 1 instead of wrapping, and the
    // first state loses no frame to a switch.
    EXPECT_FLOAT_EQ(TimeOf(a), 1.5f);
    EXPECT_TRUE(a->CurrentState().loop);
    a->SetTrigger("no such state");
    Frames(30);
    EXPECT_TRUE(a->CurrentState().IsName("no such state"));
    EXPECT_EQ(TimeOf(a), 1);
}

// The first frame switches to the state and reports its start, so just the second one counts:
// 0.125 / 0.5 = 0.25, times the speed and, unless the animator is unscaled, the time scale.
TEST(AnimatorTest, FollowsItsSpeedAndClock) {
    struct Case {
        float speed, timeScale;
        bool unscaled;
        float after;  // a quarter of the state's length
    };
    for (auto& c :
         {Case{1, 1, false, 0.25f}, {2, 1, false, 0.5f}, {0, 1, false, 0}, {1, 0, false, 0}, {1, 0, true, 0.25f}, {1, 2, false, 0.5f}}) {
        auto a = MakeAnimator();
        a->Speed = c.speed;
        a->UnscaledTime = c.unscaled;
        engine::Time::TimeScale(c.timeScale);
        a->Play("in", 0, 0);
        Frames(1, 0.125f);
        Frames(1, 0.125f);
        EXPECT_FLOAT_EQ(TimeOf(a), c.after) << c.speed << " " << c.timeScale << " " << c.unscaled;
    }
}

TEST(AnimatorTest, LayersPlayApartAndHidingForgetsThem) {
    auto a = MakeAnimator();
    int layer = a->LayerIndex("Over");
    ASSERT_EQ(layer, 1);
    EXPECT_EQ(a->LayerIndex("Under"), -1);
    // The hash is made of layer and state name. The last argument is the normalized time to start
    // at, which the switching frame reports unchanged.
    a->Play(Animator::Hash("Base Layer", "in"), 0, 0.5f);
    a->Play(12345);  // a hash that nobody knows
    Frames(1);
    EXPECT_EQ(a->CurrentState().hash, Animator::Hash("Base Layer", "in"));
    EXPECT_EQ(TimeOf(a), 0.5f);
    EXPECT_TRUE(a->CurrentState(layer).IsName("top"));
    a->Play("roar");  // in whatever layer has it
    Frames(1);
    EXPECT_TRUE(a->CurrentState().IsName("in"));
    EXPECT_EQ(a->CurrentState(layer).clip, "anm_roar_01");
    // Hiding drops the playing states, so the animator starts again from idle and not from in.
    a->Owner().SetActive(false);
    a->Play("in");  // while hidden: lost
    a->Owner().SetActive(true);
    Frames(1);
    EXPECT_TRUE(a->CurrentState().IsName("idle"));
}

// One that no content describes has the layers that are asked for.
TEST(AnimatorTest, LayersAreThereByNameWithoutContent) {
    auto a = engine::SceneObject::Make("row")->Add<Animator>();
    a->Play("Own");
    // Index 0 belongs to Base Layer even when another name is asked for first, and the same name
    // gives the same index again.
    int arrow = a->LayerIndex("Arrow");
    EXPECT_EQ(a->LayerIndex("Base Layer"), 0);
    EXPECT_EQ(a->LayerIndex("Arrow"), arrow);
    a->Play("Up", arrow);
    Frames(1);
    EXPECT_TRUE(a->CurrentState().IsName("Own"));
    EXPECT_TRUE(a->CurrentState(arrow).IsName("Up"));
}

TEST(AnimatorTest, KeysMoveTheObjectAndAnotherControllerBeginsAnew) {
    auto flight = std::make_shared<engine::AnimatorController>();
    // Each key holds a time in seconds, a position and a z scale, blended linearly. After 0.5
    // seconds, halfway from the first key to the second, x is 2 and the z scale is 20 + 40 / 2 =
    // 40.
    flight->States = {{"fly", 2, false, 0, {{0, {0, 0, 0}, 20}, {1, {4, 0, 0}, 60}, {2, {4, 8, 0}, 60}}}};
    auto a = MakeAnimator();
    a->Play("in");
    Frames(3, 0.25f);
    EXPECT_EQ(a->Place().LocalPosition().x, 0);
    a->Controller = flight;
    // A new controller counts at once, without the frame that a Play needs.
    EXPECT_TRUE(a->CurrentState().IsName("fly"));
    EXPECT_EQ(TimeOf(a), 0);
    Frames(2, 0.25f);
    EXPECT_FLOAT_EQ(a->Place().LocalPosition().x, 2);
    EXPECT_FLOAT_EQ(a->Place().LocalScale().z, 40);
    Frames(20, 0.25f);
    EXPECT_FLOAT_EQ(a->Place().LocalPosition().y, 8);
}

// A window shows itself with an animation of its parts.
class Opener : public engine::Component {
    COMPONENT(Opener, engine::Component)
    void OnEnable() override {
        // The search takes in the component's own object too: the test expects it of the animator
        // beside this one.
        for (auto& a : Owner().GetAllBelow<Animator>()) a->Play("in");
    }
};
DESCRIBE(Opener) {}

// The hook runs inside SetActive(true), while the window and its part are only just being shown,
// and its Play must not be lost to that. The second round repeats it after hiding, which forgets
// the states.
TEST(AnimatorTest, AParentsEnableHookPlaysWhatIsShownWithIt) {
    auto window = engine::SceneObject::Make("window", {}, false);
    window->Add<Opener>();
    auto beside = window->Add<Animator>();
    auto below = engine::SceneObject::Make("part", window)->Add<Animator>();
    for (int time = 0; time < 2; ++time) {
        window->SetActive(true);
        Frames(1);
        EXPECT_TRUE(beside->CurrentState().IsName("in"));
        EXPECT_TRUE(below->CurrentState().IsName("in"));
        window->SetActive(false);
    }
}

}  // namespace
