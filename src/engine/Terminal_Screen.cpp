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

// A widget's texts, with its state unless one of them tells it.
std::string Caption(const Driver::Item& item) {
    std::string text;
    bool isTold = item.state.empty();
    for (auto& part : Split(item.text, " / ")) {
        isTold |= ToLower(part) == item.state || (item.kind == "slider" && ParseNumber<float>(part));
        text += (text.empty() ? "" : Driver::IsValue(part) ? " " : "  ") + part;
    }
    return isTold ? text : text + " (" + item.state + ")";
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
        std::string place = item.IsWidget()                                ? Str('[', PadLeft(++number, 2), "] ")
                            : item.kind == "text" || item.kind == "scroll" ? "     "
                                                                           : " --  ";
        if (item.kind == "scene") lines.push_back(item.text);
        else
            for (auto& line : Wrap(place + item.text + (item.state.empty() ? "" : " (" + item.state + ")"), m_Width)) lines.push_back(line);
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

// The title, what lies on top, and below it in grey what that covers, as far as there is room.
std::vector<Terminal::Row> Terminal::Picture(const std::vector<Driver::Item>& items, size_t rows) {
    int top = 0;
    const Driver::Item* title = nullptr;
    for (auto& item : items) {
        if (item.layer > top) title = nullptr;
        top = std::max(top, item.layer);
        if (item.isTitle && item.layer == top) title = &item;
    }
    std::vector<Row> open, covered, screen;
    auto add = [&](std::vector<Row>& to, const std::string& text, const char* look) {
        for (auto& line : Wrap(text, m_Width)) to.push_back({line, look});
    };
    int number = 0, list = 0;
    for (auto& item : items) {
        if (&item == title) continue;
        if (item.layer < top) {
            if (item.kind != "scroll") add(covered, item.kind == "scene" ? item.text : "     " + Caption(item), Grey);
        } else if (item.kind == "scene") {
            add(open, item.text, Plain);
        } else if (item.kind == "text") {
            add(open, "     " + item.text, item.state == "red" ? Red : Plain);
        } else if (item.kind == "scroll") {
            std::string which = item.object && ++list > 1 ? std::to_string(list) : "";
            std::string on = Contains(item.text, "below") ? "[+" + which + "] more below  " : "";
            std::string back = Contains(item.text, "above") ? "[-" + which + "] more above  " : "";
            if (item.object) add(open, " " + on + back + item.state, Plain);
        } else if (item.IsWidget()) {
            ++number;
            add(open, Str(number < 10 ? " [" : "[", number, "] ", Caption(item)), Plain);
        } else {
            add(open, "     " + Caption(item), Grey);
        }
    }
    if (title) {
        screen.push_back({title->text, Bold});
        --rows;
    }
    m_Pages = static_cast<int>(std::max<size_t>(1, (open.size() + rows - 1) / rows));
    m_Page = std::clamp(m_Page, 0, m_Pages - 1);
    for (size_t i = static_cast<size_t>(m_Page) * rows; i < open.size() && screen.size() < rows + (title ? 1 : 0); ++i)
        screen.push_back(open[i]);
    if (m_Pages == 1) {
        screen.push_back({});
        screen.insert(screen.end(), covered.begin(), covered.end());
    }
    return screen;
}

std::string Terminal::Keys(bool isOpen) const {
    if (m_Help) return "[Enter] back to the game";
    if (m_Asked) return "[Enter] alone leaves it as it is";
    std::string keys = isOpen ? "" : "please wait  ";
    if (std::ranges::any_of(Driver::Extras(), [](auto& e) { return bool(e.second.tapCell); })) keys += "[x y] a cell  ";
    if (m_Pages > 1)
        keys += Str("page ", m_Page + 1, '/', m_Pages, m_Page + 1 < m_Pages ? "  [n] next  " : "  ", m_Page > 0 ? "[p] previous  " : "");
    return keys + "[b] back  [h] help  [q] quit";
}

std::vector<std::string> Terminal::Help() const {
    std::vector<std::string> lines = {
        "3              touches what bears the number 3; a text or a value is asked for",
        "tap START      the same by its name; \"tap remove Ann\" finds it in Ann's row",
        "tap            touches the open screen",
        "hold 3         a long touch",
        "type 3 Ann     writes into a field",
        "slide 3 0.5    moves a slider to the middle",
        "+  -           scroll a list by most of its length, +2 the second one; also scroll 1, scroll -1",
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
    constexpr double Patience = 0.5;
    double now = Time::RealtimeSinceStartup();
    bool isOpen = std::ranges::any_of(items, &Driver::Item::IsWidget);
    if (isOpen) m_OpenAt = now;
    else if (now - m_OpenAt < Patience && !m_Drawn.empty()) return;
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
