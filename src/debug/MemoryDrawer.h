// How much memory the client holds, and the most that was seen.
#pragma once
#include "debug/Screen.h"
#include "engine/Device.h"

class MemoryDrawer {
public:
    std::string Text() {
        s64 now = engine::Device::HeapSize();
        m_MaxUsedMemSize = std::max(m_MaxUsedMemSize, now);
        constexpr float MegaBytes = 1.0f / 1048576;
        return Str("GC peak ", Test::OneDecimal(static_cast<float>(m_MaxUsedMemSize) * MegaBytes), " MB  GC curr ",
                   Test::OneDecimal(static_cast<float>(now) * MegaBytes), " MB");
    }

private:
    s64 m_MaxUsedMemSize = -1;
};
