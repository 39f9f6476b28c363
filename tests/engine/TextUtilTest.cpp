/*
 * Checks the text helpers on what real input brings: damaged UTF-8, characters of two UTF-16
 * units, markup, terminal escapes, and wide or combining characters. The tests share no state;
 * many walk a table of inputs and expected results.
 */
#include "engine/TextUtil.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(TextUtil, BadBytesReadAsReplacement) {
    struct {
        const char *bytes, *text;
    } const cases[] = {
        {"怪獣\U0001F600", "怪獣\U0001F600"},
        {"a\x80z", "a\uFFFDz"},
        {"\xE3\x81", "\uFFFD"},  // cut short
        {"\xC0\xAF", "\uFFFD\uFFFD"},
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},  // overlong; a surrogate
        {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},
    };
    // One replacement for a bad byte, but also just one for a sequence that merely ends too soon:
    // E3 81 gives one, ED A0 80 three.
    for (auto& c : cases) EXPECT_EQ(FromUtf16(ToUtf16(c.bytes)), c.text);
    EXPECT_EQ(FromUtf16(u"a\xD83D"), "a\uFFFD");
}

TEST(TextUtil, CountsAndCutsInUtf16Units) {
    std::string text = "獣\U0001F600ab";  // 1, 2, 1 and 1 units
    EXPECT_EQ(Utf16Length(text), 5u);
    // A pair is not halved: {0, 2} leaves out the picture, as one unit is too few for it, and {2,
    // 2} starts in its middle, drops that half and goes on to a.
    struct {
        size_t start, count;
        const char* part;
    } const cases[] = {{0, 1, "獣"}, {0, 2, "獣"},  {0, 3, "獣\U0001F600"},       {1, 2, "\U0001F600"}, {2, 2, "a"},
                       {2, 1, ""},   {3, 99, "ab"}, {3, std::string::npos, "ab"}, {9, 1, ""},           {1, 0, ""}};
    for (auto& c : cases) EXPECT_EQ(Utf16Part(text, c.start, c.count), c.part) << c.start << " " << c.count;
}

TEST(TextUtil, TrimsUnicodeWhiteSpace) {
    EXPECT_EQ(Trim("\u3000 \t怪 獣\u00A0\r\n"), "怪 獣");
    EXPECT_EQ(Trim(" \u3000"), "");
    EXPECT_TRUE(IsBlank("") && IsBlank("\u3000 \n") && IsBlank("\u200D\u3164 \u0301"));
    EXPECT_FALSE(IsBlank(" . ") || IsBlank("\u200Dア"));
}

TEST(TextUtil, SplitsAndReplaces) {
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(Split(",a,,b,", ','), (Pieces{"", "a", "", "b", ""}));
    EXPECT_EQ(Split("", ','), Pieces{""});
    EXPECT_EQ(Split("a[LF]b", "[LF]"), (Pieces{"a", "b"}));
    // Matches are taken from the left without overlap: the first two letters become b, the third
    // stays.
    EXPECT_EQ(ReplaceAll("aaa", "aa", "b"), "ba");
    EXPECT_EQ(ReplaceAll("x", "", "b"), "x");
}

TEST(TextUtil, StripsOnlyRealMarkup) {
    EXPECT_EQ(StripMarkup("<color=#ff0000>赤</color> <SIZE=30><b>大</b></size>"), "赤 大");
    for (const char* plain : {"a < b > c", "<3", "<bold>", "<color=red", "<"}) EXPECT_EQ(StripMarkup(plain), plain);
}

TEST(TextUtil, StripsWhatSteersATerminal) {
    // A sequence goes as a whole, even one cut short. U+009B starts one as ESC [ does, but the raw
    // byte 9B is bad UTF-8 and turns into a replacement, so 2J stays as text.
    struct {
        const char *from, *to;
    } const cases[] = {
        {"a\x1B[31;1mb\x1B[0m", "ab"},
        {"a\x1B]0;title\ab", "ab"},
        {"a\x1B]52;c;eA==\x1B\\b", "ab"},
        {"a\x1B(Bb\x1B"
         "cd",
         "abd"},
        {"a\u009B2Jb", "ab"},
        {"a\x9B"
         "2Jb",
         "a\uFFFD2Jb"},
        {"a\rb\bc\x7F\u202E\n\td", "abc\n d"},
        {"a\x1B", "a"},
        {"a\x1B[", "a"},
    };
    for (auto& c : cases) EXPECT_EQ(StripControl(c.from), c.to);
}

TEST(TextUtil, MeasuresColumns) {
    struct {
        const char* text;
        int width;
    } const cases[] = {{"abc", 3}, {"怪獣ー", 6}, {"ｶﾞ", 2}, {"か\u3099", 2}, {"ＡＢ", 4}, {"e\u0301", 1}, {"\U0001F600", 2}, {"～", 2}};
    for (auto& c : cases) EXPECT_EQ(DisplayWidth(c.text), c.width) << c.text;
    // The third character would need a sixth column, so a space fills the fifth.
    EXPECT_EQ(FitWidth("怪獣王", 5), "怪獣 ");
    EXPECT_EQ(FitWidth("ab", 4), "ab  ");
    EXPECT_EQ(FitWidth("e\u0301f", 1), "e\u0301");
}

TEST(TextUtil, CollatesKanaAsReadersExpect) {
    // The basic letters decide first, then hiragana before katakana, then the voicing mark: カ
    // follows が, yet ガキ precedes がく because き comes before く.
    const char* sorted[] = {"", "ABC", "あ", "アイ", "か", "が", "カ", "ガ", "かき", "ガキ", "がく", "きゃ", "きやあ", "ん", "怪獣"};
    for (size_t i = 0; i < std::size(sorted); ++i)
        for (size_t j = 0; j < std::size(sorted); ++j)
            EXPECT_EQ(Collate(sorted[i], sorted[j]), (i > j) - (i < j)) << sorted[i] << " " << sorted[j];
}
