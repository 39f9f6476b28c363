#include "engine/TerminalPage.h"

#include <algorithm>
#include <map>

#include "engine/AltText.h"
#include "engine/Convert.h"
#include "engine/Input.h"
#include "engine/ScrollView.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"

namespace engine {
namespace {

using Item = Driver::Item;
using Span = TerminalPage::Span;
using Row = TerminalPage::Row;

constexpr char Plain[] = "", Bold[] = "\x1b[1m", Grey[] = "\x1b[90m", Red[] = "\x1b[31m";
constexpr int Indent = 5;  // as wide as a number
constexpr int LongestName = 27;

int WidthOf(const Row& row) {
    int width = 0;
    for (auto& span : row) width += DisplayWidth(span.text);
    return width;
}
std::string Cut(const std::string& text, int width) {
    return DisplayWidth(text) <= width ? text : Trim(FitWidth(text, std::max(width - 2, 0))) + "…";
}

// ---- What belongs together -----------------------------------------------------------------------

std::string WithoutNumber(std::string_view name) { return std::string(name.substr(0, name.find_first_of("0123456789("))); }

// Of a list that scrolls, or among copies of templates.
bool IsListRow(const SceneObject& o) {
    if (!o.Parent()) return false;
    auto view = o.Parent()->GetAbove<ScrollView>();
    if (view && view->Content == o.Parent()) return true;
    std::map<std::string, int> copies;
    for (auto& c : o.Parent()->Children()) {
        auto alt = c->Get<AltText>();
        if (c->ActiveSelf() && c->Name.ends_with("(Clone)") && (!alt || alt->Listed == AltText::LISTED::ALL)) ++copies[c->Name];
    }
    return copies.contains(o.Name) && std::ranges::any_of(copies, [](auto& copy) { return copy.second > 1; });
}
bool IsOneOfMany(const SceneObject& o) {
    if (!o.Parent()) return false;
    if (IsListRow(o)) return true;
    if (o.Name.ends_with("(Clone)")) return false;  // of a template of its own
    std::string name = WithoutNumber(o.Name);
    return std::ranges::any_of(o.Parent()->Children(), [&](auto& c) { return c.get() != &o && WithoutNumber(c->Name) == name; });
}

// For each item the row of a list, or the one of several alike parts, that it tells of: the smallest of which more than one
// item tells, else the row that it fills alone.
std::vector<const SceneObject*> ThingsOf(const std::vector<Item>& items) {
    std::map<const SceneObject*, int> counts, buttons;
    std::vector<std::vector<const SceneObject*>> above(items.size());
    for (size_t i = 0; i < items.size(); ++i)
        for (Ref<SceneObject> o = items[i].kind == "scroll" ? nullptr : items[i].from; o; o = o->Parent()) {
            if (!IsOneOfMany(*o)) continue;
            above[i].push_back(o.Get());
            ++counts[o.Get()];
            if (items[i].kind != "text") ++buttons[o.Get()];
        }
    constexpr int Most = 8;  // with more buttons it is a page of its own
    std::vector<const SceneObject*> things;
    for (auto& candidates : above) {
        std::erase_if(candidates, [&](auto* o) { return buttons[o] > Most; });
        auto shared = std::ranges::find_if(candidates, [&](auto* o) { return counts[o] > 1; });
        auto row = shared != candidates.end() ? shared : std::ranges::find_if(candidates, [](auto* o) { return IsListRow(*o); });
        things.push_back(row == candidates.end() ? nullptr : *row);
    }
    return things;
}

// ---- Rows of one layer -----------------------------------------------------------------------------

class Layer {
public:
    // How much is put on a line: each step saves rows.
    enum Density { OneEach, PartsShare, OneLineThings, AllShare, NUM };

    Layer(const std::vector<Item>& items, int layer, bool isOnTop, int width, int height)
        : m_Width(width), m_Height(height), m_IsOnTop(isOnTop) {
        for (auto& item : items)
            if (item.layer == layer && !item.isTold) m_Items.push_back(item);
        Sort();
    }
    std::vector<Item> widgets, lists;
    bool scrolls = false, isTable = false;  // of things that have buttons
    bool HasThings() const { return m_Things.size() > 1; }
    bool HasMap() const { return !m_Map.empty(); }

