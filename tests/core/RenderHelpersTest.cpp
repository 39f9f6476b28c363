// Components that change the look of what they stand on, and of nothing else.
#include "core/RenderHelpers.h"

#include "TestWorld.h"
#include "engine/Assets.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/Resources.h"
#include "engine/Template.h"

using engine::Image;
using engine::SceneObject;

TEST(GaussianBlurTest, OneBlurredImageLeavesTheOthers) {
    auto blurred = SceneObject::Make("blurred")->Add<Image>();
    auto plain = SceneObject::Make("plain")->Add<Image>();
    blurred->Owner().Add<GaussianBlur>();
    Frames(2);
    EXPECT_EQ(blurred->Material->GetInt("_SampleCount"), 4);
    EXPECT_FALSE(plain->Material->Has("_SampleCount"));
}

TEST(SimpleDOFBillboardTest, EachCopyOfATemplateHasItsOwnPower) {
    auto bare = SceneObject::Make("board")->Add<SimpleDOFBillboard>();
    bare->SetPower(3);
    EXPECT_EQ(bare->GetPower(), 0);

    std::string folder = engine::Device::DataFolder() + "/boards";
    engine::MakeFolders(folder);
    ASSERT_TRUE(engine::WriteFile(folder + "/boards.index",
                                  "material blur: _Blur=2\n"
                                  "template board: SimpleDOFBillboard\n"
                                  "    m_Material = blur\n"));
    engine::Resources::Open(folder);
    auto board = engine::Resources::Load<engine::ObjectTemplate>("board")->Root;
    auto first = engine::Instantiate(board)->Get<SimpleDOFBillboard>(), second = engine::Instantiate(board)->Get<SimpleDOFBillboard>();
    first->SetPower(5);
    EXPECT_EQ(first->GetPower(), 5);
    EXPECT_EQ(second->GetPower(), 2);
    engine::Resources::Open(engine::Device::DataFolder());
}
