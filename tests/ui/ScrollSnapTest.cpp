// Pages that a drag turns, and lists that stop once they are slow.
#include "TestWorld.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Graphics.h"
#include "engine/Template.h"
#include "ui/lists/RecyclableItemsScrollContent.h"
#include "ui/lists/ScrollRectSnapCtrl.h"
#include "ui/lists/ScrollSnapSelector.h"

using engine::Driver;
using engine::Ref;
using engine::SceneObject;

namespace {

// Pages as large as the view, side by side.
Ref<ScrollSnapSelector> MakePager(int pages) {
    auto canvas = SceneObject::Make("Canvas");
    canvas->Add<engine::Canvas>();
    auto pager =
        engine::Instantiate(engine::BuildTemplate("pager", {&ScrollSnapSelector::StaticClass()}), canvas)->Get<ScrollSnapSelector>();
    pager->Vertical = false;
    engine::Vector2 page = pager->Viewport->Place().Size();
    pager->Content->Place().SetSize({page.x * static_cast<float>(pages), page.y});
    pager->SetPage(pages, 1);
    pager->NormalizedPosition({0, 1});
    Frames(1);
    return pager;
}

TEST(ScrollSnapSelectorTest, ADragTurnsAtMostOnePageAndTheViewGlidesThere) {
    struct Case {
        const char* name;
        int from;
        float pages;  // dragged forward
        int to;
    };
    const Case cases[] = {
        {"too short", 2, 0.4f, 2}, {"far enough", 2, 0.6f, 3},    {"far back", 2, -1.9f, 1},
        {"far ahead", 0, 3, 1},    {"past the last", 4, 0.8f, 4},
    };
    auto pager = MakePager(5);
    for (auto& c : cases) {
        pager->hIndex = c.from;
        pager->forcePositionUpdate = true;
        Driver::Wait(2);
        EXPECT_FLOAT_EQ(pager->NormalizedPosition().x, 0.25f * static_cast<float>(c.from)) << c.name;
        EXPECT_TRUE(Driver::Drag(&pager->Owner(), {-pager->Viewport->Place().Size().x * c.pages, 0}));
        Driver::Wait(2);
        EXPECT_EQ(pager->hIndex, c.to) << c.name;
        EXPECT_FLOAT_EQ(pager->NormalizedPosition().x, 0.25f * static_cast<float>(c.to)) << c.name;
    }
}

TEST(ScrollSnapSelectorTest, APageIsNoRowHoweverLittleItSays) {
    auto pager = MakePager(2);
    auto page = SceneObject::Make("Page", pager->Content);
    for (auto* text : {"チーム 2", "戦闘力 4157"}) {
        auto label = SceneObject::Make("Text", page)->Add<engine::Label>();
        label->Text = text;
    }
    Frames(1);
    ASSERT_TRUE(Driver::Sees("戦闘力 4157"));
    for (auto& item : Driver::Look()) EXPECT_FALSE(item.row) << item.text;
}

TEST(ScrollSnapSelectorTest, OnePageStaysWhereItIs) {
    auto pager = MakePager(1);
    EXPECT_TRUE(Driver::Drag(&pager->Owner(), {-900, 0}));
    Driver::Wait(2);
    EXPECT_EQ(pager->hIndex, 0);
    EXPECT_FLOAT_EQ(pager->NormalizedPosition().x, 0);
}

class Lines : public engine::Component, public IRecyclableItemsScrollContentDataProvider {
    COMPONENT(Lines, engine::Component)
    int DataCount() const override { return 100; }
    engine::Vector2 GetItemScale(int) override { return {300, 300}; }
    Ref<SceneObject> GetItem(int, const Ref<SceneObject>& item) override { return item ? item : SceneObject::Make("line"); }
    Ref<RecyclableItemsScrollContent> m_Content;
};
DESCRIBE(Lines) {
    d.Needs<ScrollRectSnapCtrl>();
    FIELD(m_Content).On("Content");
}

TEST(ScrollRectSnapCtrlTest, ASlowListStopsAndAlignsWithAnItem) {
    auto canvas = SceneObject::Make("Canvas");
    canvas->Add<engine::Canvas>();
    auto lines = engine::Instantiate(engine::BuildTemplate("lines", {&Lines::StaticClass()}), canvas)->Get<Lines>();
    auto content = lines->m_Content;
    content->m_SnapTriggerPos = {150, 150};
    auto view = lines->Get<ScrollRectSnapCtrl>();
    view->VelocityLowerLimit = 200;
    content->Initialize(Ref(lines.Get()));
    Frames(2);
    EXPECT_TRUE(Driver::Drag(&lines->Owner(), {0, 700}, 5));
    EXPECT_GT(view->Velocity.y, 200);
    EXPECT_TRUE(Driver::WaitUntil([&] { return view->Velocity.y == 0; }, 10));
    EXPECT_GT(view->GetScrollDirection().y, 0);
    for (int i = 0; i < 10; ++i) content->SnapUpdate();
    EXPECT_LT(content->AnchoredPosition(), -600);
    EXPECT_FLOAT_EQ(std::remainder(content->AnchoredPosition(), 300.0f), 0);
}

}  // namespace
