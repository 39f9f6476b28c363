// What the descriptions of classes build when no content says more.
#include "TestWorld.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Graphics.h"
#include "engine/ScrollView.h"
#include "engine/Template.h"

namespace engine {
namespace {

// A scrolled list of cells whose buttons know their cell and their screen.
class DemoScreen;
class DemoCell : public Component {
    COMPONENT(DemoCell, Component)
    Ref<DemoScreen> m_Screen;
    Ref<Button> m_Button;
    Ref<Label> m_Title;
};
class DemoButton : public Component {
    COMPONENT(DemoButton, Component)
    Ref<DemoCell> m_Cell;
};
class DemoScreen : public Component {
    COMPONENT(DemoScreen, Component)
    Ref<Image> m_Content;
    Ref<DemoCell> tmpl_Cell;
    Ref<SceneObject> m_Lock, m_Last;
    List<Ref<Button>> m_Pages;
    void Hide(const Ref<SceneObject>& part) { part->SetActive(false); }
};
class FastView : public ScrollView {
    COMPONENT(FastView, ScrollView)
};
DESCRIBE(DemoCell) {
    FIELD(m_Screen);
    FIELD(m_Button).Each<DemoButton>();
    FIELD(m_Title).On("m_Button");
}
DESCRIBE(DemoButton) { FIELD(m_Cell); }
DESCRIBE(FastView) {}
DESCRIBE(DemoScreen) {
    d.Needs<ScrollView>();
    d.Needs<FastView>();
    FIELD(m_Content).On("Content");
    FIELD(tmpl_Cell);
    FIELD(m_Lock).Covers({"m_Pages"});
    FIELD(m_Last).Each<Button>();
    FIELD(m_Pages).Count(2);
    METHOD(Hide).Button("Close", "m_Last");
}

TEST(DefaultTemplateTest, PartsAreSharedSizedAndKnowTheirOwners) {
    auto canvas = SceneObject::Make("Canvas");
    canvas->Add<Canvas>();
    auto screen = Instantiate(BuildTemplate("screen", {&DemoScreen::StaticClass()}), canvas)->Get<DemoScreen>();
    auto views = screen->Owner().GetEach<ScrollView>();
    ASSERT_EQ(views.size(), 1u);  // the derived one stands in for its base
    EXPECT_TRUE(views[0].As<FastView>());
    EXPECT_EQ(views[0]->Content, Ref(&screen->m_Content->Owner()));

    auto cell = Instantiate(screen->tmpl_Cell, views[0]->Content);
    EXPECT_EQ(cell->m_Button->Get<DemoButton>()->m_Cell, cell);
    EXPECT_EQ(cell->m_Title->Owner().Name, "m_Button");
    EXPECT_FALSE(cell->m_Screen);  // the copy would refer to the template of the screen
    EXPECT_GE(views[0]->Viewport->Place().Size().y, 4 * cell->Place().Size().y);

    auto reaches = [](SceneObject& o) { return bool(Canvas::FindTouchPoint(o)); };
    for (bool locked : {true, false}) {
        screen->m_Lock->SetActive(locked);
        for (auto& page : screen->m_Pages) EXPECT_NE(reaches(page->Owner()), locked);
        EXPECT_TRUE(reaches(*screen->m_Last));
    }
    EXPECT_EQ(screen->m_Last->Place().LocalPosition(), Vector3());  // places are for content to say
    EXPECT_TRUE(Driver::Tap("Close"));
    EXPECT_FALSE(screen->m_Last->Active());
}

TEST(DefaultTemplateTest, ACellIsThereAsLongAsSomebodyMayCopyIt) {
    auto source = BuildTemplate("screen", {&DemoScreen::StaticClass()});
    auto screen = Instantiate(source)->Get<DemoScreen>();
    auto cell = screen->tmpl_Cell;
    source->DestroyNow();
    Frames(1);
    EXPECT_TRUE(Instantiate(cell));
    screen->Owner().DestroyNow();
    Frames(1);
    EXPECT_FALSE(cell);
}

}  // namespace
}  // namespace engine
