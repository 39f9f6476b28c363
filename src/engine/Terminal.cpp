#include "engine/Terminal.h"

#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <iostream>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Convert.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"
#include "engine/Widgets.h"
#include "engine/World.h"

namespace engine {
namespace {

volatile std::sig_atomic_t s_Interrupted = 0, s_Ended = 0;

// While it lives, Ctrl-C only ends what is going on, and a request to end lets the game save first.
class SignalGuard {
public:
    SignalGuard() {
        s_Interrupted = 0;
        s_Ended = 0;
        Handle(SIGINT, [](int) { s_Interrupted = 1; });
        Handle(SIGTERM, [](int) { s_Ended = 1; });
        Handle(SIGHUP, [](int) { s_Ended = 1; });
        Handle(SIGPIPE, SIG_IGN);
    }
    ~SignalGuard() {
        for (auto& [signal, before] : m_Before) sigaction(signal, &before, nullptr);
    }

private:
    void Handle(int signal, void (*handler)(int)) {
        struct sigaction action{}, before{};
        action.sa_handler = handler;
        sigaction(signal, &action, &before);
        m_Before.emplace_back(signal, before);
    }
    std::vector<std::pair<int, struct sigaction>> m_Before;
};

constexpr float Patience = 2;  // seconds for what a person asks for to come within reach

bool IsOver() { return s_Interrupted || s_Ended || Device::IsQuitRequested(); }

// Cuts off the first word and the blanks behind it.
std::string TakeWord(std::string& text) {
    std::string word = text.substr(0, text.find(' '));
    text = Trim(text.substr(word.size()));
    return word;
}

}  // namespace

bool Terminal::IsPersons() { return isatty(STDIN_FILENO) && isatty(STDOUT_FILENO); }

void Terminal::Run() {
    SignalGuard signals;
    m_IsPersons ? Play() : PlayScript();
    Device::Pause(true);  // whoever wants to save before the end does it now
    World::I().Frame();
}

// ---- Commands ------------------------------------------------------------------------------------

// By its number, its label, or its label and its row: "remove Ann". A person may be quicker than the next screen.
Ref<SceneObject> Terminal::Widget(const std::string& words) const {
    if (auto n = ParseNumber<int>(words))
        return *n >= 1 && static_cast<size_t>(*n) <= m_Widgets.size() ? m_Widgets[static_cast<size_t>(*n) - 1].object : nullptr;
    if (m_IsPersons) Driver::WaitUntil([] { return IsOver() || !Driver::Widgets().empty(); }, Patience);
    auto widget = Driver::Find(words);
    for (size_t at = words.find(' '); !widget && at != words.npos; at = words.find(' ', at + 1))
        widget = Driver::Find(words.substr(0, at), Trim(words.substr(at)));
    return widget;
}

// A person need not know how to write into a field.
Terminal::Outcome Terminal::Touch(const Ref<SceneObject>& widget, float seconds) {
    if (m_IsPersons && widget) {
        Driver::WaitUntil([&] { return IsOver() || !widget || Canvas::FindTouchPoint(*widget); }, Patience);
        auto slider = widget ? widget->Get<Slider>() : Ref<Slider>();
        if (widget && (slider || widget->Get<InputField>())) {
            m_Asked = widget;
            auto item = std::ranges::find(m_Widgets, widget, &Driver::Item::object);
            m_Question = (item == m_Widgets.end() ? widget->Name : TerminalPage::Caption(*item)) + (slider ? ", from 0 to 100" : "");
            return Outcome::Done;
        }
    }
    return Driver::Tap(widget, seconds) ? Outcome::Done : Outcome::NothingThere;
}
Terminal::Outcome Terminal::Answer(const std::string& text) {
    auto widget = std::exchange(m_Asked, {});
    m_Question.clear();
    if (text.empty()) return Outcome::Done;
    if (!widget || !widget->Get<Slider>()) return Driver::Type(widget, text) ? Outcome::Done : Outcome::NothingThere;
    auto percent = ParseNumber<float>(text);
    if (!percent) return Outcome::Unclear;
    return Driver::Slide(widget, *percent / 100) ? Outcome::Done : Outcome::NothingThere;
}

Terminal::Outcome Terminal::Scroll(const std::string& key) {
    auto which = key.size() > 1 ? ParseNumber<size_t>(key.substr(1)) : 1;
    if (!which || *which < 1) return Outcome::Unclear;
    bool isThere = *which <= m_Lists.size() && Driver::Scroll(m_Lists[*which - 1].object, key[0] == '+' ? 0.8f : -0.8f);
    return isThere ? Outcome::Done : Outcome::NothingThere;
}

// A field that takes touches on its cells gets no others, unless somebody waits for one.
Terminal::Outcome Terminal::TouchScreen() {
    if (Driver::ShowsCells() && !Input::IsTapAwaited() && !Canvas::ScreenCover()) return Outcome::NothingThere;
    Driver::TapScreen();
    return Outcome::Done;
}

Terminal::Outcome Terminal::Act(std::string command, const std::string& rest) {
    static const std::map<std::string, std::string> keys = {{"b", "back"}, {"h", "help"}, {"q", "quit"}, {"t", "tap"}};
    if (auto key = keys.find(command); key != keys.end() && rest.empty()) command = key->second;
    std::string second = rest, first = TakeWord(second);
    auto number = rest.empty() ? std::optional<float>() : ParseNumber<float>(rest);
    bool isUnclear = !rest.empty() && !number;  // where a number may follow
    auto touched = [](bool isThere) { return isThere ? Outcome::Done : Outcome::NothingThere; };
    auto touchCell = [&](int column, int row) {
        if (m_IsPersons) Driver::WaitUntil([] { return IsOver() || !Driver::Busy(); });
        return touched(Driver::TapCell(column, row));
    };

    if (command == "quit") {
        m_Quit = true;
    } else if (command == "help") {
        m_Read = Help();
    } else if (command == "back") {
        Driver::Back();
    } else if (command == "tap" && rest.empty()) {
        return TouchScreen();
    } else if (command == "tap") {
        return Touch(Widget(rest));
    } else if (command == "hold") {
        auto x = ParseNumber<int>(first), y = ParseNumber<int>(second);
        return x && y ? touched(Driver::TapCell(*x, *y, 1.2f)) : Touch(Widget(rest), 1.2f);
    } else if (command == "type") {
        return touched(Driver::Type(Widget(first), second));
    } else if (command == "slide") {
        return touched(Driver::Slide(Widget(first), ParseNumber<float>(second).value_or(0)));
    } else if (command == "scroll" && !isUnclear) {
        return touched(Driver::Scroll("", number.value_or(0.8f)));
    } else if (command == "wait" && !isUnclear) {
        m_IsWaiting = true;
        Driver::WaitUntil(IsOver, number.value_or(1));
        m_IsWaiting = false;
    } else if (command == "n" || command == "p" || command == "page") {
        auto page = command == "page" ? ParseNumber<int>(rest) : command == "n" ? m_Page + 2 : m_Page;
        if (page && *page >= 1 && *page <= m_Pages) m_Page = *page - 1;
        else m_Answer = Str("there is no such page, only 1 to ", m_Pages);
    } else if (auto own = Driver::Commands().find(command); own != Driver::Commands().end()) {
        return touched(own->second.act(rest));
    } else if (command[0] == '+' || command[0] == '-') {
        return Scroll(command);
    } else if (auto x = ParseNumber<int>(command), y = ParseNumber<int>(rest); x && y) {
        return touchCell(*x, *y);
    } else if (x && rest.empty()) {
        return Touch(Widget(command));
    } else {
        std::string typed = rest.empty() ? command : command + " " + rest;
        auto widget = command.size() > 1 ? Widget(typed) : Ref<SceneObject>();
        if (widget) return Touch(widget);
        bool isMark = rest.empty() && std::isalpha(static_cast<unsigned char>(command[0]));
        auto [column, row] = isMark ? Driver::FindCell(command) : std::pair(0, 0);
        if (column) return touchCell(column, row);
        return command.size() > 1 && Driver::Sees(typed) ? Outcome::NothingThere : Outcome::Unclear;  // it is covered
    }
    return Outcome::Done;
}

void Terminal::Do(const std::string& line) {
    std::string rest = Trim(line), typed = Trim(StripControl(line));
    m_Answer.clear();
    bool wasReading = !std::exchange(m_Read, {}).empty();
    if (!m_Asked) m_Question.clear();  // it has gone with its window
    Outcome outcome = Outcome::Done;
    if (m_Asked) {
        outcome = Answer(rest);
    } else if (rest.empty() && !wasReading && Input::IsTapAwaited()) {
        Driver::TapScreen();
    } else if (wasReading && (rest == "b" || rest == "back")) {
        // It has closed the page, and nothing beneath.
    } else if (!rest.empty() && !rest.starts_with('#')) {
        std::string command = TakeWord(rest);
        outcome = Act(command, rest);
    }
    if (outcome == Outcome::NothingThere) m_Answer = "nothing there to touch: " + typed;
    if (outcome == Outcome::Unclear) m_Answer = "not understood: " + typed + " (see help)";
}

// ---- The two ways to play ------------------------------------------------------------------------

void Terminal::Settle() {
    // Long enough for a fade or a short animation, short enough for a script of many steps.
    constexpr int Quiet = 45, Longest = 60 * 20, LongestBusy = 60 * 600;
    auto before = Lines();
    for (int quiet = 0, all = 0, busy = 0; quiet < Quiet && all < Longest && !IsOver(); ++quiet, ++all) {
        Driver::Step();
        for (; Driver::Busy() && busy < LongestBusy && !IsOver(); ++busy) Driver::Step();
        if (all % 5) continue;
        auto now = Lines();
        if (now != before) quiet = 0;
        before = std::move(now);
    }
}

void Terminal::PlayScript() {
    Time::FollowRealTime(false);
    Settle();
    Print();
    std::string line;
    while (!m_Quit && !IsOver() && std::getline(std::cin, line)) {
        if (Trim(line).empty() || line.starts_with('#')) continue;
        std::cout << "> " << StripControl(line) << '\n';
        Do(line);
        for (auto& help : std::exchange(m_Read, {})) std::cout << "> " << help << '\n';
        Settle();
        Print();
    }
}

// As if the number or the key under the mouse had been typed.
void Terminal::Click(const TerminalKeys::Click& click) {
    if (click.wheel && m_Read.empty()) return Do(click.wheel < 0 ? "-" : "+");
    size_t row = static_cast<size_t>(click.row == m_Height ? click.row - 1 : click.row);  // the prompt is not drawn with the others
    if (row < 1 || row > m_Drawn.size() || (click.row == m_Height - 1)) return;
    int column = 0;
    for (auto& span : m_Drawn[row - 1]) {
        column += DisplayWidth(span.text);
        if (click.column > column) continue;
        bool isTouch = !span.command.empty() && span.command[0] >= '0' && span.command[0] <= '9';
        if (span.command == "next") Do("");
        else if (!span.command.empty()) Do(isTouch && click.isHeld ? "hold " + span.command : span.command);
        return;
    }
}

void Terminal::Play() {
    auto before = Driver::Frame();
    Driver::Frame() = [this, last = Time::RealtimeSinceStartup(), count = 0](float longest) mutable {
        double now = Time::RealtimeSinceStartup(), rest = 1 / 60.0 - (now - last);
        if (rest > 0) usleep(static_cast<useconds_t>(rest * 1e6));
        now = Time::RealtimeSinceStartup();
        World::I().Frame(std::min(static_cast<float>(now - last), longest));
        last = now;
        if (count++ % 6 == 0) Draw();
    };
    TerminalKeys keys;
    while (!m_Quit && !IsOver()) {
        Driver::Step();
        if (!keys.Read()) break;
        if (auto line = keys.TakeLine()) {
            m_Typed = keys.Typed();
            if (line->empty()) m_Drawn.clear();  // who finds the screen disturbed presses Enter
            Do(*line);
            if (!s_Ended) s_Interrupted = 0;  // it ended what was going on
            Prompt();
            if (keys.HasLine()) Settle();  // what was typed ahead is meant for the next screen
        } else if (auto click = keys.TakeClick()) {
            Click(*click);
        } else if (m_Typed != keys.Typed()) {
            m_Typed = keys.Typed();
            Prompt();
        }
    }
    Driver::Frame() = before;
    std::cout << "\x1b[" << m_Height << ";1H\x1b[2K" << std::flush;
}

}  // namespace engine
