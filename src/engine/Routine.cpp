#include "engine/Routine.h"

#include "engine/Clock.h"

namespace engine {
namespace {
bool s_EndOfFrame = false;

double Now(RoutineWait::Kind kind) {
    switch (kind) {
        case RoutineWait::Scaled: return Time::Now();
        case RoutineWait::Unscaled: return Time::UnscaledNow();
        case RoutineWait::Real: return Time::RealtimeSinceStartup();
        default: return 0;
    }
}
}  // namespace

RoutineWait::RoutineWait(Kind k, float seconds) : kind(k), until(Now(k) + static_cast<double>(seconds)) {}

bool RoutineWait::IsOver() const {
    if (kind == Start) return true;
    if (kind == End || s_EndOfFrame) return kind == End && s_EndOfFrame;
    if (kind == Work) return work->IsDone();
    return Now(kind) >= until;
}

Routine::Routine(Promise* p) : m_P(p) { ++m_P->refs; }
Routine::Routine(const Routine& o) : m_P(o.m_P) {
    if (m_P) ++m_P->refs;
}
Routine::~Routine() {
    if (m_P && --m_P->refs == 0) m_P->handle.destroy();
}

bool Routine::IsDone() const { return !m_P || m_P->handle.done(); }
void Routine::SetEndOfFrame(bool on) { s_EndOfFrame = on; }

bool Routine::WaitsForEndOfFrame() const {
    if (IsDone()) return false;
    return m_P->inner ? m_P->inner->WaitsForEndOfFrame() : m_P->wait.kind == RoutineWait::End;
}

bool Routine::Step() {
    Routine keep = *this;  // it may drop or replace what holds it
    bool goesOn = keep.Advance();
    if (keep.m_P && keep.m_P->error) std::rethrow_exception(std::exchange(keep.m_P->error, {}));
    return goesOn;
}
bool Routine::Advance() {
    if (IsDone()) return false;
    Routine keep = *this;
    Promise& p = *m_P;
    if (p.running) return true;
    struct Running {
        bool& on;
        ~Running() { on = false; }
    } running{p.running = true};
    if (p.inner ? !p.inner->Advance() : p.wait.IsOver()) p.handle.resume();
    if (!keep.IsDone()) return true;
    p.keep = nullptr;  // whoever holds the routine may be what it keeps
    return false;
}

}  // namespace engine
