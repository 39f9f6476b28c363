// What the developers' tools have in common: lines to read and a list of rows to touch, which keywords narrow. A tool is one
// source file; a scene in content/builtin/9_debug.index names its class, and nothing else need know it.
//
//     class TestTeamSelect : public Test::Screen {
//         COMPONENT(TestTeamSelect, Test::Screen)
//         Lines Preview() override { return {"ステージ " + StagePath}; }
//         Rows MainRows() override { return {{"バトル開始", [this] { OnStart(); }}}; }
//     };
//
// After each touch the rows are asked for anew; the preview follows in every frame.
#pragma once
#include <functional>

#include "engine/Widgets.h"
#include "ui/lists/RecyclableItemsScrollContent.h"
#include "units/BattleMode.h"

namespace Test {

class RowCell;

class Screen : public engine::Component, public IRecyclableItemsScrollContentDataProvider {
    COMPONENT(Screen, engine::Component)
    using Lines = std::vector<std::string>;
    using Use = std::function<void(const std::string&)>;
    struct Row {
        std::string Title;
        std::function<void()> Act;
        bool IsListed = false;  // one of many: shown when it holds all keywords
    };
    using Rows = std::vector<Row>;

    void OnStart() override;
    void OnFrame() override;
    void OnReturn();  // to the page before, from the first one out of the tool
    int DataCount() const override { return static_cast<int>(m_Rows.size()); }
    engine::Vector2 GetItemScale(int index) override;
    engine::Ref<engine::SceneObject> GetItem(int index, const engine::Ref<engine::SceneObject>& recyclableItem) override;

    engine::Ref<engine::Label> ref_Title;
    engine::Ref<engine::SceneObject> ref_Preview;
    engine::Ref<engine::Label> ref_Return;
    engine::Ref<engine::InputField> m_TextFilter;
    engine::Ref<engine::Label> ref_FilterName;
    engine::Ref<RecyclableItemsScrollContent> scrollContent;
    engine::Ref<RowCell> itemPrefab;
    std::string m_Name;  // of the tool

protected:
    virtual Rows MainRows() = 0;
    virtual Lines Preview() { return {}; }
    virtual void Leave();                     // to the hub
    virtual bool CanLeave() { return true; }  // else its first page stays, and the back key is not its own
    virtual bool IsFound(const std::string& title, const Lines& keywords) const;

    void Show();                                               // the rows as they are now
    void Open(std::string title, std::function<Rows()> rows);  // a page over this one
    // A row that shows a value. Touched, it offers others, or takes what is typed.
    Row Choice(const std::string& title, const std::string& now, std::function<Lines()> options, Use use);
    Row Field(const std::string& title, const std::string& now, Use use);
    Row Template(const std::string& title, std::string& path, const char* piece, std::function<void()> use = {});  // one of TemplatePaths
    // A value of an enumeration, by the names of its members.
    template <class E>
    Row Member(const std::string& title, E& value, std::function<void()> use = {}) {
        return Choice(title, std::string(NameOf(value)), &MembersOf<E>, [&value, use](auto& name) {
            value = ParseEnum<E>(name).value_or(value);
            if (use) use();
        });
    }
    template <class E>
    static Lines MembersOf() {
        Lines names;
        for (int i = 0; i < Idx(E::Num); ++i) names.emplace_back(NameOf(static_cast<E>(i)));
        return names;
    }
    void Fail(const std::string& problem);  // to the log, and on the screen until the next touch
    void FightOn(const std::string& stage, eBattleMode mode);

private:
    engine::Routine StartOn(std::string stage, eBattleMode mode);
    struct Page {
        std::string title;
        std::function<Rows()> rows;
        Use typed;  // takes the text instead of the keywords
        Lines keywords;
    };
    void OnFilterInputEnd(const std::string& text);
    void Push(Page page);
    void Touch(int index);
    std::vector<Page> m_Pages;
    Rows m_Rows;
    std::string m_Problem;
};

std::string OneDecimal(float value);
std::string OneDecimal(const engine::Vector3& v);

// A blank or a comma parts keywords; a text holds them when it holds each.
Screen::Lines ToKeywords(const std::string& text);
bool IsMatchFilterKeywords(const std::string& text, const Screen::Lines& keywords);

// Whatever the letter case: archives have their names in lower case.
bool IsIn(std::string_view path, std::string_view piece);

// All templates that can be loaded and whose path holds one of these pieces, in any letter case: those that ship with the game,
// those that the resource path table, a kaiju's, a quest's or a diorama part's record names, and those in the archives.
Screen::Lines TemplatePaths(std::initializer_list<std::string_view> pieces);

}  // namespace Test