    std::vector<Row> Lay(Density density) const {
        std::vector<Row> rows;
        if (!m_Title.empty()) AddText(rows, m_Title, Bold, 0);
        auto table = FoldTable();
        size_t beside = AddMap(rows, table);
        std::vector<Row> texts = Flow(m_Texts, density), choices = Flow(m_Choices, density);
        rows.insert(rows.end(), texts.begin(), texts.end());
        rows.insert(rows.end(), choices.begin(), choices.end());
        for (size_t i = beside; i < table.size(); ++i) AddText(rows, table[i], Plain, 0);
        AddEvents(rows);
        int name = 0;  // the widest
        for (auto& thing : m_Things) name = std::max(name, Margin(thing[0]) + DisplayWidth(thing[0].span.text));
        for (auto& thing : m_Things) AddThing(rows, thing, std::min(name, LongestName), density >= OneLineThings);
        rows.insert(rows.end(), m_Scrolls.begin(), m_Scrolls.end());
        return rows;
    }

private:
    // Something that is not broken as long as it fits on a line.
    struct Piece {
        Span span;
        const SceneObject* part = nullptr;
        bool isDetail = false;
    };
    using Pieces = std::vector<Piece>;

    const char* Look(const char* look) const { return m_IsOnTop ? look : Grey; }

    void Sort() {
        auto things = ThingsOf(m_Items);
        const Item* title = nullptr;  // the last one: a screen's header is drawn behind the screen
        for (auto& item : m_Items)
            if (item.isTitle) title = &item;
        if (title) m_Title = title->text;
        std::vector<std::pair<const SceneObject*, std::vector<const Item*>>> rows;
        for (size_t i = 0; i < m_Items.size(); ++i) {
            auto& item = m_Items[i];
            bool isPurpose = i + 1 < m_Items.size() && m_Items[i + 1].purpose == item.text && item.kind == "text";
            bool isEmpty = item.kind == "text" && (item.text.ends_with(" -") || item.text.ends_with(" ---"));  // nothing is chosen yet
            if (&item == title || isPurpose || isEmpty) continue;
            if (item.kind == "map") m_Map.push_back(&item);
            else if (item.kind == "table") m_Table.push_back(item.text);
            else if (item.kind == "event") m_Events.push_back(item.text);
            else if (item.kind == "scene") (m_Map.empty() ? m_Above : m_Below).push_back(item.text);
            else if (item.kind == "scroll") AddScroll(item);
            else if (!things[i]) item.kind == "text" ? m_Texts.push_back(TextOf(item)) : m_Choices.push_back(WidgetOf(item, Caption(item)));
            else if (auto row = std::ranges::find(rows, things[i], &decltype(rows)::value_type::first); row != rows.end())
                row->second.push_back(&item);
            else rows.push_back({things[i], {&item}});
        }
        if (m_IsOnTop && Input::IsTapAwaited())
            m_Choices.insert(m_Choices.begin(), {{Str("[Enter] ", Input::AwaitedTap()), Plain, "next"}, nullptr});
        for (auto& [thing, told] : rows) {
            m_Things.push_back(ThingOf(told));
            auto isButton = [](auto* item) { return item->kind != "text"; };
            isTable |= std::ranges::count_if(told, isButton) > 1;
        }
    }

    static std::string Caption(const Item& item) {
        std::string text = TerminalPage::Caption(item);
        return item.purpose.empty() ? text : item.purpose + "  " + text;
    }
    Piece TextOf(const Item& item) const {
        return {{item.text, Look(item.state == "red" ? Red : Plain), ""}, item.from ? item.from->Parent().Get() : nullptr};
    }
    Piece WidgetOf(const Item& item, std::string text) {
        auto* part = item.from && item.from->Parent() ? item.from->Parent().Get() : nullptr;
        if (item.isOnlyRead && m_IsOnTop) return {{std::move(text), Plain, ""}, part};
        if (!item.IsWidget() || !m_IsOnTop) return {{std::move(text), Grey, ""}, part};
        widgets.push_back(item);
        auto number = std::to_string(widgets.size());
        return {{Str('[', number, "] ", text), Plain, number}, part};
    }
    void AddScroll(const Item& item) {
        if (!item.object) return;
        lists.push_back(item);
        scrolls = true;
        std::string which = lists.size() > 1 ? std::to_string(lists.size()) : "";
        Row row;
        for (auto [way, key] : {std::pair("above", "-"), {"below", "+"}})
            if (Contains(item.text, way)) row.push_back({Str(" [", key, which, "] more ", way, ' '), Look(Plain), key + which});
        row.push_back({" " + item.state, Look(Plain), ""});
        m_Scrolls.push_back(row);
    }

