// Touches on a canvas: what they reach, in which order the events come, and what the widgets make of them.
#include <gtest/gtest.h>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/Graphics.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"
#include "engine/ScrollView.h"
#include "engine/Template.h"
#include "engine/World.h"

namespace engine {
namespace {

// Shared by the Recorders of a test and outlives it, so SetUp empties it.
std::vector<std::string> s_Events;

// Writes down the events of its object and its own frame hook.
class Recorder : public Component, public PressHandler, public ClickHandler, public HoverHandler {
    COMPONENT(Recorder, Component)
    void OnFrame() override { s_Events.push_back("frame"); }
    void OnPointerDown(const PointerEvent&) override { s_Events.push_back("down"); }
    void OnPointerUp(const PointerEvent&) override { s_Events.push_back("up"); }
    void OnPointerClick(const PointerEvent&) override { s_Events.push_back("click"); }
    void OnPointerEnter(const PointerEvent&) override { s_Events.push_back("enter"); }
    void OnPointerExit(const PointerEvent&) override { s_Events.push_back("exit"); }
};
DESCRIBE(Recorder) {}

// Notes how far apart two fingers are in each frame.
class Pinched : public Component {
    COMPONENT(Pinched, Component)
    std::vector<float> Distances;
    void OnFrame() override {
        auto& t = Input::Touches();
        if (t.size() == 2) Distances.push_back(Vector2::Distance(t[0].Position, t[1].Position));
    }
};
DESCRIBE(Pinched) {}

// Shows the first units of its label.
class Cutter : public TextModifier {
    COMPONENT(Cutter, TextModifier)
    int Seen = 0, Kept = 0;
    // Both numbers are vertices, not units. The comma stores what came in and returns Kept, the
    // number that is to remain.
    int ModifyVertices(int count) override { return Seen = count, Kept; }
};
DESCRIBE(Cutter) {}

class WidgetTest : public testing::Test {
protected:
    // Also called by hand to begin again within a test, so it must rebuild whatever a case may
    // have changed.
    void SetUp() override {
        ResetAll();
        s_Events.clear();
        m_Canvas = MakeCanvas(0);
    }
    void TearDown() override { ResetAll(); }

