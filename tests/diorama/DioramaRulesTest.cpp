#include <gtest/gtest.h>

#include "core/CommonUtil.h"
#include "diorama/rules/CameraRecord.h"
#include "diorama/rules/OwnedParts.h"
#include "diorama/rules/Picking.h"
#include "masterdata/DBConstParam.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/Diorama.h"
#include "net/Records.h"
#include "net/api/diorama.h"
#include "player/UserDiorama.h"
#include "player/UserParam.h"

using namespace Diorama;

TEST(DioramaRecord, NumbersAreCutTowardZero) {
    EXPECT_EQ(Store(0.123456f), 1234);
    EXPECT_EQ(Store(-0.5f), -5000);
    EXPECT_EQ(EncodeColorParam({1, 0.5f, 0}), 0xff7f00);
    EXPECT_EQ(DecodeColorParam(0xff7f00).r, 1);
    EXPECT_NEAR(DecodeColorParam(0xff7f00).g, 0.498f, 0.001f);
}

TEST(DioramaRecord, ASliderReadsAsItWasSet) {
    for (int percent = 0; percent <= 100; ++percent) {
        float part = static_cast<float>(percent) / 100;
        int saved = EncodeColorParam({1, part, 0.5f});
        EXPECT_EQ(CommonUtil::Percent(LoadColor(saved).g), percent);
        auto again = ToSliders(DioramaPostEffectType::DOF, ToParams(DioramaPostEffectType::DOF, {part, part}));
        EXPECT_EQ(CommonUtil::Percent(again[0]), percent);
    }
    for (int value : {0, 0x010203, 0x8c8d8e, 0xffffff}) EXPECT_EQ(EncodeColorParam(LoadColor(value)), value);
}

TEST(DioramaRecord, ACameraStaysWhereItIsWhenItsViewIsStored) {
    View view;
    View again = ToView(*ToRecord(view, 2));
    EXPECT_NEAR(engine::Vector3::Distance(again.Position(), view.Position()), 0, 0.001f);
    EXPECT_NEAR(engine::Vector3::Distance(again.Rotation() * engine::Vector3(0, 0, 1), view.Rotation() * engine::Vector3(0, 0, 1)), 0,
                0.001f);
    EXPECT_EQ(again.m_Distance, 3);
}

TEST(DioramaRecord, EffectsFollowTheSceneAndDistancesTheCamera) {
    // Effects by their bits: monochrome 2, blur 4, fog 8.
    struct {
        const char* what;
        u64 left;
        List<int> leftParams;
        u64 entered;
        List<int> enteredParams, expected;
    } cases[] = {
        {"fog is new there", 8, {0xff0000, 2000, 6000}, 0, {}, {0xff0000, 2000, 6000}},
        {"its own distances, the scene's colour", 8, {0xff0000, 2000, 6000}, 8, {0x0000ff, 3000, 8000}, {0xff0000, 3000, 8000}},
        {"monochrome is gone from the scene", 8, {1, 2, 3}, 8 + 2, {7, 8, 4, 5, 6}, {1, 5, 6}},
        {"its own blur between the scene's colours", 8 + 4 + 2, {1, 2, 30, 40, 5, 6, 7}, 4, {33, 44}, {1, 2, 33, 44, 5, 6, 7}},
        {"a record that is cut off has no fog of its own", 8, {1, 2, 3}, 8 + 2, {7, 8, 4, 5}, {1, 2, 3}},
    };
    for (auto& c : cases) {
        CameraData left, entered;
        left.m_PostEffectType = c.left, left.m_PostEffectParamList = c.leftParams;
        entered.m_PostEffectType = c.entered, entered.m_PostEffectParamList = c.enteredParams;
        UpdatePostEffectByCamera(left, entered);
        EXPECT_EQ(entered.m_PostEffectType, c.left) << c.what;
        EXPECT_EQ(entered.m_PostEffectParamList, c.expected) << c.what;
    }
}

TEST(DioramaPicking, TapsInARowGoThroughWhatLiesBehind) {
    int a, b, c, other;
    TapMemory taps;
    std::vector<const void*> row{&a, &b, &c};
    for (int expected : {0, 1, 2, 0}) {
        EXPECT_EQ(taps.PickHit(row), expected);
        taps.Pass(0.3f);
    }
    EXPECT_EQ(taps.PickHit({&other, &b}), 0);
    taps.Pass(0.3f);
    EXPECT_EQ(taps.PickHit(row), 0);
    taps.Pass(1.1f);
    EXPECT_EQ(taps.PickHit(row), 0);
}

TEST(DioramaParts, AreOfferedUntilTheirKindIsFull) {
    constexpr u64 Pylon = 1, Rock = 2, Room = 2;
    constexpr int Kind = Idx(DioramaItemType::Object) - Idx(DioramaItemType::Base);
    auto* tables = GameDataMgr::I();
    tables->SetTable<DB::DBConstParam>({{static_cast<u64>(Idx(ConstCategory::DioramaPutLimit_Base) + Kind), Room}});
    tables->SetTable<DB::DBDioramaItem>(
        {{.m_Id = Pylon, .m_Type = DioramaItemType::Object}, {.m_Id = Rock, .m_Type = DioramaItemType::Object}});
    Shared<webif::diorama::item_list::Response> owned;
    AddRecord(NewAnswer(owned).item_list) = {Pylon, 99};
    User::UserParam::I()->SetUserDioramaItem(owned);
    User::UserDioramaData diorama;
    for (u64 placed : {Pylon, Rock}) {
        EXPECT_FALSE(OwnedParts(DioramaItemType::Object, &diorama).at(0)->m_IsPutMax);
        diorama.m_ArrangementDataList.push_back(Shared<User::UserDioramaData::ArrangementData>::Make(placed, 0));
    }
    EXPECT_TRUE(OwnedParts(DioramaItemType::Object, &diorama).at(0)->m_IsPutMax);
}
