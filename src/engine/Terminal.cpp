#include "engine/Terminal.h"

#include <poll.h>
#include <sys/ioctl.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <iostream>

#include "engine/Clock.h"
#include "engine/Convert.h"
#include "engine/Device.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"
#include "engine/World.h"

namespace engine {
namespace {

volatile std::sig_atomic_t s_Interrupted = 0;

// While it lives, Ctrl-C and a request to end only ask for the end, also while a command is awaited.
class SignalGuard {
public:
    SignalGuard() {
        s_Interrupted = 0;
        struct sigaction ask{}, ignore{};
        ask.sa_handler = [](int) { s_Interrupted = 1; };
        ignore.sa_handler = SIG_IGN;
        sigaction(SIGINT, &ask, &m_Before[0]);
        sigaction(SIGTERM, &ask, &m_Before[1]);
        sigaction(SIGPIPE, &ignore, &m_Before[2]);
    }
    ~SignalGuard() {
        sigaction(SIGINT, &m_Before[0], nullptr);
        sigaction(SIGTERM, &m_Before[1], nullptr);
        sigaction(SIGPIPE, &m_Before[2], nullptr);
    }

private:
    struct sigaction m_Before[3];
};

constexpr char Help[] =
    "a number taps; hold 3; type 2 text; slide 4 0.5; scroll [1], scroll -1; tap (the open screen); back; "
    "wait 2; page 2; help; quit";

// Breaks a text into lines of a width, between any two characters.
void Wrap(const std::string& text, int width, std::vector<std::string>& lines) {
    std::string line;
    int used = 0;
    for (char32_t c : CodePoints(text)) {
        int w = DisplayWidth(c);
        if (used + w > width) {
            lines.push_back(std::exchange(line, "     "));
            used = 5;
        }
        AppendCodePoint(line, c);
        used += w;
    }
    lines.push_back(line);
}

// Cuts off the first word and the blanks behind it.
std::string TakeWord(std::string& text) {
    std::string word = text.substr(0, text.find(' '));
    text = Trim(text.substr(word.size()));
    return word;
}

}  // namespace

void Terminal::Run() {
    m_IsTerminal = isatty(STDIN_FILENO) && isatty(STDOUT_FILENO);
    SignalGuard signals;
    m_IsTerminal ? Play() : PlayScript();
    Device::Pause(true);  // whoever wants to save before the end does it now
    World::I().Frame();
}

// ---- What is seen --------------------------------------------------------------------------------

std::vector<std::string> Terminal::Draw() {
    std::vector<std::string> lines;
    m_Widgets.clear();
    for (auto& item : Driver::Look()) {
        std::string state = item.state.empty() ? "" : " (" + item.state + ")";
        if (item.kind == "scene") {
            lines.push_back(item.text);
        } else if (item.kind == "text") {
            Wrap("     " + item.text + state, m_Width, lines);
        } else if (item.IsWidget()) {
            m_Widgets.push_back(item);
            Wrap(Str("[", PadLeft(static_cast<int>(m_Widgets.size()), 2), "] ", item.text, state), m_Width, lines);
        } else {
            Wrap(" --  " + item.text + state, m_Width, lines);
        }
    }
    return lines;
}

void Terminal::Show() {
    auto lines = Draw();
    if (!m_IsTerminal) {
        if (lines == m_Shown && m_Answer.empty()) return;
        if (lines != m_Shown) {
            std::cout << std::string(static_cast<size_t>(m_Width), '-') << '\n';
            for (auto& l : lines) std::cout << l << '\n';
        }
        if (!m_Answer.empty()) std::cout << "> " << m_Answer << '\n';
        std::cout << std::flush;
        m_Shown = std::move(lines);
        m_Answer.clear();
        return;
    }
    winsize size{};
    if (ioctl(STDOUT_FILENO, TIOCGWINSZ, &size) == 0 && size.ws_col > 20 && size.ws_row > 4) {
        if (m_Width != size.ws_col || m_Height != size.ws_row) m_Shown.clear();
        m_Width = size.ws_col;
        m_Height = size.ws_row;
    }
    // The last two rows are an answer and the prompt.
    size_t rows = static_cast<size_t>(m_Height - 2), pages = std::max<size_t>(1, (lines.size() + rows - 1) / rows);
    m_Page = std::clamp(m_Page, 0, static_cast<int>(pages) - 1);
    size_t first = static_cast<size_t>(m_Page) * rows;
    std::vector<std::string> screen(lines.begin() + static_cast<std::ptrdiff_t>(std::min(first, lines.size())),
                                    lines.begin() + static_cast<std::ptrdiff_t>(std::min(first + rows, lines.size())));
    screen.resize(rows);
    std::string more = pages > 1 ? Str("page ", m_Page + 1, "/", pages, "  ") : "";
    screen.push_back(more + (m_Answer.empty() ? "help: what can be typed" : m_Answer));
    std::string out;
    for (size_t i = 0; i < screen.size(); ++i) {
        if (i < m_Shown.size() && m_Shown[i] == screen[i]) continue;
        out += Str("\x1b[", i + 1, ";1H\x1b[2K", FitWidth(screen[i], std::min(DisplayWidth(screen[i]), m_Width)));
    }
    if (m_Shown.empty()) out = Str("\x1b[2J", out, "\x1b[", m_Height, ";1H> ");
    else if (!out.empty()) out = "\0337" + out + "\0338";  // what is being typed stays where it is
    std::cout << out << std::flush;
    m_Shown = std::move(screen);
}

// ---- What is done --------------------------------------------------------------------------------

// By its number, its label, or its label and its row: "remove Ann".
Ref<SceneObject> Terminal::Widget(const std::string& words) const {
    if (auto n = ParseNumber<int>(words))
        return *n >= 1 && static_cast<size_t>(*n) <= m_Widgets.size() ? m_Widgets[static_cast<size_t>(*n) - 1].object : nullptr;
    auto widget = Driver::Find(words);
    for (size_t at = words.find(' '); !widget && at != words.npos; at = words.find(' ', at + 1))
        widget = Driver::Find(words.substr(0, at), Trim(words.substr(at)));
    return widget;
}

bool Terminal::Do(const std::string& line) {
    std::string rest = Trim(line), command = TakeWord(rest), second = rest, first = TakeWord(second);
    m_Answer.clear();
    bool reached = true;
    if (command.empty() || command.starts_with('#')) return true;
    if (command == "quit") {
        m_Quit = true;
    } else if (command == "help") {
        m_Answer = Help;
        for (auto& [name, act] : Driver::Commands()) m_Answer += "; " + name;
    } else if (command == "back") {
        Driver::Back();
    } else if (command == "tap" && rest.empty()) {
        Driver::TapScreen();
    } else if (command == "tap") {
        reached = Driver::Tap(Widget(rest));
    } else if (command == "hold") {
        reached = Driver::Tap(Widget(rest), 1.2f);
    } else if (command == "type") {
        reached = Driver::Type(Widget(first), second);
    } else if (command == "slide") {
        reached = Driver::Slide(Widget(first), ParseNumber<float>(second).value_or(0));
    } else if (command == "scroll") {
        reached = Driver::Scroll("", ParseNumber<float>(rest).value_or(0.8f));
    } else if (command == "wait") {
        Driver::Wait(ParseNumber<float>(rest).value_or(1));
    } else if (command == "page") {
        m_Page = ParseNumber<int>(rest).value_or(1) - 1;
    } else if (auto own = Driver::Commands().find(command); own != Driver::Commands().end()) {
        reached = own->second.act(rest);
    } else if (auto x = ParseNumber<int>(command), y = ParseNumber<int>(rest); x && y) {
        reached = Driver::TapCell(*x, *y);
    } else if (x && rest.empty()) {
        reached = Driver::Tap(Widget(command));
    } else {
        m_Answer = "not understood: " + StripControl(line);
        return false;
    }
    if (!reached) m_Answer = "nothing there to touch: " + StripControl(line);
    return reached;
}

void Terminal::Settle() {
    // Long enough for a fade or a short animation, short enough for a script of many steps.
    constexpr int Quiet = 45, Longest = 60 * 20, LongestBusy = 60 * 600;
    auto isOver = [] { return s_Interrupted || Device::IsQuitRequested(); };
    auto before = Draw();
    for (int quiet = 0, all = 0, busy = 0; quiet < Quiet && all < Longest && !isOver(); ++quiet, ++all) {
        Driver::Step();
        for (; Driver::Busy() && busy < LongestBusy && !isOver(); ++busy) Driver::Step();
        if (all % 5) continue;
        auto now = Draw();
        if (now != before) quiet = 0;
        before = std::move(now);
    }
}

void Terminal::PlayScript() {
    Time::FollowRealTime(false);
    Settle();
    Show();
    std::string line;
    while (!m_Quit && !s_Interrupted && !Device::IsQuitRequested() && std::getline(std::cin, line)) {
        if (Trim(line).empty() || line.starts_with('#')) continue;
        std::cout << "> " << StripControl(line) << '\n';
        Do(line);
        Settle();
        Show();
    }
}

void Terminal::Play() {
    auto before = Driver::Frame();
    Driver::Frame() = [last = Time::RealtimeSinceStartup()](float longest) mutable {
        double now = Time::RealtimeSinceStartup(), rest = 1 / 60.0 - (now - last);
        if (rest > 0) usleep(static_cast<useconds_t>(rest * 1e6));
        now = Time::RealtimeSinceStartup();
        World::I().Frame(std::min(static_cast<float>(now - last), longest));
        last = now;
    };
    std::string typed;
    int frame = 0;
    while (!m_Quit && !s_Interrupted && !Device::IsQuitRequested()) {
        Driver::Step();
        if (frame++ % 6 == 0) Show();
        pollfd in{STDIN_FILENO, POLLIN, 0};
        if (poll(&in, 1, 0) <= 0) continue;
        char buffer[512];
        ssize_t n = read(STDIN_FILENO, buffer, sizeof buffer);
        if (n <= 0) break;  // the end of the input
        typed.append(buffer, static_cast<size_t>(n));
        for (size_t end; (end = typed.find('\n')) != typed.npos; typed.erase(0, end + 1)) Do(typed.substr(0, end));
        std::cout << "\x1b[" << m_Height << ";1H\x1b[2K> " << std::flush;
        m_Shown.clear();
    }
    Driver::Frame() = before;
    std::cout << "\x1b[" << m_Height << ";1H\n" << std::flush;
}

}  // namespace engine
