// Command buttons whose owner asks once a frame. A press is told throughout the next frame, and only there, whatever becomes of the
// widget; of presses in frames on end the first one counts.
#pragma once
#include <array>

#include "engine/Clock.h"

template <class BtnKind>
class ButtonLatch {
public:
    void Press(BtnKind kind) {
        auto& [counted, last] = m_Presses[static_cast<size_t>(kind)];
        int now = engine::Time::FrameCount();
        if (last < now - 1) counted = now;
        last = now;
    }
    bool IsTrig(BtnKind kind) const { return m_Presses[static_cast<size_t>(kind)].counted == engine::Time::FrameCount() - 1; }

private:
    struct Presses {
        int counted = -2, last = -2;  // in which frames
    };
    std::array<Presses, static_cast<size_t>(BtnKind::Num)> m_Presses;
};
