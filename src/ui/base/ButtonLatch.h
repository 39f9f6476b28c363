// Command buttons whose owner asks once a frame. A press shows from the end of its frame on, for one frame; presses in
// two frames on end count once.
#pragma once
#include <array>

template <class BtnKind>
class ButtonLatch {
public:
    void Press(BtnKind kind) { m_IsBtnBuff[static_cast<size_t>(kind)] = true; }
    bool IsTrig(BtnKind kind) const { return static_cast<size_t>(kind) < Count && m_IsBtnTrig[static_cast<size_t>(kind)]; }
    void Clear() { *this = {}; }
    void Update() {  // late in every frame
        for (size_t i = 0; i < Count; ++i) m_IsBtnTrig[i] = m_IsBtnBuff[i] && !m_IsBtnPrev[i];
        m_IsBtnPrev = m_IsBtnBuff;
        m_IsBtnBuff = {};
    }

private:
    static constexpr size_t Count = static_cast<size_t>(BtnKind::Num);
    std::array<bool, Count> m_IsBtnBuff{}, m_IsBtnTrig{}, m_IsBtnPrev{};
};
