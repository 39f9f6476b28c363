#include "core/CommonUtil.h"

#include "TestWorld.h"
#include "engine/Assets.h"

using namespace CommonUtil;

namespace {

TEST(CommonUtil, DigitsAsSprites) {
    std::vector<std::shared_ptr<engine::Sprite>> digits;
    for (int i = 0; i < 10; ++i) {
        digits.push_back(std::make_shared<engine::Sprite>());
        digits.back()->Name = std::to_string(i);
    }
    struct {
        int number;
        bool fillZero;
        const char* shown;  // the ones first; '-' is hidden
    } cases[] = {{7, false, "7--"}, {7, true, "700"}, {0, false, "0--"}, {120, false, "021"}, {4567, false, "765"}};
    for (auto& c : cases) {
        std::vector<engine::Ref<engine::Image>> images;
        for (int i = 0; i < 3; ++i) images.push_back(engine::SceneObject::Make("digit")->Add<engine::Image>());
        SetNumberSprites(c.number, images, digits, c.fillZero, true);
        std::string shown;
        for (auto& image : images) shown += image->Owner().ActiveSelf() ? image->Sprite->Name : "-";
        EXPECT_EQ(shown, c.shown);
    }
}

TEST(CommonUtil, Curves) {
    struct {
        SimpleEase mode;
        float rate, result;
    } cases[] = {{SimpleEase::LINEAR, 0.3f, 0.3f}, {SimpleEase::OUT, 1, 1},          {SimpleEase::OUT, 0.5f, 0.7071f},
                 {SimpleEase::IN, 0.5f, 0.2929f},  {SimpleEase::IN_OUT, 0.5f, 0.5f}, {SimpleEase::NUM, 0.3f, 0.3f}};
    for (auto& c : cases) EXPECT_NEAR(GetSimpleEaseRate(c.mode, c.rate), c.result, 1e-4f) << NameOf(c.mode);
}

TEST(CommonUtil, WhatPlayersMayType) {
    for (auto* refused : {"<b>太字", "a<color=#fff>", "</size>"}) EXPECT_TRUE(CheckNgWord(refused)) << refused;
    for (auto* allowed : {"", "<B>", "a < b > c"}) EXPECT_FALSE(CheckNgWord(allowed)) << allowed;
    EXPECT_TRUE(CheckNgWord(nullptr));
    EXPECT_TRUE(IsNullOrWhiteSpace(nullptr) && IsNullOrWhiteSpace(" \t　"));
    EXPECT_FALSE(IsNullOrWhiteSpace(" a "));
    EXPECT_EQ(ValidateInputSurrogatePairs("", 0, u'怪'), u'怪');
    EXPECT_EQ(ValidateInputSurrogatePairs("", 0, char16_t(0xD83D)), 0);
}

TEST(CommonUtil, DatesAndRecords) {
    DateTime date(2021, 1, 2, 12, 34, 56);
    EXPECT_EQ(Truncate(date, TimeSpan::FromMinutes(1)), DateTime(2021, 1, 2, 12, 34, 0));
    EXPECT_EQ(Truncate(date, TimeSpan()), date);

    struct Head {
        s32 width, height;
    };
    std::string bytes("\x01\0\0\0\x02\0\0\0\xff\xff\xff\xff", 12);
    struct {
        int at;
        s32 width, height;
    } cases[] = {{0, 1, 2}, {4, 2, -1}, {5, 0, 0}, {12, 0, 0}, {-1, 0, 0}};
    for (auto& c : cases) {
        auto head = ParseStruct<Head>(bytes, c.at);
        EXPECT_EQ(head.width, c.width) << c.at;
        EXPECT_EQ(head.height, c.height) << c.at;
    }
}

}  // namespace
