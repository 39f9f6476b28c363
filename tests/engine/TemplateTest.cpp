// What a description makes of a class: the parts of its default template, their places, and copies of it.
#include "TestWorld.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Graphics.h"
#include "engine/Template.h"
#include "engine/Widgets.h"

using engine::Button;
using engine::Component;
using engine::Driver;
using engine::Label;
using engine::Ref;
using engine::SceneObject;

namespace {

class Sheet : public Component {
    COMPONENT(Sheet, Component)
    Ref<Label> Title;
    // An entry with an empty name makes no part but keeps its place, so YES has the index 2.
    List<Ref<SceneObject>> Buttons;
};
DESCRIBE(Sheet) {
    FIELD(Title);
    FIELD(Buttons).Entries({"NO", "", "YES"}).Each<Button>();
}

// Describes what it inherits anew.
#define SHEET(Name, ...)         \
    class Name : public Sheet {  \
        COMPONENT(Name, Sheet)   \
        Ref<engine::Image> Mark; \
    };                           \
    DESCRIBE(Name) { __VA_ARGS__; }

// The calls add to what Sheet says of the same field, and a later one can overrule an earlier:
// Only drops the inherited Button as well as the Toggle just given to YES.
SHEET(OnlySheet, FIELD(Buttons).With<engine::Toggle>({"YES"}).Only<engine::TouchArea>())
SHEET(BareSheet, FIELD(Buttons).Bare())
SHEET(WithSheet, FIELD(Buttons).Bare().With<engine::Toggle>({"YES"}))
SHEET(CountSheet, FIELD(Buttons).Bare().Count(2))
SHEET(NoneSheet, FIELD(Buttons).None(); FIELD(Title).Hidden())
SHEET(InsideSheet, FIELD(Buttons).Bare().Inside("Title"))
SHEET(SameObjectSheet, FIELD(Title).On("."); FIELD(Buttons).None())
SHEET(SharedPartSheet, FIELD(Buttons).Bare(); FIELD(Mark).On("Buttons/2"))
SHEET(EverywhereSheet, FIELD(Buttons).None(); FIELD(Mark).Everywhere())
SHEET(BlockedSheet, FIELD(Buttons).None(); d.Blocker())

// "Name:Classes(parts)"; a hidden part has a minus sign.
std::string ShapeOf(const SceneObject& o) {
    // Walks the tree depth first; a colon sets off the first class and a plus the further ones, in
    // the order of Components().
    std::string shape = (o.ActiveSelf() ? "" : "-") + o.Name, parts;
    for (auto& c : o.Components()) shape += (&c == &o.Components()[0] ? ":" : "+") + std::string(c->Class().ShortName());
    for (auto& part : o.Children()) parts += (parts.empty() ? "" : " ") + ShapeOf(*part);
    return parts.empty() ? shape : shape + "(" + parts + ")";
}

// The strings also fix the order of parts and classes: Everywhere puts a TouchArea before the
// Image, and its part before the Title. On("Buttons/2") counts the empty entry and so puts the
// Mark on YES, while On(".") puts the Label on the root beside the sheet itself.
TEST(TemplateTest, EachOptionOfAFieldShapesItsParts) {
    const std::pair<const engine::ClassInfo*, const char*> cases[] = {
        {&Sheet::StaticClass(), "t:Sheet(Title:Label NO:Image+Button YES:Image+Button)"},
        {&OnlySheet::StaticClass(), "t:OnlySheet(Title:Label NO:TouchArea YES:TouchArea)"},
        {&BareSheet::StaticClass(), "t:BareSheet(Title:Label NO YES)"},
        {&WithSheet::StaticClass(), "t:WithSheet(Title:Label NO YES:Image+Toggle(Caption:Label))"},
        {&CountSheet::StaticClass(), "t:CountSheet(Title:Label Buttons_0 Buttons_1)"},
        {&NoneSheet::StaticClass(), "t:NoneSheet(-Title:Label)"},
        {&InsideSheet::StaticClass(), "t:InsideSheet(Title:Label(NO YES))"},
        {&SameObjectSheet::StaticClass(), "t:SameObjectSheet+Label"},
        {&SharedPartSheet::StaticClass(), "t:SharedPartSheet(Title:Label NO YES:Image)"},
        {&EverywhereSheet::StaticClass(), "t:EverywhereSheet(Mark:TouchArea+Image Title:Label)"},
        {&BlockedSheet::StaticClass(), "t:BlockedSheet(Blocker:TouchArea Title:Label)"},
    };
    for (auto& [type, shape] : cases) EXPECT_EQ(ShapeOf(*engine::BuildTemplate("t", {type})), shape);
}

// ---- Owners, templates, events ---------------------------------------------------------------

class Desk;
class Drawer : public Component {
    COMPONENT(Drawer, Component)
    Ref<Desk> Owner;
    Ref<Drawer> Next;  // a class inside itself is left out
    void OnClick();
};

class Desk : public Component {
    COMPONENT(Desk, Component)
    void OnKnock(int times) { Knocks += times; }
    // Tells who was called: a tap on Once adds 1, on Thrice 3 and on a drawer 100, which makes the
    // 104 in the test.
    int Knocks = 0;
    List<Ref<Drawer>> Drawers;
    Ref<SceneObject> tmpl_Paper;
};
void Drawer::OnClick() { Owner->Knocks += 100; }

DESCRIBE(Drawer) {
    // Gets no part of its own here: it is filled with the Desk that holds the drawer, which
    // OnClick needs.
    FIELD(Owner);
    FIELD(Next).Part();
    METHOD(OnClick).On("OnClick");
}
DESCRIBE(Desk) {
    FIELD(Drawers).Entries({"LEFT", "", "RIGHT"});
    FIELD(tmpl_Paper).Each<Label>().Text("[num]");
    // Makes two more parts, whose clicks call the method with the text turned into its parameter,
    // here the int 1 or 3.
    METHOD(OnKnock).Button("Once", "1").Button("Thrice", "3");
}

class TemplateOnScreenTest : public testing::Test {
protected:
    void SetUp() override {
        m_Canvas = SceneObject::Make("Canvas");
        m_Canvas->Add<engine::Canvas>();
    }
    Ref<SceneObject> m_Canvas;
};

TEST_F(TemplateOnScreenTest, ACopyReportsToItselfAndNotToItsTemplate) {
    auto t = engine::BuildTemplate("desk", {&Desk::StaticClass()});
    // Handlers added at run time belong to this one button. If copying took them along, the tap on
    // Once below would fail the test.
    t->FindChild("Once")->Get<Button>()->OnClick.Add([] { FAIL() << "added in code, and copied"; });
    // The second copy is made from a copy, so its references must be turned to itself once more
    // and not left on desk.
    auto desk = engine::Instantiate(t, m_Canvas)->Get<Desk>(), copy = engine::Instantiate(desk, m_Canvas);
    ASSERT_EQ(copy->Drawers.size(), 3u);
    EXPECT_FALSE(copy->Drawers[1]);
    EXPECT_TRUE(copy->Drawers[0]->Owner == copy);
    EXPECT_FALSE(copy->Drawers[0]->Next);
    EXPECT_TRUE(copy->tmpl_Paper->IsTemplate());
    EXPECT_EQ(copy->tmpl_Paper->Get<Label>()->Text, "[num]");

    desk->Owner().SetActive(false);
    for (auto* label : {"Once", "Thrice", "RIGHT"}) EXPECT_TRUE(Driver::Tap(label)) << label;  // so none covers another
    EXPECT_EQ(copy->Knocks, 104);
    EXPECT_EQ(desk->Knocks + t->Get<Desk>()->Knocks, 0);
}

// Two classes on one root that both have a "Door".
class Porch : public Component {
    COMPONENT(Porch, Component)
    int Rings = 0;
    Ref<SceneObject> Door;
};
class Hall : public Porch {
    COMPONENT(Hall, Porch)
};
class Cellar : public Porch {
    COMPONENT(Cellar, Porch)
};
class Bell : public Component {
    COMPONENT(Bell, Component)
    Ref<Porch> Of;
    void OnClick() { ++Of->Rings; }
};
DESCRIBE(Bell) {
    FIELD(Of);
    METHOD(OnClick).On("OnClick");
}
// Hall and Cellar inherit this, so both ask for a Door with a Bell.
DESCRIBE(Porch) { FIELD(Door).Each<Bell>(); }
DESCRIBE(Hall) {}
DESCRIBE(Cellar) {}

// The Door is asked for twice but made once. One Bell ringing once could raise the Rings of just
// the Porch in its Of, so both counts at 1 show that neither class was left out.
TEST_F(TemplateOnScreenTest, ClassesOnOneRootShareAPartThatReportsToBoth) {
    auto house = engine::Instantiate(engine::BuildTemplate("house", {&Hall::StaticClass(), &Cellar::StaticClass()}), m_Canvas);
    EXPECT_EQ(house->ChildCount(), 1u);
    EXPECT_TRUE(Driver::Tap("Door"));
    EXPECT_EQ(house->Get<Hall>()->Rings, 1);
    EXPECT_EQ(house->Get<Cellar>()->Rings, 1);
}

}  // namespace
