// A long action as one function that waits in between:
//
//     Routine Screen::Ask() {
//         if (!co_await UICommon::Ask(canvas, {"本当に？"})) co_return;
//         co_await Seconds(0.5f);
//     }
//
// Calling it runs nothing; starting it (Component::StartRoutine), awaiting it, or stepping it by hand
// runs it to its first wait. Parameters by value, since it outlives the call; no capturing lambda.
// It keeps the memory of the object whose method it is, so an object that holds such a routine of its
// own drops it in OnDestroy.
//
// What a caller must know at the end is a Wait<T>; who awaits it can't overlook the answer:
//
//     Wait<bool> Screen::Fetch() { ... co_return true; }
//     if (!co_await Fetch()) co_return;
//
// An exception comes out of the co_await that waits for it. What nobody catches ends the whole chain and is logged
// with the line that started it.
#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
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

template <class T>
class Wait;

class [[nodiscard]] Routine {
public:
    struct Promise;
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
    template <class T>
    friend class Wait;
    explicit Routine(Promise* p);
    bool Advance();  // as Step, but what it threw stays with it
    Promise* m_P = nullptr;
};

struct RoutineWait {
    enum Kind { Start, Frame, End, Scaled, Unscaled, Real, Work } kind = Start;
    double until = 0;
    std::shared_ptr<const Operation> work;
    RoutineWait() = default;
    RoutineWait(Kind k, float seconds = 0);
    bool IsOver() const;
};

struct Routine::Promise {
    Promise() = default;
    Promise(const Promise&) = delete;
    // A method that runs as a routine keeps the memory of the object it belongs to.
    template <class Self, class... A>
    explicit Promise(Self& self, A&...) {
        if constexpr (std::is_base_of_v<Object, std::remove_const_t<Self>>) keep = self.weak_from_this().lock();
    }
    struct Suspend : std::suspend_always {};
    struct Inner {  // another routine: its end lets the outer one go on in the same frame
        Routine routine;
        Promise& outer;
        bool await_ready() { return !routine.IsNone() && !routine.Advance(); }
        void await_suspend(std::coroutine_handle<>) {
            outer.inner = routine.IsNone() ? nullptr : &routine;
            outer.wait = RoutineWait(RoutineWait::Frame);
        }
        void await_resume() {
            outer.inner = nullptr;
            if (!routine.IsNone() && routine.m_P->error) std::rethrow_exception(std::exchange(routine.m_P->error, {}));
        }
    };
    template <class T>
    struct InnerWithResult;
    struct Working {
        Promise& outer;
        bool ready;
        bool await_ready() const { return ready; }
        void await_suspend(std::coroutine_handle<>) {}
        void await_resume() { outer.wait.work = nullptr; }
    };

    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }

    Suspend await_transform(NextFrame) { return Until(RoutineWait::Frame); }
    Suspend await_transform(EndOfFrame) { return Until(RoutineWait::End); }
    Suspend await_transform(Seconds w) { return Until(RoutineWait::Scaled, w.s); }
    Suspend await_transform(UnscaledSeconds w) { return Until(RoutineWait::Unscaled, w.s); }
    Suspend await_transform(RealSeconds w) { return Until(RoutineWait::Real, w.s); }
    Inner await_transform(Routine r) { return {std::move(r), *this}; }
    template <class T>
    InnerWithResult<T> await_transform(Wait<T> w);
    // What is done already costs no frame; none costs one.
    Working await_transform(std::shared_ptr<const Operation> work) {
        wait = RoutineWait(work ? RoutineWait::Work : RoutineWait::Frame);
        wait.work = std::move(work);
        return {*this, wait.work && wait.work->IsDone()};
    }

    std::coroutine_handle<> handle;
    int refs = 0;
    bool running = false;
    Routine* inner = nullptr;
    RoutineWait wait;
    std::shared_ptr<const Object> keep;
    std::exception_ptr error;

private:
    Suspend Until(RoutineWait::Kind kind, float seconds = 0) {
        wait = RoutineWait(kind, seconds);
        return {};
    }
};

struct Routine::promise_type : Promise {
    using Promise::Promise;
    Routine get_return_object() {
        handle = std::coroutine_handle<promise_type>::from_promise(*this);
        return Routine(this);
    }
    void return_void() {}
};

// A routine with a result. Only another routine can await it, and only once.
template <class T>
class [[nodiscard]] Wait {
public:
    struct promise_type : Routine::Promise {
        using Routine::Promise::Promise;
        Wait get_return_object() {
            handle = std::coroutine_handle<promise_type>::from_promise(*this);
            return Wait(this);
        }
        void return_value(T value) { result = std::move(value); }
        std::optional<T> result;
    };
    Wait(Wait&&) noexcept = default;
    Wait& operator=(Wait&&) noexcept = default;

private:
    friend struct Routine::Promise;
    explicit Wait(promise_type* p) : m_Routine(p) {}
    Routine m_Routine;
};

template <class T>
struct Routine::Promise::InnerWithResult : Inner {
    [[nodiscard]] T await_resume() {
        Inner::await_resume();
        if (routine.IsNone()) ThrowNone(typeid(Wait<T>));
        return std::move(static_cast<typename Wait<T>::promise_type*>(routine.m_P)->result.value());
    }
};
template <class T>
Routine::Promise::InnerWithResult<T> Routine::Promise::await_transform(Wait<T> w) {
    return {{std::move(w.m_Routine), *this}};
}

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
