// What the terminal shows.
#include <sys/ioctl.h>
#include <unistd.h>

#include <iostream>

#include "engine/Clock.h"
#include "engine/Convert.h"
#include "engine/Str.h"
#include "engine/Terminal.h"
#include "engine/TextUtil.h"

namespace engine {
namespace {

constexpr char Plain[] = "", Bold[] = "\x1b[1m", Grey[] = "\x1b[90m", Red[] = "\x1b[31m";

// Breaks a text into lines of a width, between any two characters.
std::vector<std::string> Wrap(const std::string& text, int width) {
    std::vector<std::string> lines;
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
    return lines;
}

}  // namespace

// ---- For a script --------------------------------------------------------------------------------

void Terminal::Number(const std::vector<Driver::Item>& items) {
    m_Widgets.clear();
    m_Lists.clear();
    for (auto& item : items)
        if (item.object) (item.IsWidget() ? m_Widgets : m_Lists).push_back(item);
}

std::vector<std::string> Terminal::Lines() {
    auto items = Driver::Look();
    Number(items);
    std::vector<std::string> lines;
    int number = 0;
    for (auto& item : items) {
        bool isText = item.kind == "text" || item.kind == "scroll";
        std::string place = item.IsWidget() ? Str('[', PadLeft(++number, 2), "] ") : isText ? "     " : " --  ";
        std::string state = item.state.empty() ? "" : " (" + item.state + ")";
        if (item.kind == "scene") lines.push_back(item.text);
        else
            for (auto& line : Wrap(place + item.text + state, m_Width)) lines.push_back(line);
    }
    return lines;
}

void Terminal::Print() {
    auto lines = Lines();
    if (lines != m_Printed) {
        std::cout << std::string(static_cast<size_t>(m_Width), '-') << '\n';
        for (auto& l : lines) std::cout << l << '\n';
    }
    if (!m_Answer.empty()) std::cout << "> " << m_Answer << '\n';
    std::cout << std::flush;
    m_Printed = std::move(lines);
    m_Answer.clear();
}

// ---- For a person --------------------------------------------------------------------------------

std::string Terminal::Caption(const Driver::Item& item) {
    auto parts = Split(item.text, " / ");
    auto told = std::ranges::find_if(
        parts, [&](auto& part) { return ToLower(part) == item.state || (item.kind == "slider" && ParseNumber<float>(part)); });
    if (told != parts.end()) std::rotate(told, told + 1, parts.end());  // "BGM 100", however it is drawn
    std::string text;
    for (auto& part : parts) text += (text.empty() ? "" : Driver::IsValue(part) ? " " : "  ") + part;
    if (told != parts.end() || item.state.empty()) return text;
    return text + (item.kind == "input" ? ": " + item.state : " (" + item.state + ")");
}

// What lies above the same number of windows and locks, its title first.
std::vector<Terminal::Row> Terminal::Layer(const std::vector<Driver::Item>& items, int layer, bool isOnTop) const {
    const Driver::Item* title = nullptr;  // the last one: a screen's header is drawn behind the screen
    for (auto& item : items)
        if (item.isTitle && item.layer == layer) title = &item;
    std::vector<Row> rows;
    auto add = [&](const std::string& text, const char* look) {
        for (auto& line : Wrap(text, m_Width)) rows.push_back({line, isOnTop ? look : Grey});
    };
    if (title) add(title->text, Bold);
    int number = 0, list = 0;
    for (auto& item : items) {
        number += item.IsWidget();
        if (item.layer != layer || &item == title) continue;
        if (item.kind == "scene") {
            add(item.text, Plain);
        } else if (item.kind == "scroll") {
            if (!item.object) continue;
            std::string which = ++list > 1 ? std::to_string(list) : "";
            add(Str(Contains(item.text, "above") ? " [-" + which + "] more above " : "",
                    Contains(item.text, "below") ? " [+" + which + "] more below " : "", ' ', item.state),
                Plain);
        } else if (item.IsWidget()) {
            add(Str(number < 10 ? " [" : "[", number, "] ", Caption(item)), Plain);
        } else {
            bool isText = item.kind == "text";
            add("     " + (isText ? item.text : Caption(item)), !isText ? Grey : item.state == "red" ? Red : Plain);
        }
    }
    return rows;
}

// What lies on top, a page of it when it is longer than the screen; below it in grey what it covers, as far as there is room.
std::vector<Terminal::Row> Terminal::Picture(const std::vector<Driver::Item>& items, size_t height) {
    int top = 0;
    for (auto& item : items) top = std::max(top, item.layer);
    auto rows = Layer(items, top, true);
    m_Pages = static_cast<int>(std::max<size_t>(1, (rows.size() + height - 1) / height));
    std::string first = rows.empty() ? "" : rows[0].text;
    m_Page = first == m_First ? std::clamp(m_Page, 0, m_Pages - 1) : 0;
    m_First = first;
    rows.erase(rows.begin(), rows.begin() + m_Page * static_cast<int>(height));
    for (int below = top - 1; below >= 0 && m_Pages == 1; --below) {
        auto covered = Layer(items, below, false);
        if (covered.empty()) continue;
        rows.emplace_back();
        rows.insert(rows.end(), covered.begin(), covered.end());
    }
    return rows;
}

std::string Terminal::Keys(bool isOpen) const {
    if (m_Help) return "[Enter] back to the game";
    if (m_Asked) return "[Enter] alone leaves it as it is";
    if (m_IsWaiting) return "[Ctrl-C] stop waiting";
    std::string keys = Driver::Busy() ? "please wait  " : isOpen ? "" : "please wait, or [t] touch the screen  ";
    if (std::ranges::any_of(Driver::Extras(), [](auto& e) { return bool(e.second.tapCell); })) keys += "[x y] a cell  ";
    if (m_Pages > 1)
        keys += Str("page ", m_Page + 1, '/', m_Pages, m_Page + 1 < m_Pages ? "  [n] next  " : "  ", m_Page > 0 ? "[p] previous  " : "");
    return keys + "[b] back  [h] help  [q] quit";
}

std::vector<std::string> Terminal::Help() const {
    std::vector<std::string> lines = {
        "3              touches what bears the number 3; a text or a value is asked for",
        "tap START      the same by its name; \"tap remove Ann\" finds it in Ann's row",
        "t  tap         touches the open screen",
        "hold 3         a long touch",
        "type 3 Ann     writes into a field",
        "slide 3 0.5    moves a slider to the middle",
        "+  -           scroll a list, +2 the second one; scroll 0.5 by half its length",
        "b  back        the device's back key",
        "wait 10        lets ten seconds pass; Ctrl-C ends it",
        "n  p  page 2   the pages of a screen that is longer than the terminal",
        "h  help        this page",
        "q  quit        saves and leaves",
    };
    if (std::ranges::any_of(Driver::Extras(), [](auto& e) { return bool(e.second.tapCell); }))
        lines.insert(lines.begin() + 1, "3 5            touches the cell in column 3, row 5; hold 3 5");
    for (auto& [name, command] : Driver::Commands()) lines.push_back(command.help);
    return lines;
}

void Terminal::Draw() {
    winsize size{};
    if (ioctl(STDOUT_FILENO, TIOCGWINSZ, &size) == 0 && size.ws_col > 20 && size.ws_row > 4) {
        if (m_Width != size.ws_col || m_Height != size.ws_row) m_Drawn.clear();
        m_Width = size.ws_col;
        m_Height = size.ws_row;
    }
    auto items = Driver::Look();
    // While one screen makes way for another, the old picture stays: its numbers still mean what the player sees.
    constexpr double LongestChange = 0.5;
    double now = Time::RealtimeSinceStartup();
    bool isOpen = std::ranges::any_of(items, &Driver::Item::IsWidget);
    if (isOpen) m_OpenAt = now;
    else if (now - m_OpenAt < LongestChange && !m_Drawn.empty()) return;
    Number(items);

    // The last two rows are the prompt and the keys.
    auto rows = static_cast<size_t>(m_Height - 2);
    std::vector<Row> screen;
    if (m_Help)
        for (auto& line : Help()) screen.push_back({line, Plain});
    else screen = Picture(items, rows);
    screen.resize(rows);
    screen.push_back({m_Answer + (m_Answer.empty() ? "" : "  ") + Keys(isOpen), Grey});
    std::string out;
    for (size_t i = 0; i < screen.size(); ++i) {
        if (i < m_Drawn.size() && m_Drawn[i] == screen[i]) continue;
        auto& [text, look] = screen[i];
        out += Str("\x1b[", i < rows ? i + 1 : i + 2, ";1H\x1b[2K", look, FitWidth(text, std::min(DisplayWidth(text), m_Width)),
                   look.empty() ? "" : "\x1b[0m");
    }
    if (!out.empty())
        std::cout << (m_Drawn.empty() ? "\x1b[2J" : "") << "\0337" << out << "\0338";  // what is being typed stays where it is
    if (m_Drawn.empty()) Prompt();
    std::cout << std::flush;
    m_Drawn = std::move(screen);
}

void Terminal::Prompt() const { std::cout << "\x1b[" << m_Height - 1 << ";1H\x1b[2K" << m_Question << "> " << std::flush; }

}  // namespace engine
