// Components that change the look of what they stand on, and of nothing else.
#include "core/RenderHelpers.h"

#include "TestWorld.h"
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

TEST(SimpleDOFBillboardTest, EachCopyHasThePowerThatItWasGiven) {
    auto original = SceneObject::Make("board")->Add<SimpleDOFBillboard>();
    original->SetPower(3);  // without a material
    EXPECT_EQ(original->GetPower(), 0);
    original->m_Material = std::make_shared<engine::Material>();
    auto copy = engine::Instantiate(original);
    copy->SetPower(5);
    EXPECT_EQ(copy->GetPower(), 5);
    EXPECT_EQ(original->GetPower(), 0);
}
