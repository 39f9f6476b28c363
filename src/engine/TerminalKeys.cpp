#include "engine/TerminalKeys.h"

#include <poll.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <utility>

#include "engine/Clock.h"

namespace engine {
namespace {

volatile std::sig_atomic_t s_Stopped = 0;

void Write(const std::string& codes) {
    if (write(STDOUT_FILENO, codes.data(), codes.size()) < 0) return;  // the terminal has gone, as its end of input tells
}

}  // namespace

TerminalKeys::TerminalKeys() {
    Enter();
    std::signal(SIGTSTP, [](int) { s_Stopped = 1; });
}
TerminalKeys::~TerminalKeys() {
    Leave();
    std::signal(SIGTSTP, SIG_DFL);
}
void TerminalKeys::Enter() {
    tcgetattr(STDIN_FILENO, &m_Before);
    termios keys = m_Before;
    keys.c_lflag &= ~static_cast<tcflag_t>(ICANON | ECHO);
    keys.c_cc[VMIN] = 1;
    keys.c_cc[VTIME] = 0;
    tcsetattr(STDIN_FILENO, TCSANOW, &keys);
    Write("\x1b[?1000h\x1b[?1006h");
}
void TerminalKeys::Leave() {
    Write("\x1b[?1006l\x1b[?1000l");
    tcsetattr(STDIN_FILENO, TCSANOW, &m_Before);
}

bool TerminalKeys::Read() {
    if (std::exchange(s_Stopped, 0)) {  // Ctrl-Z: the shell gets its terminal back, and the game later takes it again
        Leave();
        raise(SIGSTOP);
        Enter();
    }
    pollfd in{STDIN_FILENO, POLLIN, 0};
    if (poll(&in, 1, 0) <= 0) return !m_IsEnd;
    char buffer[512];
    ssize_t n = read(STDIN_FILENO, buffer, sizeof buffer);
    if (n <= 0) return false;
    for (ssize_t i = 0; i < n; ++i) Type(buffer[i]);
    return !m_IsEnd;
}

void TerminalKeys::Type(char c) {
    constexpr char Escape = 27, EndOfInput = 4, Clear = 21, Erase = 127, Backspace = 8;
    if (c == Escape) {
        m_Escape = c;
    } else if (!m_Escape.empty()) {
        m_Escape += c;
        bool isBegun = m_Escape.size() == 2 && (c == '[' || c == 'O');
        if (!isBegun && c >= '@' && c <= '~') Report(std::exchange(m_Escape, ""));
    } else if (c == '\n' || c == '\r') {
        m_Lines += std::exchange(m_Typed, "") + '\n';
    } else if (c == EndOfInput) {
        m_IsEnd |= m_Typed.empty();
    } else if (c == Clear) {
        m_Typed.clear();
    } else if (c == Erase || c == Backspace) {
        while (!m_Typed.empty() && (m_Typed.back() & 0xC0) == 0x80) m_Typed.pop_back();
        if (!m_Typed.empty()) m_Typed.pop_back();
    } else if (static_cast<unsigned char>(c) >= ' ') {
        m_Typed += c;
    }
}

void TerminalKeys::Report(const std::string& sequence) {
    constexpr float Held = 0.5f;  // seconds
    constexpr int Left = 0, WheelUp = 64, WheelDown = 65;
    int button = 0, column = 0, row = 0;
    char end = 0;
    if (std::sscanf(sequence.c_str(), "\x1b[<%d;%d;%d%c", &button, &column, &row, &end) != 4) return;
    double now = Time::RealtimeSinceStartup();
    if (button == WheelUp || button == WheelDown) m_Click = Click{column, row, false, button == WheelUp ? -1 : 1};
    else if (button == Left && end == 'M') m_PressedAt = now;
    else if (button == Left && end == 'm') m_Click = Click{column, row, now - m_PressedAt >= static_cast<double>(Held)};
}

std::optional<TerminalKeys::Click> TerminalKeys::TakeClick() { return std::exchange(m_Click, {}); }
std::optional<std::string> TerminalKeys::TakeLine() {
    size_t end = m_Lines.find('\n');
    if (end == m_Lines.npos) return {};
    std::string line = m_Lines.substr(0, end);
    m_Lines.erase(0, end + 1);
    return line;
}

}  // namespace engine
