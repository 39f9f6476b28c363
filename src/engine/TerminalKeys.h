// What a person types and clicks in a terminal. While it lives the terminal passes on every key at once, and the mouse, if it
// has one; afterwards it is as it was.
#pragma once
#include <termios.h>

#include <optional>
#include <string>

namespace engine {

class TerminalKeys {
public:
    struct Click {
        int column = 0, row = 0;  // from 1
        bool isHeld = false;
        int wheel = 0;  // -1 up, 1 down
    };
    TerminalKeys();
    ~TerminalKeys();

    // Reads what there is, without waiting. False at the end of the input.
    bool Read();
    std::optional<Click> TakeClick();
    std::optional<std::string> TakeLine();
    bool HasLine() const { return m_Lines.find('\n') != m_Lines.npos; }
    const std::string& Typed() const { return m_Typed; }  // the line so far

private:
    void Enter();
    void Leave();
    void Type(char c);
    void Report(const std::string& sequence);  // "[<0;12;3M"
    termios m_Before{};
    std::string m_Typed, m_Lines, m_Escape;
    std::optional<Click> m_Click;
    double m_PressedAt = 0;
    bool m_IsEnd = false;
};

}  // namespace engine
