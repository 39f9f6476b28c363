#include "TestWorld.h"
#include "engine/Template.h"
#include "ui/lists/LineupContent.h"
#include "ui/lists/UIObjResizeContent.h"
#include "ui/lists/UIResizeScrollContent.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;

namespace {

Ref<SceneObject> MakeRect(const char* name, const Ref<SceneObject>& parent, Vector2 size, Vector2 anchor = {0.5f, 0.5f}) {
    auto o = SceneObject::Make(name, parent);
    o->Place().Parts().AnchorMin = o->Place().Parts().AnchorMax = anchor;
    o->Place().SetSize(size);
    return o;
}

TEST(LineupContentTest, EachObjectStandsInTheMiddleOfItsCell) {
    // Seven of 100, five in a row; the last is the second of two.
    struct Case {
        const char* name;
        Vector2 anchor;
        float pivot;
        bool resizes;
        float height;
        Vector2 last;
    };
    const Case cases[] = {
        {"from the upper left", {0, 1}, 0.5f, false, 300, {355, -185}}, {"from the middle", {0.5f, 0.5f}, 0.5f, false, 300, {55, -35}},
        {"short rows to the left", {0, 1}, 0, false, 300, {165, -185}}, {"short rows to the right", {0, 1}, 1, false, 300, {545, -185}},
        {"as high as its rows", {0, 1}, 0.5f, true, 220, {355, -165}},
    };
    for (auto& c : cases) {
        auto box = MakeRect("box", {}, {600, 300});
        box->Place().Parts().Pivot = {c.pivot, 0.5f};
        auto lineup = box->Add<UICommon::LineupContent>();
        lineup->Spacing = 10;
        lineup->IsResizeContent = c.resizes;
        lineup->Init(5);
        std::vector<Ref<SceneObject>> objects;
        for (int i = 0; i < 8; ++i) {
            objects.push_back(MakeRect("icon", box, {100, 100}, c.anchor));
            lineup->AddObject(objects.back());
        }
        lineup->RemoveObject(objects[3]);
        lineup->RemoveObject(objects[3]);
        lineup->ResetSort();
        Vector2 at = objects[7]->Place().Parts().AnchoredPosition;
        EXPECT_FLOAT_EQ(at.x, c.last.x) << c.name;
        EXPECT_FLOAT_EQ(at.y, c.last.y) << c.name;
        EXPECT_FLOAT_EQ(box->Place().Size().y, c.height) << c.name;
    }
}

TEST(UIObjResizeContentTest, ObjectsHangOneBelowTheOther) {
    auto stack = MakeRect("stack", {}, {400, 10})->Add<UICommon::UIObjResizeContent>();
    std::vector<Ref<SceneObject>> objects;
    for (float height : {40.0f, 60.0f, 7.0f, 30.0f}) {
        objects.push_back(MakeRect("block", {}, {400, height}));
        stack->AddObject(objects.back());
    }
    objects[2]->DestroyNow();
    stack->ResetContentSize();
    EXPECT_FLOAT_EQ(stack->Place().Size().y, 130);
    EXPECT_FLOAT_EQ(objects[1]->Place().Parts().AnchoredPosition.y, -40);
    EXPECT_FLOAT_EQ(objects[3]->Place().Parts().AnchoredPosition.y, -100);
    EXPECT_EQ(objects[0]->Parent(), Ref(&stack->Owner()));
}

TEST(UIResizeScrollContentTest, ItIsAsHighAsItsText) {
    auto content = engine::Instantiate(engine::BuildTemplate("text", {&UICommon::UIResizeScrollContent::StaticClass()}))
                       ->Get<UICommon::UIResizeScrollContent>();
    float width = content->Place().Size().x, line = content->Place().Size().y;
    content->SetUpTextArea("一\n二\n三");
    EXPECT_FLOAT_EQ(content->Place().Size().y, 3 * line);
    EXPECT_FLOAT_EQ(content->Place().Size().x, width);
}

}  // namespace
