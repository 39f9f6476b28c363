/*
 * Runs scene objects frame by frame and compares the order in which their hooks and routines
 * report. Probe writes each hook to the shared list s_Calls, which Calls takes and empties, so a
 * test sees what happened since it last asked. Runner does the same for routines with a log of its
 * own. Frames moves the world on; hooks and routines can also run at once, inside SetActive,
 * DestroyNow or StartRoutine, and many checks rest on that difference.
 */
#include "TestWorld.h"
#include "engine/Describe.h"
#include "engine/Template.h"

using namespace engine;

namespace {

std::vector<std::string> s_Calls;

class Probe : public Component {
    COMPONENT(Probe, Component)
    std::string Tag;
    Ref<Probe> Other;
    void Note(const char* hook) { s_Calls.push_back(Tag + "." + hook); }
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
};
DESCRIBE(Probe) {
    FIELD(Tag);
    FIELD(Other).None();
}

// Creates the object inactive and switches it on last, so that Tag is set before create and enable
// are noted.
Ref<Probe> MakeProbe(const char* tag, const Ref<SceneObject>& parent = {}, bool active = true) {
    auto o = SceneObject::Make(tag, parent, false);
    auto p = o->Add<Probe>();
    p->Tag = tag;
    o->SetActive(active);
    return p;
}
std::vector<std::string> Calls() { return std::exchange(s_Calls, {}); }
using Names = std::vector<std::string>;

TEST(Scene, HooksRunParentFirstAndOnlyWhileActive) {
    // Drops what an earlier test may have left in the shared list.
    Calls();
    auto root = SceneObject::Make("root", {}, false);
    auto a = MakeProbe("a", root);
    MakeProbe("b", &a->Owner());
    EXPECT_EQ(Calls(), Names());
    // Both probes are active themselves and waited only for the root. Create and enable now run
    // for a before its child b; start waits for the next frame.
    root->SetActive(true);
    EXPECT_EQ(Calls(), Names({"a.create", "a.enable", "b.create", "b.enable"}));
    Frames(1);
    EXPECT_EQ(Calls(), Names({"a.start", "b.start", "a.frame", "b.frame", "a.late", "b.late"}));
    root->SetActive(false);
    Frames(1);
    EXPECT_EQ(Calls(), Names({"a.disable", "b.disable"}));
    root->Destroy();
    // Destroy only marks the object, so the reference holds until the frame has run.
    EXPECT_TRUE(a);
    Frames(1);
    EXPECT_FALSE(a);
    EXPECT_EQ(Calls(), Names({"a.destroy", "b.destroy"}));
}

TEST(Scene, PersistentObjectsComeFirstAndSurviveAChangeOfScene) {
    auto scene = MakeProbe("scene");
    auto kept = MakeProbe("kept");
    kept->Owner().Persist();
    // Uses up the start hooks, which would otherwise show up in the list checked below.
    Frames(1);
    Calls();
    // The change waits for the end of the frame: the old scene still gets its frame and late
    // hooks, then it is destroyed, and only then is the new one built.
    World::I().ChangeScene("next", [] { MakeProbe("new"); });
    Frames(1);
    EXPECT_EQ(Calls(), Names({"kept.frame", "scene.frame", "kept.late", "scene.late", "scene.disable", "scene.destroy", "new.create",
                              "new.enable"}));
    EXPECT_FALSE(scene);
    EXPECT_TRUE(kept);
    EXPECT_EQ(World::I().SceneName(), "next");
}

TEST(Scene, AnInstancePointsIntoItselfAndKeepsWhatLiesOutside) {
    auto outside = MakeProbe("outside");
    auto source = MakeProbe("source");
    auto inner = MakeProbe("inner", &source->Owner());
    source->Other = inner;
    inner->Other = outside;
    auto copy = Instantiate(Ref<SceneObject>(&source->Owner()))->Get<Probe>();
    EXPECT_EQ(copy->Owner().Name, "source(Clone)");
    EXPECT_EQ(copy->Tag, "source");
    // The copy's reference to inner now leads to the copy's own child, while the one to outside
    // still leads to the original target.
    EXPECT_EQ(&copy->Other->Owner(), copy->Owner().Child(0).Get());
    EXPECT_EQ(copy->Other->Other, outside);
}

TEST(Scene, WhatIsKeptForAnObjectStaysApartAfterItsEnd) {
    OrderedMap<Ref<Probe>, int> scores;
    auto a = MakeProbe("a"), b = MakeProbe("b");
    scores.Add(a, 1);
    scores.Add(b, 2);
    a->Owner().DestroyNow();
    b->Owner().DestroyNow();
    Frames(1);
    // Both keys are dead by now. If dead references counted as equal, the lookup for b could find
    // the entry of a.
    EXPECT_EQ(scores.Get(b), 2);
    EXPECT_TRUE(scores.Remove(a));
    EXPECT_EQ(scores.Count(), 1u);

    OrderedMap<Shared<int>, int> counts;
    auto one = Shared<int>::Make(7), alike = Shared<int>::Make(7);
    counts.Add(one, 1);
    // Shared keys go by identity: two holders of 7 are different keys, while a second handle to
    // the same one is equal.
    EXPECT_FALSE(counts.Contains(alike));
    EXPECT_TRUE(counts.Contains(Shared<int>(one)));
}

TEST(Scene, AnObjectKeepsItsPlaceInTheWorldUnderAnotherParent) {
    auto large = SceneObject::Make("large"), o = SceneObject::Make("o");
    large->Place().SetPosition({10, 0, 0});
    large->Place().SetLocalScale({2, 4, 1});
    o->Place().SetPosition({12, 4, 0});
    o->SetParent(large);
    // The world position (12, 4) less the parent's (10, 0) is (2, 4), and divided by the scale (2,
    // 4) it is (1, 1). The local scale becomes (0.5, 0.25, 1) to keep the world scale at 1.
    EXPECT_EQ(o->Place().LocalPosition(), Vector3(1, 1, 0));
    EXPECT_EQ(o->Place().LossyScale(), Vector3(1, 1, 1));
    // With false the local values stay and the place in the world changes, so they now appear as
    // world values.
    o->SetParent({}, false);
    EXPECT_EQ(o->Place().Position(), Vector3(1, 1, 0));
    EXPECT_EQ(o->Place().LossyScale(), Vector3(0.5f, 0.25f, 1));
}

// A part that is of no use here often removes itself in its first hook.
class Leaver : public Probe {
    COMPONENT(Leaver, Probe)
    void OnEnable() override {
        // Notes the hook first, so the list shows enable before the disable and destroy that the
        // next line sets off.
        Base::OnEnable();
        Owner().DestroyNow();
    }
    void OnDestroy() override {
        Base::OnDestroy();
        // Destroys an object that is already being destroyed; the destroy hook must still be noted
        // only once.
        Owner().DestroyNow();
    }
};
DESCRIBE(Leaver) {}

TEST(Scene, WhatDestroysItselfInAHookTakesNoTurnFromItsNeighbours) {
    auto root = SceneObject::Make("root", {}, false);
    SceneObject::Make("leaver", root)->Add<Leaver>()->Tag = "leaver";
    auto next = MakeProbe("next", root);
    Calls();
    // The leaver drops out of the child list while the root is walking it. A walk by plain index
    // would then pass over next.
    root->SetActive(true);
    EXPECT_EQ(Calls(), Names({"leaver.create", "leaver.enable", "leaver.disable", "leaver.destroy", "next.create", "next.enable"}));
    EXPECT_EQ(root->ChildCount(), 1u);
    root->DestroyNow();
    EXPECT_EQ(Calls(), Names({"next.disable", "next.destroy"}));
}

TEST(Scene, OneFailingHookStopsNeitherTheFrameNorTheNext) {
    class Careless : public Probe {
    public:
        // Other was never set, so this fails in each frame, before anything is noted.
        void OnFrame() override { Other->Tag = "x"; }
    };
    g_ExpectFailures = true;
    SceneObject::Make("careless")->Add<Careless>();
    auto other = MakeProbe("other");
    Frames(1);
    Calls();
    Frames(1);
    // The failing part has no tag, hence ".late": its own later hook still runs. The two failures
    // come from the two frames.
    EXPECT_EQ(Calls(), Names({"other.frame", ".late", "other.late"}));
    EXPECT_EQ(g_Failures.size(), 2u);
}

TEST(Scene, AFailingHandlerIsNamedByItsLineAndStopsNoOther) {
    g_ExpectFailures = true;
    int calls = 0;
    Event<> event;
    event.Add([] { throw std::runtime_error("no use"); });
    // A failure is reported with the line on which its handler was added, so this must stay
    // directly below that line.
    std::string line = "SceneTest.cpp:" + std::to_string(__LINE__ - 1);
    event.Add([&] { ++calls; });
    event.Invoke();
    EXPECT_EQ(calls, 1);
    ASSERT_EQ(g_Failures.size(), 1u);
    EXPECT_NE(g_Failures[0].find(line), std::string::npos) << g_Failures[0];
}

// ---- Routines ----------------------------------------------------------------------------------

class Runner : public Component {
    COMPONENT(Runner, Component)
    Names log;
    Routine Inner(int frames) {
        log.push_back("in");
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        log.push_back("out");
    }
    Routine Outer(int frames) {
        // The outer routine goes on only once the inner one has ended, in the same frame.
        co_await Inner(frames);
        log.push_back("after");
    }
    Routine HidesItself() {
        co_await NextFrame();
        // Hiding the object ends its routines, but this one first runs on to its next wait.
        Owner().SetActive(false);
        log.push_back("still here");
        co_await NextFrame();
        log.push_back("never");
    }
    Routine Waits() {
        co_await Seconds(0.1f);
        log.push_back("awake");
        co_await EndOfFrame();
        log.push_back("end");
    }
    Routine Replaces() {
        // Drops the handle of the routine that is running at this moment, which has to stay intact
        // until it returns.
        held = Routine();
        log.push_back("goes on");
        co_return;
    }
    // Writes to the log when the routine that holds it is taken down, which shows that an
    // abandoned wait is cleaned up.
    struct Local {
        Names& log;
        ~Local() { log.push_back("dropped"); }
    };
    Wait<std::string> Answer(int frames, bool fails) {
        Local local{log};
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        // With zero frames this throws before the first wait, so a failure must also come out of a
        // routine that never paused.
        if (fails) throw std::runtime_error("no answer");
        co_return "an answer";
    }
    Routine Ask(int frames, bool fails) { log.push_back(co_await Answer(frames, fails)); }
    Routine AskWithCare(int frames) {
        try {
            co_await Ask(frames, true);
        } catch (const std::runtime_error& e) { log.push_back(e.what()); }
    }
    Routine held;
};
DESCRIBE(Runner) {}

TEST(Routine, AnInnerOneThatEndsLetsTheOuterGoOnInTheSameFrame) {
    auto r = SceneObject::Make("r")->Add<Runner>();
    // A routine runs at once up to its first wait; with no frames to wait for, it ends inside
    // StartRoutine.
    r->StartRoutine(r->Outer(0));
    EXPECT_EQ(r->log, Names({"in", "out", "after"}));
    r->log.clear();
    r->StartRoutine(r->Outer(2));
    Frames(1);
    EXPECT_EQ(r->log, Names({"in"}));
    Frames(1);
    EXPECT_EQ(r->log, Names({"in", "out", "after"}));
}

TEST(Routine, AnAnswerOrAFailureComesOutOfTheWait) {
    auto r = SceneObject::Make("r")->Add<Runner>();
    g_ExpectFailures = true;
    // Zero frames end inside StartRoutine, two frames end from the frame loop; both ways must give
    // the same log.
    for (int frames : {0, 2}) {
        r->StartRoutine(r->Ask(frames, false));
        Frames(frames);
        EXPECT_EQ(std::exchange(r->log, {}), Names({"dropped", "an answer"}));
        r->StartRoutine(r->AskWithCare(frames));
        Frames(frames);
        EXPECT_EQ(std::exchange(r->log, {}), Names({"dropped", "no answer"}));
        // A failure that the asking routine catches is not reported.
        EXPECT_TRUE(g_Failures.empty());
        auto failing = r->StartRoutine(r->Ask(frames, true));
        // An uncaught failure names the line that started the routine, so these two lines must
        // stay together.
        std::string line = "SceneTest.cpp:" + std::to_string(__LINE__ - 1);
        Frames(frames);
        EXPECT_FALSE(failing.IsRunning());
        EXPECT_EQ(std::exchange(r->log, {}), Names({"dropped"}));
        ASSERT_EQ(g_Failures.size(), 1u);
        EXPECT_NE(g_Failures[0].find(line), std::string::npos) << g_Failures[0];
        // The next pass expects to begin without failures.
        g_Failures.clear();
    }
}

TEST(Routine, AWaitEndsWithWhoeverAsked) {
    auto r = SceneObject::Make("r")->Add<Runner>();
    auto stopped = r->StartRoutine(r->Ask(5, false));
    stopped.Stop();
    Frames(1);
    // Stopping the asker also drops the answer it was waiting for, and with it the Local inside.
    EXPECT_EQ(std::exchange(r->log, {}), Names({"dropped"}));
    r->StartRoutine(r->Ask(5, false));
    r->Owner().SetActive(false);
    // Nine frames are more than the five asked for, so a wait that lived on would have logged its
    // answer by now.
    Frames(9);
    EXPECT_EQ(r->log, Names({"dropped"}));
}

TEST(Routine, EndsWithItsObjectButNeverInTheMiddle) {
    auto r = SceneObject::Make("r")->Add<Runner>();
    auto handle = r->StartRoutine(r->HidesItself());
    Frames(3);
    EXPECT_EQ(r->log, Names({"still here"}));
    EXPECT_FALSE(handle.IsRunning());
    // Starting on a hidden object runs nothing, not even the part before the first wait, and
    // leaves a message in the log.
    r->StartRoutine(r->Outer(0));
    EXPECT_EQ(r->log.size(), 1u);
    EXPECT_TRUE(Logged("hidden object"));
}

TEST(Routine, WaitsInScaledTimeAndForTheEndOfTheFrame) {
    auto r = SceneObject::Make("r")->Add<Runner>();
    r->StartRoutine(r->Waits());
    Time::TimeScale(0);
    // At a time scale of zero these frames add nothing to the 0.1 seconds waited for.
    Frames(30);
    EXPECT_TRUE(r->log.empty());
    Time::TimeScale(1);
    Frames(7);
    EXPECT_EQ(r->log, Names({"awake", "end"}));
}

TEST(Routine, ThatHasEndedKeepsNobodyAlive) {
    auto r = SceneObject::Make("r")->Add<Runner>();
    // Watches the object without keeping it alive.
    std::weak_ptr<Object> memory = r->shared_from_this();
    r->held = r->Outer(1);
    // Step returns true while the routine still waits and false once it has ended.
    EXPECT_TRUE(r->held.Step());
    Frames(1);
    EXPECT_FALSE(r->held.Step());
    r->Owner().DestroyNow();
    Frames(1);
    // The ended routine lies inside the object it ran on. If it still held that object, the two
    // would keep each other alive.
    EXPECT_TRUE(memory.expired());
}

TEST(Routine, MayDropWhatHoldsIt) {
    auto r = SceneObject::Make("r")->Add<Runner>();
    r->held = r->Replaces();
    // The routine empties held from within, during this very step, and must still finish and
    // report that it has ended.
    EXPECT_FALSE(r->held.Step());
    EXPECT_EQ(r->log, Names({"goes on"}));
}

}  // namespace