    // Its name, then its buttons, then what else there is to know, and nothing twice.
    Pieces ThingOf(const std::vector<const Item*>& told) {
        auto isText = [](auto* item) { return item->kind == "text"; };
        auto isIcon = [](auto* item) { return !item->object && Contains(item->text, " / "); };  // that only shows something
        auto text = std::ranges::find_if(told, [&](auto* item) { return isText(item) && item->purpose.empty(); });
        std::string name = text == told.end() ? "" : (*text)->text;
        // A button may bear the name, with more behind it.
        auto naming = std::ranges::find_if(told, [&](auto* item) {
            auto first = item->text.substr(0, item->text.find(" / "));
            return !isText(item) && (name.empty() ? item->text != first || told.size() == 1 : name.starts_with(first));
        });
        Pieces pieces, details;
        auto add = [&](const std::string& detail, const char* look) {
            auto isSame = [&](const std::string& other) { return ReplaceAll(detail, " ", "") == ReplaceAll(other, " ", ""); };
            bool isKnown = isSame(name) || std::ranges::any_of(details, [&](auto& d) { return isSame(d.span.text); });
            if (!isKnown && !detail.empty()) details.push_back({{detail, Look(look), ""}, nullptr, true});
        };
        auto addParts = [&](const std::string& caption) {
            for (auto& part : Split(caption, "  ")) add(part, Plain);
        };
        if (naming != told.end()) {
            std::string caption = Caption(**naming);
            size_t end = name.empty() ? caption.find("  ") : (*naming)->text.find(" / ");
            if (name.empty()) name = caption.substr(0, end);
            pieces.push_back(WidgetOf(**naming, name));
            if (end < caption.size()) addParts(Trim(caption.substr(end)));
        } else if (!name.empty()) {
            pieces.push_back({{name, Look(Plain), ""}});
        }
        for (auto* item : told) {
            if (item->kind == "text" || (naming != told.end() && item == *naming)) continue;
            if (isIcon(item)) addParts(Caption(*item));
            else pieces.push_back(WidgetOf(*item, Caption(*item)));
        }
        for (auto* item : told)
            if (isText(item)) add(item->text, item->state == "red" ? Red : Plain);
        pieces.insert(pieces.end(), details.begin(), details.end());
        return pieces;
    }

    // ---- Lines

    // No line begins with what ends a sentence: the sign before it comes along.
    static std::string TakeLastBefore(char32_t next, std::string& line) {
        size_t last = line.size();
        if (std::u32string_view(U"。、！？」』）ー…").find(next) != std::u32string_view::npos) do
                --last;
            while (last > 0 && (line[last] & 0xC0) == 0x80);
        std::string taken = line.substr(last);
        line.resize(last);
        return taken;
    }
    void AddText(std::vector<Row>& rows, const std::string& text, const char* look, int indent) const {
        std::string line(static_cast<size_t>(indent), ' ');
        int used = indent;
        for (char32_t c : CodePoints(text)) {
            int w = DisplayWidth(c);
            if (used + w > m_Width) {
                std::string taken = TakeLastBefore(c, line);
                rows.push_back({{std::exchange(line, std::string(Indent, ' ') + taken), Look(look), ""}});
                used = Indent + DisplayWidth(taken);
            }
            AppendCodePoint(line, c);
            used += w;
        }
        rows.push_back({{line, Look(look), ""}});
    }
    // Numbers of one and of two digits stand below each other.
    static int Margin(const Piece& piece) {
        if (piece.span.command.empty()) return Indent;
        return piece.span.text.starts_with('[') && piece.span.text.find(']') == 2 ? 1 : 0;
    }
    void Begin(std::vector<Row>& rows, const Piece& piece, int indent = 0) const {
        int margin = std::max(Margin(piece), indent);
        if (margin + DisplayWidth(piece.span.text) > m_Width) {
            AddText(rows, piece.span.text, piece.span.look.c_str(), margin);
            for (auto& span : rows.back()) span.command = piece.span.command;
            return;
        }
        rows.push_back({{std::string(static_cast<size_t>(margin), ' ') + piece.span.text, piece.span.look, piece.span.command}});
    }

