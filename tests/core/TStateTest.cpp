// The machine behind every screen: what runs in which update, and what its clocks tell.
#include "core/TState.h"

#include "TestWorld.h"

namespace {

enum class S { A, B, Idle };

struct Machine : TState<S> {
    Machine() {
        Add(S::A, [this] { Note("a+"); }, [this] { Note("a"); }, [this] { Note("a-"); });
        Add(S::B, [this] { Note("b+"); }, [this] { Note("b"); }, [this] { Note("b-"); });
    }
    void Note(const std::string& what) {
        ran += what + ' ';
        if (what == on && then) std::exchange(then, nullptr)();
    }
    // What one update of a second runs.
    std::string Run() {
        Update(1);
        return std::exchange(ran, "");
    }
    void On(std::string what, std::function<void()> act) {
        on = std::move(what);
        then = std::move(act);
    }
    std::string ran, on;
    std::function<void()> then;
};

TEST(TState, EntersOnceAndLeavesOnlyFromWithin) {
    Machine m;
    EXPECT_EQ(m.Run(), "a+ a ");
    EXPECT_EQ(m.Run(), "a ");
    m.Set(S::B);  // from outside the old state is not told
    EXPECT_TRUE(m.Is1stUpdate());
    EXPECT_EQ(m.Run(), "b+ b ");

    m.On("b", [&] { m.Set(S::A, 3); });
    EXPECT_EQ(m.Run(), "b b- ");
    EXPECT_EQ(m.GetState(), S::A);
    EXPECT_EQ(m.GetPrevState(), S::B);
    EXPECT_TRUE(m.Is(S::A, 3));
    m.On("a+", [&] { m.Set(S::B); });
    EXPECT_EQ(m.Run(), "a+ a a- ");
}

TEST(TState, TheSameStateBeginsAnewOnlyByForce) {
    Machine m;
    m.Run();
    m.On("a", [&] { m.Set(S::A); });
    m.Run();
    EXPECT_EQ(m.Run(), "a ");
    m.On("a", [&] { m.Set(S::A, 0, true); });
    m.Run();
    EXPECT_EQ(m.Run(), "a+ a ");
    EXPECT_EQ(m.Time(), 5);  // it went on all the while
    m.Set(S::B, 0, true);    // from outside it counts twice
    EXPECT_EQ(m.Run() + m.Run() + m.Run(), "b+ b b+ b b ");
}

TEST(TState, ClocksOfStateAndStep) {
    Machine m;
    m.Run();
    m.Run();
    m.Step(2);
    m.Run();
    m.Step(5);
    EXPECT_EQ(m.PrevStep(), 2);
    EXPECT_EQ(m.Time(), 3);
    EXPECT_EQ(m.StepTime(), 0);
    m.On("a", [&] { m.Set(S::B); });
    m.Run();
    EXPECT_EQ(m.StepTime(), 1);  // the frame of the change counts
    EXPECT_EQ(m.PrevStep(), 0);

    m.Set(S::Idle);
    EXPECT_EQ(m.Run(), "");
    EXPECT_EQ(m.Time(), 0);
    EXPECT_EQ(m.ElapseTime(), 1);
    EXPECT_TRUE(m.Is1stUpdate());
}

TEST(TState, AStateIsRegisteredOnce) {
    Machine m;
    EXPECT_THROW(m.Add(S::A, [] {}), std::logic_error);
    EXPECT_EQ(m.Run(), "a+ a ");
    m.On("a", [] { throw std::runtime_error("broken"); });
    EXPECT_THROW(m.Run(), std::runtime_error);
    m.Set(S::B);  // counts as a change from outside again
    m.ran.clear();
    EXPECT_EQ(m.Run(), "b+ b ");
}

}  // namespace
