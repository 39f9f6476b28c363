#include "terminal/TerminalRow.h"

#include <algorithm>
#include <utility>

#include "engine/TextUtil.h"

using namespace engine;

int WidthOf(const TerminalRow& row) {
    int width = 0;
    for (auto& span : row) width += DisplayWidth(span.text);
    return width;
}

void AddAt(TerminalRow& row, int column, TerminalSpan span) {
    int used = WidthOf(row), gap = std::max(column - used, used > 0 ? 2 : 0);
    if (gap > 0) row.push_back({std::string(static_cast<size_t>(gap), ' ')});
    row.push_back(std::move(span));
}

static bool MayPart(char32_t before, char32_t after) {
    constexpr std::u32string_view Last = U"。、！？」』）】…ーぁぃぅぇぉっゃゅょァィゥェォッャュョ,.!?)", First = U"「『（【(";
    auto isOfWord = [](char32_t c) { return c < 0x250 && c > ' '; };
    return Last.find(after) == Last.npos && First.find(before) == First.npos && !(isOfWord(before) && isOfWord(after));
}

// Where a reader pauses: at the end of a line that its author ended there, or between two things. Else at the second place.
static size_t PauseIn(std::u32string_view line, size_t first, size_t last) {
    constexpr std::u32string_view Ends = U"。！？";
    for (size_t at = last; at > std::max(first, line.size() / 3); --at) {
        bool isEnd = line[at] == ' ' && Ends.find(line[at - 1]) != Ends.npos;
        if (isEnd || (line.substr(at).starts_with(U"  ") && at > line.size() * 2 / 3)) return at;
    }
    return last;
}

std::vector<std::string> Fold(const std::string& text, int width, int indent) {
    std::vector<std::string> lines;
    std::u32string line;
    int used = 0;
    auto end = [&](size_t length) {
        std::string whole;
        for (char32_t c : line.substr(0, length)) AppendCodePoint(whole, c);
        lines.push_back(whole.substr(0, whole.find_last_not_of(' ') + 1));
        line.erase(0, std::min(line.find_first_not_of(U' ', length), line.size()));
        line.insert(0, static_cast<size_t>(indent), U' ');
        used = 0;
        for (char32_t c : line) used += DisplayWidth(c);
    };
    for (char32_t c : CodePoints(text)) {
        if (c == '\n') {
            end(line.size());
            continue;
        }
        line += c;
        used += DisplayWidth(c);
        if (c == ' ' || used <= width) continue;
        size_t first = std::min(line.find_first_not_of(U' '), line.size()), at = PauseIn(line, first, line.size() - 1);
        while (at > first && !MayPart(line[at - 1], line[at])) --at;
        end(at > first ? at : line.size() - 1);
    }
    end(line.size());
    return lines;
}