    // Short pieces share a line, in columns. Those of another part begin a new one, unless there is only one of them.
    std::vector<Row> Flow(const Pieces& pieces, Density density) const {
        constexpr int Longest = 40;
        int step = density == OneEach ? 0 : HasThings() ? 13 : 26;
        std::map<const SceneObject*, int> counts;
        for (auto& piece : pieces) ++counts[piece.part];
        std::vector<Row> rows;
        const Piece* before = nullptr;
        for (auto& piece : pieces) {
            int length = DisplayWidth(piece.span.text), used = rows.empty() ? 0 : WidthOf(rows.back());
            int at = step ? (used + 2 + step - 1) / step * step : 0;
            bool isNear =
                before && (density >= AllShare || piece.part == before->part || std::min(counts[piece.part], counts[before->part]) == 1);
            bool shares = density > OneEach && isNear && length <= Longest && DisplayWidth(before->span.text) <= Longest;
            if (shares && at + length <= m_Width) {
                rows.back().push_back({std::string(static_cast<size_t>(at - used), ' '), "", ""});
                rows.back().push_back(piece.span);
            } else {
                Begin(rows, piece);
            }
            before = &piece;
        }
        return rows;
    }

    // On one line details are cut off, but never the first: it may take a second line.
    void AddThing(std::vector<Row>& rows, const Pieces& pieces, int nameWidth, bool isOneLine) const {
        constexpr int Shortest = 12, Continued = 8;
        Begin(rows, pieces[0]);
        for (size_t i = 1; i < pieces.size(); ++i) {
            auto& piece = pieces[i];
            int length = DisplayWidth(piece.span.text), used = WidthOf(rows.back());
            int gap = i == 1 ? std::max(nameWidth - used, 0) + 2 : 2, left = m_Width - used - gap;
            bool mayBeCut = isOneLine && piece.isDetail && pieces[i - 1].isDetail;
            if (mayBeCut && left < std::min(length, Shortest)) return;
            if (length > left && !mayBeCut) {
                Begin(rows, piece, Continued);
                continue;
            }
            rows.back().push_back({std::string(static_cast<size_t>(gap), ' '), "", ""});
            rows.back().push_back(piece.span);
            rows.back().back().text = Cut(piece.span.text, left);
        }
    }

    // ---- What a scene shows

    int MapWidth() const {
        int width = 0;
        for (auto* row : m_Map) width = std::max(width, DisplayWidth(row->text));
        return width;
    }
    // The last ones, as many as there is room for.
    void AddEvents(std::vector<Row>& rows) const {
        constexpr int Fewest = 2;
        int room = std::max(m_Height - static_cast<int>(rows.size()), Fewest);
        std::vector<Row> events;
        for (auto& line : m_Events) AddText(events, line, Plain, 0);
        rows.insert(rows.end(), std::max(events.begin(), events.end() - std::min(room, static_cast<int>(events.size()))), events.end());
    }
    int RoomBeside() const {
        constexpr int Fewest = 30;
        int room = m_Width - MapWidth() - 2;
        return m_Map.empty() || room < Fewest ? 0 : room;
    }
    // Beside the map its lines are broken between words.
    std::vector<std::string> FoldTable() const {
        int room = RoomBeside();
        if (room == 0) return m_Table;
        std::vector<std::string> lines;
        for (std::string line : m_Table) {
            while (DisplayWidth(line) > room) {
                size_t end = Trim(FitWidth(line, room)).rfind(' ');
                if (end == line.npos || end < 4) break;
                lines.push_back(line.substr(0, end));
                line = "   " + Trim(line.substr(end));
            }
            lines.push_back(line);
        }
        return lines;
    }
    // Answers how many lines of the table stand beside it.
    size_t AddMap(std::vector<Row>& rows, const std::vector<std::string>& table) const {
        for (auto& line : m_Above) AddText(rows, line, Plain, 0);
        int width = MapWidth(), y = 0;
        size_t beside = RoomBeside() > 0 ? std::min(table.size(), m_Map.size()) : 0;
        for (size_t i = 0; i < m_Map.size(); ++i) {
            auto& item = *m_Map[i];
            int cells = 0, x = 0;
            for (auto& cell : item.cells) cells += DisplayWidth(cell.text);
            Row row{{FitWidth(item.text, DisplayWidth(item.text) - cells), Look(Grey), ""}};
            if (cells > 0) ++y;
            for (auto& cell : item.cells) row.push_back({cell.text, m_IsOnTop ? LookOf(cell) : Grey, Str(++x, ' ', y)});
            if (i < beside) {
                row.push_back({std::string(static_cast<size_t>(width + 2 - WidthOf(row)), ' '), "", ""});
                row.push_back({table[i], Look(Plain), ""});
            }
            rows.push_back(row);
        }
        for (auto& line : m_Below) AddText(rows, line, Grey, 0);
        return beside;
    }
    // The nearest of the eight colours that every terminal has.
    static std::string LookOf(const Driver::Cell& cell) {
        int color = (cell.color.r > 0.5f ? 1 : 0) + (cell.color.g > 0.5f ? 2 : 0) + (cell.color.b > 0.5f ? 4 : 0);
        std::string look = cell.isMarked ? "\x1b[1;7m" : "";
        return color == 7 ? look : color == 0 ? look + Grey : Str(look, "\x1b[", 30 + color, 'm');
    }

