// The state machine of every screen, window, unit and manager, over its owner's enumeration.
//
//     m_State.Add(STATE::IN, [this] { State_In(); });
//     m_State.Set(STATE::IN);
//     m_State.Update(dt);   // once a frame
//
// Set takes effect for GetState and Is1stUpdate at once; the callbacks change at the next Update. `force1stUpdate` is
// for callbacks that begin their own state anew: from a routine or another object it runs the first update twice.
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <stdexcept>
#include <unordered_map>

template <class T>
class TState {
public:
    using Callback = std::function<void()>;

    // A state is registered once; a second registration throws and the first stays.
    void Add(T state, Callback main) { Add(state, nullptr, std::move(main), nullptr); }
    void Add(T state, Callback enter, Callback main) { Add(state, std::move(enter), std::move(main), nullptr); }
    void Add(T state, Callback enter, Callback main, Callback exit) {
        auto actions = std::make_shared<Actions>(Actions{std::move(enter), std::move(main), std::move(exit)});
        if (!m_Func.emplace(static_cast<int>(state), std::move(actions)).second) throw std::logic_error("a state was registered twice");
        m_ReqActionsReset = true;
    }

    // force1stUpdate is for a callback that selects its own state anew, to repeat the work of the first update. Any other
    // Set brings that by itself; forced from outside, as by a routine, the first update runs twice.
    void Set(T state, int step = 0, bool force1stUpdate = false) {
        m_PrevState = m_State;
        m_State = state;
        m_StepTime = 0;
        m_Step = step;
        m_PrevStep = 0;
        m_Force1stUpdate = force1stUpdate;
        if (!m_StillUpdate || force1stUpdate) m_1stUpdate = true;
        if (m_State != m_PrevState) m_ReqActionsReset = true;
    }

    void Update(float time) {
        m_ElapseTime = time;
        if (m_ReqActionsReset) {
            auto it = m_Func.find(static_cast<int>(m_State));
            m_Actions = it == m_Func.end() ? nullptr : it->second;
            m_ReqActionsReset = false;
            m_Time = 0;
            m_1stUpdate = true;
        }
        if (!m_Actions) return;
        Running running(*this);
        auto& [enter, main, exit] = *running.actions;
        if (m_1stUpdate && enter) enter();
        if (main) main();
        if (m_ReqActionsReset && exit) exit();
        m_Time += time;
        m_StepTime += time;
        m_1stUpdate = m_Force1stUpdate;
        m_Force1stUpdate = false;
    }

    bool IsUpdating() const { return m_StillUpdate; }  // one of its callbacks runs
    bool Is1stUpdate() const { return m_1stUpdate; }
    T GetState() const { return m_State; }
    T GetPrevState() const { return m_PrevState; }
    bool Is(T state) const { return m_State == state; }
    bool Is(T state, int step) const { return m_State == state && m_Step == step; }
    float Time() const { return m_Time; }          // since the state's callbacks were bound
    float StepTime() const { return m_StepTime; }  // since the last change of state or step
    float ElapseTime() const { return m_ElapseTime; }
    int Step() const { return m_Step; }
    void Step(int value) {
        m_PrevStep = m_Step;
        m_StepTime = 0;
        m_Step = value;
    }
    int PrevStep() const { return m_PrevStep; }

private:
    using Actions = std::array<Callback, 3>;  // enter, main, exit
    // Ends the update also when a callback throws, and keeps the callbacks that run.
    struct Running {
        explicit Running(TState& s) : state(s), actions(s.m_Actions) { state.m_StillUpdate = true; }
        ~Running() { state.m_StillUpdate = false; }
        TState& state;
        std::shared_ptr<Actions> actions;
    };
    T m_PrevState{}, m_State{};
    int m_Step = 0, m_PrevStep = 0;
    float m_Time = 0, m_StepTime = 0, m_ElapseTime = 0;
    bool m_1stUpdate = true, m_Force1stUpdate = false, m_StillUpdate = false, m_ReqActionsReset = true;
    std::unordered_map<int, std::shared_ptr<Actions>> m_Func;
    std::shared_ptr<Actions> m_Actions;
};
