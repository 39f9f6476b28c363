// The one order in which a player's terminal shows any screen.
#include "engine/TerminalPage.h"

#include "TestWorld.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"

using engine::Driver;
using engine::TerminalPage;
using Item = Driver::Item;

namespace {

// Joins the spans of a row and trims it, so the expected rows show neither styles nor padding at
// the ends.
std::vector<std::string> Texts(const TerminalPage& page) {
    std::vector<std::string> rows;
    for (auto& row : page.rows) {
        std::string text;
        for (auto& span : row) text += span.text;
        rows.push_back(engine::Trim(text));
    }
    return rows;
}

// Text has no object to press while Button has one; from tells where a thing stands, and things
// without a parent of their own share the window.
struct TerminalPageTest : testing::Test {
    engine::Ref<engine::SceneObject> window = engine::SceneObject::Make("Window");
    Item Text(const std::string& text, engine::Ref<engine::SceneObject> on = {}) {
        return {.text = text, .kind = "text", .from = engine::SceneObject::Make("Text", on ? on : window)};
    }
    Item Button(const std::string& text, engine::Ref<engine::SceneObject> on = {}) {
        auto button = engine::SceneObject::Make("Button", on ? on : window);
        return {.text = text, .kind = "button", .object = button, .from = button};
    }
};

// The rows come in unsorted: the button before the name, and the name twice. The page must print
// the name once, in front, padded to the widest: イワガラド takes 10 columns and アビロス 8, hence two more
// spaces.
TEST_F(TerminalPageTest, AQuestionThenItsAnswersThenEachThingOnALineWithItsNameFirst) {
    std::vector<Item> items;
    for (auto* name : {"イワガラド", "アビロス"}) {
        auto row = engine::SceneObject::Make(Str("Row_", items.size()), window);
        items.push_back(Button("入札へ", row));
        items.push_back(Text(name, row));
        items.push_back(Text("のこり時間 00:03", row));
        items.push_back(Text(name, row));
    }
    items.push_back(Button("いいえ"));
    items.push_back(Button("SELECT"));
    items.back().purpose = "受け取る";
    items.push_back(Text("すべて受け取りますか？"));
    TerminalPage page(items, 60, 20);
    EXPECT_EQ(Texts(page),
              (std::vector<std::string>{"すべて受け取りますか？", "[1] いいえ  [2] 受け取る  SELECT",
                                        "イワガラド  [3] 入札へ  のこり時間 00:03", "アビロス    [4] 入札へ  のこり時間 00:03"}));
    // Numbers count from 1 and widgets from 0, so [3] is widgets[2], the first button pushed.
    EXPECT_EQ(page.widgets[2].object, items[0].object);
}

// The う goes down with the stop, which may not begin a row. The read-only button takes no number,
// so 戻る is [1].
TEST_F(TerminalPageTest, WhatIsOnlyReadHasNoNumberAndNoLineBeginsWithAStop) {
    std::vector<Item> items{Text("相手をタップして、攻撃しましょう。"), Button("ゴールド 10"), Button("戻る")};
    items[1].isOnlyRead = true;
    EXPECT_EQ(Texts(TerminalPage(items, 37, 20)),
              (std::vector<std::string>{"相手をタップして、攻撃しましょ", "う。", "ゴールド 10", "[1] 戻る"}));
}

// Cells are two columns wide, so P1 and the dot beside it read "P1.". At 40 columns the row with
// the HP fits beside the map; at 20 it goes below the choices.
TEST_F(TerminalPageTest, ATableStandsBesideTheMapOrBelowTheChoices) {
    Driver::Picture field{
        "レイザの行動", {{{"P1", {0, 0, 1}}, {"."}}, {{"."}, {"E1", {1, 0, 0}}}}, "E 相手", {"P1 → E1 20"}, {"P1 レイザ HP 90"}};
    Driver::Extras()["battle"] = {.picture = [=] { return field; }};
    auto items = Driver::Look();
    items.push_back(Button("待機"));
    EXPECT_EQ(Texts(TerminalPage(items, 40, 20)),
              (std::vector<std::string>{"レイザの行動", "1 2  P1 レイザ HP 90", "1 P1.", "2 . E1", "E 相手", "[1] 待機", "P1 → E1 20"}));
    EXPECT_EQ(Texts(TerminalPage(items, 20, 20)),
              (std::vector<std::string>{"レイザの行動", "1 2", "1 P1.", "2 . E1", "E 相手", "[1] 待機", "P1 レイザ HP 90", "P1 → E1 20"}));
}

}  // namespace