    static Ref<SceneObject> MakeCanvas(int order) {
        auto o = SceneObject::Make("Canvas");
        o->Add<Canvas>()->SortOrder = order;
        return o;
    }
    // A part of 100 x 100 with its middle there, from the middle of its parent.
    template <class T = Image>
    static Ref<T> MakePart(const Ref<SceneObject>& parent, Vector2 at = {}, Vector2 size = {100, 100}) {
        auto o = SceneObject::Make("part", parent);
        o->Place().Parts().AnchoredPosition = at;
        o->Place().SetSize(size);
        if constexpr (!std::is_base_of_v<Graphic, T>) o->Add<Image>();
        return o->Add<T>();
    }
    static Vector2 Middle() { return Device::ScreenSize() / 2; }
    // Presses and releases before a frame runs; the first frame delivers the press, the second the
    // release and the click. A widget that cannot be reached gives an empty touch point, and the
    // press then must not click it.
    static void Tap(const Ref<Component>& widget) {
        Input::Press(Canvas::FindTouchPoint(widget->Owner()));
        Input::Release();
        World::I().Frame();
        World::I().Frame();
    }
    Ref<SceneObject> m_Canvas;
};

TEST_F(WidgetTest, TapTakesTwoFramesAndPrecedesTheirHooks) {
    auto button = MakePart<Recorder>(m_Canvas);
    // Gets the first frame out of the way, so the list below starts with the tap.
    World::I().Frame();
    s_Events.clear();
    Tap(button);
    World::I().Frame();
    EXPECT_EQ(s_Events, (std::vector<std::string>{"enter", "down", "frame", "up", "click", "exit", "frame", "frame"}));
}

TEST_F(WidgetTest, OnlyWhatAFingerReachesIsClicked) {
    struct Case {
        const char* name;
        std::function<void(Ref<Button>, Ref<SceneObject> canvas)> prepare;
        bool clicked;
    };
    // Lies 5000 units off, so it meets the finger through Everywhere and not through its own
    // rectangle.
    auto blocker = [](const Ref<SceneObject>& on) {
        auto area = MakePart<TouchArea>(on, {5000, 0});
        area->Everywhere = true;
        return area;
    };
    // Goes to the front of the sibling list, where it would lie behind the button; what it takes,
    // it takes through Covers.
    auto covering = [](const Ref<SceneObject>& on, const Ref<SceneObject>& part) {
        auto area = MakePart<TouchArea>(on);
        area->Covers = {part};
        area->Owner().SetAsFirstSibling();
        return area;
    };
    // The press is aimed at the button, so parts that merely share its place do not stop it. An
    // Everywhere area stops it from a later place or a higher canvas, unless it lies inside the
    // button or takes no touches. Covers stops it even from an earlier sibling.
    const Case cases[] = {
        {"free", [](auto, auto) {}, true},
        {"not interactable", [](auto b, auto) { b->Interactable = false; }, false},
        {"disabled", [](auto b, auto) { b->SetEnabled(false); }, false},
        {"hidden", [](auto b, auto) { b->Owner().SetActive(false); }, false},
        {"squeezed to nothing", [](auto b, auto) { b->Place().SetLocalScale({0, 1, 1}); }, false},
        {"locked by its group", [](auto, auto c) { c->template Add<CanvasGroup>()->Interactable = false; }, false},
        {"its group lets touches through", [](auto, auto c) { c->template Add<CanvasGroup>()->BlocksTouches = false; }, false},
        {"other parts stand in the same place", [](auto, auto c) { MakePart<Button>(c), MakePart<TouchArea>(c); }, true},
        {"a later part covers the screen", [&](auto, auto c) { blocker(c); }, false},
        {"that part takes no touches", [&](auto, auto c) { blocker(c)->TakesTouches = false; }, true},
        {"an earlier part covers the screen", [&](auto, auto c) { blocker(c)->Owner().SetAsFirstSibling(); }, true},
        {"a part inside it covers the screen", [&](auto b, auto) { blocker(&b->Owner()); }, true},
        {"a higher canvas covers it", [&](auto, auto) { blocker(MakeCanvas(1)); }, false},
        {"a lower canvas covers it", [&](auto, auto) { blocker(MakeCanvas(-1)); }, true},
        {"a part covers what it lies in", [&](auto, auto c) { covering(c, c); }, false},
        {"a hidden part covers it", [&](auto b, auto c) { covering(c, &b->Owner())->Owner().SetActive(false); }, true},
        {"a part covers another", [&](auto, auto c) { covering(c, &MakePart<Button>(c)->Owner()); }, true},
        {"it lies on what covers all", [&](auto b, auto c) { b->Owner().SetParent(&covering(c, c)->Owner()); }, true},
    };
    for (auto& c : cases) {
        // Gives each case a fresh world and canvas, so no blocker of an earlier case remains.
        SetUp();
        int clicks = 0;
        auto button = MakePart<Button>(m_Canvas);
        button->OnClick.Add([&] { ++clicks; });
        c.prepare(button, m_Canvas);
        // A button that is not usable itself is judged by its clicks alone; for the others the
        // search for a touch point must agree with the outcome.
        if (button->IsUsable()) EXPECT_EQ(bool(Canvas::FindTouchPoint(button->Owner())), c.clicked) << c.name;
        Tap(button);
        EXPECT_EQ(clicks, c.clicked) << c.name;
    }
}

// The picture handles no clicks, so the event climbs to inner, and to outer once inner is
// disabled. Had inner passed it on as well, the first round would have written both names.
TEST_F(WidgetTest, TheNearestHandlerGetsTheEventAndADisabledOneLetsItPass) {
    std::string clicked;
    auto outer = MakePart<Button>(m_Canvas), inner = MakePart<Button>(&outer->Owner());
    auto picture = MakePart<Image>(&inner->Owner());
    outer->OnClick.Add([&] { clicked += "outer "; });
    inner->OnClick.Add([&] { clicked += "inner "; });
    for (bool enabled : {true, false}) {
        inner->SetEnabled(enabled);
        Input::Press({picture, Middle()});
        Input::Release();
        World::I().Frame();
        World::I().Frame();
    }
    EXPECT_EQ(clicked, "inner outer ");
}

TEST_F(WidgetTest, AFingerThatLeavesAButtonDoesNotClickIt) {
    auto button = MakePart<Recorder>(m_Canvas);
    Input::Press(Canvas::FindTouchPoint(button->Owner()));
    // The part reaches 50 to either side of the middle, so 1000 is outside and 0 inside. With
    // press and release that makes five steps, one for each of the five frames below.
    for (float x : {1000.0f, 0.0f, 1000.0f}) Input::Move(Middle() + Vector2(x, 0));
    Input::Release();
    for (int i = 0; i < 5; ++i) World::I().Frame();
    std::erase(s_Events, "frame");
    EXPECT_EQ(s_Events, (std::vector<std::string>{"enter", "down", "exit", "enter", "exit", "up"}));
}

TEST_F(WidgetTest, ACanvasFillsTheViewOfItsCamera) {
    auto camera = SceneObject::Make("camera")->Add<Camera>();
    camera->Place().SetPosition({3, 4, 5});
    camera->Place().SetEulerAngles({20, 70, 0});
    auto canvas = m_Canvas->Get<Canvas>();
    canvas->WorldCamera = camera;
    // At this scale the offset {100, 200} becomes {200, 400} pixels from the middle.
    canvas->ScaleFactor = 2;
    for (bool flat : {false, true}) {
        camera->Orthographic = flat;
        auto button = MakePart<Button>(m_Canvas, {100, 200});
        World::I().Frame();
        auto point = Canvas::FindTouchPoint(button->Owner());
        EXPECT_LT(Vector2::Distance(point.at, Middle() + Vector2(200, 400)), 0.1f);
        // Reaches the same pixel by another way, through world space and the camera. The last
        // check goes back from the pixel, for which it needs the depth in seen.z.
        Vector3 seen = camera->WorldToScreenPoint(button->Place().Position());
        EXPECT_LT(Vector2::Distance(point.at, {seen.x, seen.y}), 0.1f);
        EXPECT_LT(Canvas::ScreenToLocal(button->Owner(), point.at).Length(), 0.1f);
        EXPECT_LT(Vector3::Distance(camera->ScreenToWorldPoint(seen), button->Place().Position()), 0.001f);
    }
}

TEST_F(WidgetTest, TwoFingersMoveInTheSameFrames) {
    auto pinched = MakePart<Pinched>(m_Canvas);
    World::I().Frame();
    // Both fingers go 100 outwards in two steps, so the gap is 200, 300, 400, and 400 once more in
    // the frame of the release.
    auto pinch = [] { Driver::DragScreen({{{400, 500}, {300, 500}}, {{600, 500}, {700, 500}}}, 2); };
    pinch();
    EXPECT_EQ(pinched->Distances, (std::vector<float>{200, 300, 400, 400}));
    EXPECT_TRUE(Input::Touches().empty());
    // Now the second finger is ignored, and Pinched adds nothing to its four entries.
    Input::MultiTouch = false;
    pinch();
    EXPECT_EQ(pinched->Distances.size(), 4u);
}

TEST_F(WidgetTest, AHeldFingerStaysDownOverTheCanvasAndOffTheScene) {
    auto button = MakePart<Recorder>(m_Canvas);
    Input::Press(Canvas::FindTouchPoint(button->Owner()));
    for (auto phase : {TouchPhase::Began, TouchPhase::Stationary, TouchPhase::Stationary}) {
        World::I().Frame();
        ASSERT_EQ(Input::Touches().size(), 1u);
        EXPECT_EQ(Input::Touches()[0].Phase, phase);
        EXPECT_TRUE(Input::IsOverCanvas(0));
        // A touch that the canvas has taken is reported above the top edge of the screen, so code
        // that reads touches for the scene does not find it there.
        EXPECT_GT(Input::Touches()[0].Position.y, Device::ScreenSize().y);
    }
    button->Owner().SetActive(false);  // hidden under the finger: no click
    Input::Release();
    World::I().Frame();
    // An ended touch stays in the list for one frame, so that frame hooks can see the end.
    EXPECT_EQ(Input::Touches()[0].Phase, TouchPhase::Ended);
    EXPECT_EQ(std::count(s_Events.begin(), s_Events.end(), "click"), 0);
    World::I().Frame();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(WidgetTest, ATouchOnTheOpenScreenMeetsOnlyWhatCoversIt) {
    MakePart<Recorder>(m_Canvas);
    // Touches a place and not a part: unlike Press, TouchDown is not aimed, so the Recorder in the
    // middle gets no event.
    auto touch = [&] {
        Input::TouchDown(Middle());
        World::I().Frame();
        EXPECT_TRUE(Input::Touches()[0].Position == Middle());
        bool over = Input::IsOverCanvas(0);
        Input::Release();
        World::I().Frame();
        World::I().Frame();
        return over;
    };
    EXPECT_FALSE(touch());
    MakePart<TouchArea>(m_Canvas)->Everywhere = true;
    EXPECT_TRUE(touch());
    EXPECT_EQ(std::count(s_Events.begin(), s_Events.end(), "down"), 0);
}

TEST_F(WidgetTest, MultiTouchAndKeys) {
    Input::TouchDown({1, 1}, 0);
    Input::TouchDown({2, 2}, 1);
    Input::PressBack();
    World::I().Frame();
    EXPECT_EQ(Input::Touches().size(), 2u);
    EXPECT_TRUE(Input::IsKeyDown(Key::Back));
    Input::Release(0);
    Input::Release(1);
    World::I().Frame();
    EXPECT_FALSE(Input::IsKeyDown(Key::Back) || Input::IsKeyHeld(Key::Back));

    Input::MultiTouch = false;
    Input::TouchDown({1, 1}, 0);
    Input::TouchDown({2, 2}, 1);
    World::I().Frame();
    EXPECT_EQ(Input::Touches().size(), 1u);
}

// ---- Scroll views ----------------------------------------------------------------------------

class ScrollTest : public WidgetTest {
protected:
    // A view of 200 x 200 onto five buttons of 100 each, one below the other.
    void SetUp() override {
        WidgetTest::SetUp();
        m_View = MakePart<ScrollView>(m_Canvas, {}, {200, 200});
        m_View->Owner().Add<RectMask>();
        m_View->Horizontal = false;
        // Its middle is 150 below that of the view and its height is 500, so its top is at -150 +
        // 250 = 100, the top edge of the view: the list starts at its beginning.
        m_View->Content = &MakePart<Image>(&m_View->Owner(), {0, -150}, {200, 500})->Owner();
        for (int i = 0; i < 5; ++i) {
            // The middles lie at 200, 100, 0, -100 and -200 in the content, which is 50, -50,
            // -150, -250 and -350 in the view, so the first two are in sight at first.
            m_Buttons.push_back(MakePart<Button>(m_View->Content, {0, 200.0f - 100 * static_cast<float>(i)}, {200, 100}));
            m_Buttons.back()->OnClick.Add([this, i] { m_Clicked = i; });
        }
        World::I().Frame();
    }
    void TearDown() override {
        m_Buttons.clear();
        WidgetTest::TearDown();
    }
    // Queues the press and the moves, then runs one frame more than there are moves, the first
    // being for the press. The finger stays down; the caller releases it, at once for a fling or
    // after a rest.
    void Drag(float by, int frames) {
        auto from = Canvas::FindTouchPoint(m_Buttons[1]->Owner());
        Input::Press(from);
        for (int i = 1; i <= frames; ++i) Input::Move(from.at + Vector2(0, by * static_cast<float>(i) / static_cast<float>(frames)));
        for (int i = 0; i <= frames; ++i) World::I().Frame();
    }
    Ref<ScrollView> m_View;
    std::vector<Ref<Button>> m_Buttons;
    int m_Clicked = -1;
};

TEST_F(ScrollTest, ADragOnAButtonScrollsAndDoesNotClick) {
    EXPECT_FLOAT_EQ(m_View->NormalizedPosition().y, 1);
    Drag(150, 3);
    // The content is 300 longer than the view, and 150 of that is half the way.
    EXPECT_FLOAT_EQ(m_View->NormalizedPosition().y, 0.5f);
    World::I().Frame();  // the finger rests, so nothing goes on by itself
    Input::Release();
    for (int i = 0; i < 10; ++i) World::I().Frame();
    EXPECT_FLOAT_EQ(m_View->NormalizedPosition().y, 0.5f);
    EXPECT_EQ(m_Clicked, -1);
    // The content now stands 150 higher, which brings the middle of button 2 to that of the view.
    Tap(m_Buttons[2]);
    EXPECT_EQ(m_Clicked, 2);
}

TEST_F(ScrollTest, GoesOnAfterAFlingAndStopsUnderAFinger) {
    Drag(60, 3);
    Input::Release();
    // Released without a rest, so the view keeps its speed, loses some of it by the next frame,
    // and goes on from 1 towards 0, the end.
    World::I().Frame();
    float speed = m_View->Velocity.y, at = m_View->NormalizedPosition().y;
    World::I().Frame();
    EXPECT_GT(speed, m_View->Velocity.y);
    EXPECT_GT(m_View->Velocity.y, 0);
    EXPECT_LT(m_View->NormalizedPosition().y, at);
    Input::Press(Canvas::FindTouchPoint(m_Buttons[2]->Owner()));
    World::I().Frame();
    EXPECT_EQ(m_View->Velocity.y, 0);
}

TEST_F(ScrollTest, SpringsBackFromBeyondAnEndUnlessClamped) {
    for (bool elastic : {true, false}) {
        m_View->Elastic = elastic;
        // Pulls down from the beginning, where nothing lies above: an elastic view goes beyond 1,
        // a clamped one stays.
        Drag(-100, 2);
        EXPECT_EQ(m_View->NormalizedPosition().y > 1, elastic);
        Input::Release();
        for (int i = 0; i < 60; ++i) World::I().Frame();
        EXPECT_FLOAT_EQ(m_View->NormalizedPosition().y, 1);
    }
}

TEST_F(ScrollTest, AViewOfAnotherLengthKeepsWhatStoodAtItsEnd) {
    for (float length : {100.0f, 300.0f}) {
        m_View->NormalizedPosition({0, 0});
        // Axis 1 is the vertical one. The way to scroll, 300 at first, becomes 400 and then 200,
        // so the offset must change for the position to stay 0.
        m_View->SetViewLength(1, length);
        EXPECT_FLOAT_EQ(m_View->NormalizedPosition().y, 0);
    }
    m_View->NormalizedPosition({0, 1});
    m_View->SetViewLength(1, 100);
    EXPECT_FLOAT_EQ(m_View->NormalizedPosition().y, 1);
}

TEST_F(ScrollTest, WhatIsScrolledOutOfSightCannotBeTouched) {
    EXPECT_TRUE(Canvas::FindTouchPoint(m_Buttons[1]->Owner()));
    EXPECT_FALSE(Canvas::FindTouchPoint(m_Buttons[4]->Owner()));
    int told = 0;
    m_View->OnChange.Add([&](const Vector2&) { ++told; });
    // Moves the content up by 300, so button 4 comes to -50 and button 1 to 250, beyond the top
    // edge at 100.
    m_View->NormalizedPosition({0, 0});
    EXPECT_TRUE(Canvas::FindTouchPoint(m_Buttons[4]->Owner()));
    EXPECT_FALSE(Canvas::FindTouchPoint(m_Buttons[1]->Owner()));
    World::I().Frame();
    World::I().Frame();
    EXPECT_EQ(told, 1);
}

TEST_F(WidgetTest, ADefaultScrollViewHasAContentInsideAViewport) {
    auto view = Instantiate(BuildTemplate("list", {&ScrollView::StaticClass()}), m_Canvas)->Get<ScrollView>();
    ASSERT_TRUE(view->Viewport && view->Content);
    EXPECT_TRUE(view->Content->Parent() == view->Viewport);
    // Makes sure that the content is much shorter than the view: there is nothing to scroll, and
    // the position must still read 1.
    EXPECT_GE(view->Viewport->Place().Size().y, 2 * view->Content->Place().Size().y);
    World::I().Frame();
    EXPECT_FLOAT_EQ(view->NormalizedPosition().y, 1);
}

// ---- Values and texts ------------------------------------------------------------------------

TEST_F(WidgetTest, AChangeInCodeTellsOnceAndOnlyWhenTheValueDiffers) {
    std::vector<float> told;
    auto toggle = MakePart<Toggle>(m_Canvas);
    toggle->OnChange.Add([&](bool on) { told.push_back(on); });
    toggle->IsOn(true);
    toggle->IsOn(true);
    auto slider = MakePart<Slider>(m_Canvas);
    slider->MaxValue = 5;
    slider->OnChange.Add([&](float v) { told.push_back(v); });
    // The second 3 changes nothing, 9 is cut to 5 and told, and the 5 after it is no change.
    for (float v : {3.0f, 3.0f, 9.0f, 5.0f}) slider->Value(v);
    Tap(slider);  // its middle is pressed
    // The bool is kept as 1, and the middle of a slider from 0 to 5 is 2.5.
    EXPECT_EQ(told, (std::vector<float>{1, 3, 5, 2.5f}));
}

TEST_F(WidgetTest, AnInputFieldAsksItsFiltersAndCountsUtf16Units) {
    auto field = MakePart<InputField>(m_Canvas);
    std::string ended;
    field->OnEnd.Add([&](const std::string& text) { ended = text; });
    field->CharacterLimit = 4;
    field->Enter("あ😀い😀う");  // 1 + 2 + 1 units; the second picture does not fit
    EXPECT_EQ(ended, "あ😀い");
    // Returns the character to take, possibly another one, or zero to refuse it. From axxbaxc the
    // first a becomes A and the three x fall out, which leaves four units, just the limit.
    field->Validators.push_back([](const std::string&, int index, char16_t c) {
        return index == 0 && c == 'a' ? u'A' : c == 'x' ? u'\0' : c;
    });
    field->Enter("axxbaxc");
    EXPECT_EQ(field->Text, "Abac");
}

TEST_F(WidgetTest, WhatIsTypedIsSeen) {
    auto field = MakePart<InputField>(m_Canvas);
    // Refuses surrogates and so both halves of a picture. The joiners between the pictures would
    // remain as text that nobody can see, so the field must drop them too.
    field->Validators.push_back([](const std::string&, int, char16_t c) { return c >= 0xD800 && c < 0xE000 ? u'\0' : c; });
    const struct {
        std::string_view typed, taken;
    } cases[] = {{"👨‍👩‍👧", ""},  // joined by characters that are nothing alone
                 {"ア\u200Bオ\u202Eイ\uFEFF", "アオイ"},
                 {"\u3164\u2800\u00AD", ""},  // fillers
                 {"か\u3099 é ❤\uFE0F", "か\u3099 é ❤"}};
    for (auto& c : cases) {
        field->Enter(c.typed);
        EXPECT_EQ(field->Text, c.taken);
    }
}

TEST_F(WidgetTest, ATextModifierSeesEveryUnitAndCutsWhatIsShown) {
    auto label = MakePart<Label>(m_Canvas);
    label->Text = "<b>あい</b>";
    auto cutter = label->Owner().Add<Cutter>();
    // Four units are the opening tag and あ, as a modifier counts the markup too. The whole text
    // has 3 + 2 + 4 = 9 units with six vertices each, which is 54.
    cutter->Kept = 4 * TextModifier::VerticesPerUnit;
    World::I().Frame();
    EXPECT_EQ(cutter->Seen, 9 * 6);
    EXPECT_EQ(label->ShownText(), "<b>あ");
    cutter->Kept = 54;
    World::I().Frame();
    EXPECT_EQ(label->ShownText(), "<b>あ");  // nothing asked for it
    // A modifier is asked when the text is made anew and not in each frame, so a changed Kept
    // needs this to show.
    label->MarkDirty();
    World::I().Frame();
    EXPECT_EQ(label->ShownText(), "<b>あい</b>");
}

TEST_F(WidgetTest, ATextIsAsHighAsItsLinesAtTheCurrentWidth) {
    auto label = MakePart<Label>(m_Canvas, {}, {100, 10});
    // Five full-width letters of 20 fill the width of 100; the color tags take no room.
    label->FontSize = 20;
    label->Text = "<color=red>あいうえお</color>";
    float line = label->PreferredHeight();
    label->Text += "か";  // the sixth does not fit
    EXPECT_FLOAT_EQ(label->PreferredHeight(), 2 * line);
    // Twice the width has room for ten letters, so the six stand on one line again.
    label->Place().SetSize({200, label->Place().Size().y});
    EXPECT_FLOAT_EQ(label->PreferredHeight(), line);
}

}  // namespace
}  // namespace engine
