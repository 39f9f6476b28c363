// Where things stand on a player's terminal, in one order for all screens:
//
//     the title
//     what a scene shows: its question, its map      a table beside the map, or below the choices where that is too narrow
//     what is said or asked
//     what he can do
//     what has happened, and the details
//     lists: a thing a line, its name before its buttons
//
// Nothing moves with the size of the terminal. Where room is short, things share lines, and details are cut off before a choice
// would need another page.
#pragma once
#include <string>
#include <vector>

#include "engine/Driver.h"

namespace engine {

class TerminalPage {
public:
    struct Span {
        std::string text;
        std::string look{};     // how it is drawn: an escape code
        std::string command{};  // what a click on it types: "3", "2 5"
        bool operator==(const Span&) const = default;
    };
    using Row = std::vector<Span>;

    TerminalPage() = default;
    TerminalPage(const std::vector<Driver::Item>& items, int width, int height);

    std::vector<Row> rows;                     // what lies on top, then in grey what it covers
    int height = 0;                            // of what lies on top
    std::vector<Driver::Item> widgets, lists;  // as they are numbered

    // Lets the longest list on top show as much as a screen of so many rows has room for. False when it did so already.
    static bool FitLists(const std::vector<Driver::Item>& items, int width, int height);

    static std::string Caption(const Driver::Item& item);  // a widget's texts, and its state unless one of them tells it
};

}  // namespace engine
