// A long action as one function that waits in between:
//
//     Routine Screen::Ask() {
//         co_await GameUtil::I()->CommonYesNoWindow("本当に？", canvas, {});
//         co_await Seconds(0.5f);
//     }
//
// Calling it runs nothing; starting it (Component::StartRoutine), awaiting it, or stepping it by hand
// runs it to its first wait. Parameters by value, since it outlives the call; no capturing lambda.
#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/Object.h"

namespace engine {

struct NextFrame {};
struct EndOfFrame {};  // after the late hooks of this frame
struct Seconds {
    float s;
};  // of scaled time
struct UnscaledSeconds {
    float s;
};  // time that a pause does not stop
struct RealSeconds {
    float s;
};

// A load, a request: what is begun now and done in a later frame.
class Operation : public Object {
public:
    virtual bool IsDone() const = 0;
};

class [[nodiscard]] Routine {
public:
    struct promise_type;
    Routine() = default;
    Routine(const Routine& o);
    Routine(Routine&& o) noexcept : m_P(std::exchange(o.m_P, nullptr)) {}
    Routine& operator=(Routine o) noexcept {
        std::swap(m_P, o.m_P);
        return *this;
    }
    ~Routine();  // the last holder drops the locals, at the next wait when it is running

    // Runs to the next wait, awaited routines first. False once it has ended. What it threw comes out here.
    bool Step();
    bool IsDone() const;  // also when there is none
    bool IsNone() const { return !m_P; }
    bool WaitsForEndOfFrame() const;
    static void SetEndOfFrame(bool on);  // the frame loop tells which of its two steps this is

private:
    explicit Routine(promise_type* p);
    promise_type* m_P = nullptr;
};

struct RoutineWait {
    enum Kind { Start, Frame, End, Scaled, Unscaled, Real, Work } kind = Start;
    double until = 0;
    std::shared_ptr<const Operation> work;
    RoutineWait() = default;
    RoutineWait(Kind k, float seconds = 0);
    bool IsOver() const;
};

struct Routine::promise_type {
    promise_type() = default;
    // A method that runs as a routine keeps the memory of the object it belongs to.
    template <class Self, class... A>
    explicit promise_type(Self& self, A&...) {
        if constexpr (std::is_base_of_v<Object, std::remove_const_t<Self>>) keep = self.weak_from_this().lock();
    }
    struct Suspend : std::suspend_always {};
    struct Inner {  // another routine: its end lets the outer one go on in the same frame
        Routine routine;
        promise_type& outer;
        bool await_ready() { return !routine.IsNone() && !routine.Step(); }
        void await_suspend(std::coroutine_handle<>) {
            outer.inner = routine.IsNone() ? nullptr : &routine;
            outer.wait = RoutineWait(RoutineWait::Frame);
        }
        void await_resume() { outer.inner = nullptr; }
    };
    struct Working {
        promise_type& outer;
        bool ready;
        bool await_ready() const { return ready; }
        void await_suspend(std::coroutine_handle<>) {}
        void await_resume() { outer.wait.work = nullptr; }
    };

    Routine get_return_object() { return Routine(this); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    Suspend await_transform(NextFrame) { return Wait(RoutineWait::Frame); }
    Suspend await_transform(EndOfFrame) { return Wait(RoutineWait::End); }
    Suspend await_transform(Seconds w) { return Wait(RoutineWait::Scaled, w.s); }
    Suspend await_transform(UnscaledSeconds w) { return Wait(RoutineWait::Unscaled, w.s); }
    Suspend await_transform(RealSeconds w) { return Wait(RoutineWait::Real, w.s); }
    Inner await_transform(Routine r) { return {std::move(r), *this}; }
    // What is done already costs no frame; none costs one.
    Working await_transform(std::shared_ptr<const Operation> work) {
        wait = RoutineWait(work ? RoutineWait::Work : RoutineWait::Frame);
        wait.work = std::move(work);
        return {*this, wait.work && wait.work->IsDone()};
    }

    int refs = 0;
    bool running = false;
    Routine* inner = nullptr;
    RoutineWait wait;
    std::shared_ptr<const Object> keep;
    std::exception_ptr error;

private:
    Suspend Wait(RoutineWait::Kind kind, float seconds = 0) {
        wait = RoutineWait(kind, seconds);
        return {};
    }
};

// A started routine. May outlive it; stopping one that has ended does nothing.
class RoutineHandle {
public:
    struct Run;  // the scheduler's record
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<Run> run) : m_Run(std::move(run)) {}
    bool IsRunning() const;
    void Stop();

private:
    std::weak_ptr<Run> m_Run;
};

}  // namespace engine