    int m_Width, m_Height;
    bool m_IsOnTop;
    std::vector<Item> m_Items;
    std::string m_Title;
    std::vector<const Item*> m_Map;
    std::vector<std::string> m_Above, m_Below, m_Table, m_Events;
    Pieces m_Texts, m_Choices;
    std::vector<Pieces> m_Things;
    std::vector<Row> m_Scrolls;
};

int TopOf(const std::vector<Item>& items) {
    int top = 0;
    for (auto& item : items) top = std::max(top, item.layer);
    return top;
}
// The roomiest that fits. A list that has more to show needs the room itself, and a table reads best with a line for each
// thing, unless the screen stays half empty.
std::vector<Row> Lay(const Layer& layer, int height) {
    if (layer.isTable && !layer.scrolls)
        if (auto rows = layer.Lay(Layer::PartsShare); std::ssize(rows) * 2 <= height) return rows;
    int density = layer.scrolls || layer.isTable        ? Layer::OneLineThings
                  : layer.HasThings() || layer.HasMap() ? Layer::PartsShare
                                                        : Layer::OneEach;
    std::vector<Row> rows;
    for (; density < Layer::NUM; ++density)
        if (rows = layer.Lay(static_cast<Layer::Density>(density)); std::ssize(rows) <= height) break;
    return rows;
}

}  // namespace

std::string TerminalPage::Caption(const Item& item) {
    auto parts = Split(item.text, " / ");
    auto told = std::ranges::find_if(
        parts, [&](auto& part) { return ToLower(part) == item.state || (item.kind == "slider" && ParseNumber<float>(part)); });
    if (told != parts.end()) std::rotate(told, told + 1, parts.end());  // "BGM 100", however it is drawn
    std::string text;
    for (auto& part : parts)
        text += (text.empty() || text.ends_with("×") ? "" : Driver::IsValue(part) ? " " : "  ") + (part == "x" ? "×" : part);
    if (told != parts.end() || item.state.empty()) return text;
    return text + (item.kind == "input" ? ": " + item.state : " (" + item.state + ")");
}

TerminalPage::TerminalPage(const std::vector<Item>& items, int width, int screenHeight) {
    int top = TopOf(items);
    Layer layer(items, top, true, width, screenHeight);
    rows = Lay(layer, screenHeight);
    height = static_cast<int>(rows.size());
    widgets = std::move(layer.widgets);
    lists = std::move(layer.lists);
    for (int below = top - 1; below >= 0 && std::ssize(rows) < screenHeight; --below) {
        auto covered = Layer(items, below, false, width, screenHeight).Lay(Layer::PartsShare);
        if (covered.empty()) continue;
        rows.emplace_back();
        rows.insert(rows.end(), covered.begin(), covered.end());
    }
}

bool TerminalPage::FitLists(const std::vector<Item>& items, int width, int height) {
    constexpr int Fewest = 3;
    std::vector<Item> onTop;
    for (int top = TopOf(items); auto& item : items)
        if (item.layer == top) onTop.push_back(item);
    std::map<ScrollView*, std::vector<const SceneObject*>> lists;
    for (auto* thing : ThingsOf(onTop)) {
        auto view = thing && IsListRow(*thing) ? thing->Parent()->GetAbove<ScrollView>() : Ref<ScrollView>();
        if (view && view->Vertical && !std::ranges::count(lists[view.Get()], thing)) lists[view.Get()].push_back(thing);
    }
    auto longest = std::ranges::max_element(lists, {}, [](auto& list) { return list.second.size(); });
    if (longest == lists.end()) return false;
    auto& view = *longest->first;
    int shown = static_cast<int>(longest->second.size());
    int free = height - static_cast<int>(Lay(Layer(items, TopOf(items), true, width, height), height).size());
    bool mayGrow = free > 1 && view.Range(1) > 1, mustShrink = free < 0 && shown > Fewest;
    if (!mayGrow && !mustShrink) return false;
    int rows = std::max(shown + (mayGrow ? free - 1 : free), Fewest);
    view.SetViewLength(1, view.ViewLength(1) * static_cast<float>(rows) / static_cast<float>(shown));
    return true;
}

}  // namespace engine
