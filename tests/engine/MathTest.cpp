/*
 * Checks vector, quaternion, colour and rectangle arithmetic against small cases worked out by
 * hand, many of them at the edges: zero lengths, half turns, a pitch of 90 degrees, values out of
 * range. Rotations are judged mainly by where they carry Forward and Up, since a quaternion and
 * its negative turn alike although their components differ.
 */
#include "engine/Math.h"

#include <gtest/gtest.h>

#include <ostream>

#include "engine/Record.h"

using namespace engine;

namespace engine {
// GoogleTest finds PrintTo through the argument's namespace, so both overloads must stand in
// engine.
void PrintTo(const Vector2& v, std::ostream* out) { *out << v.x << ' ' << v.y; }
void PrintTo(const Vector3& v, std::ostream* out) { *out << v.x << ' ' << v.y << ' ' << v.z; }
}  // namespace engine

namespace {

constexpr Vector3 Right{1, 0, 0}, Up{0, 1, 0}, Forward{0, 0, 1}, Zero;

void ExpectNear(const Vector3& a, const Vector3& b, float tolerance = 1e-5f) {
    // A NaN distance fails here too, as it is not <= anything.
    EXPECT_TRUE(Vector3::Distance(a, b) <= tolerance) << testing::PrintToString(a) << " is not " << testing::PrintToString(b);
}

TEST(Math, AnglesTakeTheShorterWay) {
    // The result lies above -180 and up to 180, so a half turn either way reads 180; 720 to 90 is
    // -630, which two whole turns bring to 90.
    const struct {
        float from, to, delta;
    } cases[] = {{350, 10, 20}, {10, 350, -20}, {0, 180, 180}, {0, -180, 180}, {720, 90, 90}, {90, -630, 0}};
    for (auto& c : cases) EXPECT_FLOAT_EQ(DeltaAngle(c.from, c.to), c.delta) << c.from << ' ' << c.to;
}

TEST(Math, InterpolationStopsAtItsEnds) {
    EXPECT_EQ(Lerp(2, 4, 1.5f), 4);
    EXPECT_EQ(LerpUnclamped(2, 4, 1.5f), 5);
    // When the bounds are crossed, the lower one wins.
    EXPECT_EQ(Clamp(7, 0, -1), 0);  // an index into an empty list
}

TEST(Math, ZeroHasNoDirection) {
    EXPECT_EQ(Vector3().Normalized(), Zero);
    EXPECT_EQ(Vector2().Normalized(), Vector2());
    EXPECT_EQ(Vector3::Angle(Zero, Up), 0);
    for (auto& q : {Quaternion::LookRotation(Zero), Quaternion::FromToRotation(Zero, Up), Quaternion::AngleAxis(90, Zero),
                    Quaternion(0, 0, 0, 0).Normalized(), Quaternion(0, 0, 0, 0).Inverse()})
        EXPECT_EQ(q, Quaternion());
    EXPECT_EQ(Quaternion(0, 0, 0, 0) * Up, Up);
}

TEST(Rotation, RollsThenPitchesThenYaws) {
    const struct {
        // {90, 90, 0} pitches Up onto Forward, then yaws it onto Right; the other order would
        // leave it at Forward.
        Vector3 euler, forward, up;
    } cases[] = {
        {{0, 90, 0}, Right, Up},       {{90, 0, 0}, -Up, Forward},
        {{0, 0, 90}, Forward, -Right}, {{90, 90, 0}, -Up, Right},  // the yaw comes after the pitch
        {{90, 0, 90}, -Up, -Right},                                // the roll before it
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.euler));
        ExpectNear(Quaternion::Euler(c.euler) * Forward, c.forward);
        ExpectNear(Quaternion::Euler(c.euler) * Up, c.up);
    }
}

TEST(Rotation, ReadsBackFromZeroToBelowAWholeTurn) {
    // At a pitch of 90 or -90 yaw and roll turn about one axis, so they come back as yaw alone: 50
    // - 20 = 30 looking down, 50 + 20 = 70 looking up.
    const Vector3 cases[][2] = {
        {{10, 20, 30}, {10, 20, 30}},  {{-10, -20, -30}, {350, 340, 330}}, {{0, 540, 0}, {0, 180, 0}},
        {{100, 0, 0}, {80, 180, 180}}, {{90, 50, 20}, {90, 30, 0}},        {{-90, 50, 20}, {270, 70, 0}},
    };
    for (auto& [set, read] : cases) ExpectNear(Quaternion::Euler(set).EulerAngles(), read, 0.001f);
    // Turned away and back again, rounding errors must not read as a whole turn.
    for (float a = 1; a < 90; ++a)
        ExpectNear((Quaternion::Euler(0, a, 0) * Quaternion::Euler(0, 37, 0) * Quaternion::Euler(0, -a - 37, 0)).EulerAngles(), Zero);
}

TEST(Rotation, LooksAndTurnsWhereItIsTold) {
    // Up to -Up is a half turn about no single axis, so one has to be chosen.
    for (auto& to : {Right, Up, -Up, -Forward, Vector3(1, 2, 3), Vector3(-1, -0.5f, -2), Vector3(-3, 0.1f, 0.2f)}) {
        SCOPED_TRACE(testing::PrintToString(to));
        ExpectNear(Quaternion::LookRotation(to) * Forward, to.Normalized());
        for (auto& from : {Right, Up, Forward}) ExpectNear(Quaternion::FromToRotation(from, to) * from, to.Normalized());
    }
    ExpectNear(Quaternion::LookRotation(Right) * Up, Up);
}

TEST(Rotation, SlerpTakesTheShorterWayAtAnEvenSpeed) {
    Quaternion a = Quaternion::Euler(0, 350, 0), b = Quaternion::Euler(0, 50, 0);
    // From 350 to 50 is 60 degrees through zero, so t = 0.25 must stand at 365, that is 5; t
    // outside 0 to 1 stays at the ends.
    for (float t : {-1.0f, 0.0f, 0.25f, 0.5f, 1.0f, 2.0f})
        ExpectNear(Quaternion::Slerp(a, b, t) * Forward, Quaternion::Euler(0, 350 + 60 * Clamp01(t), 0) * Forward);
}

TEST(Rotation, ItsLengthDoesNotCount) {
    Quaternion q = Quaternion::Euler(10, 20, 30);
    // At 0.0001 the squared length is about 1e-8, which must still not count as zero.
    for (float scale : {0.0001f, 3.0f}) {
        Quaternion scaled(q.x * scale, q.y * scale, q.z * scale, q.w * scale);
        ExpectNear(scaled * Vector3(1, 2, 3), q * Vector3(1, 2, 3));
        ExpectNear(scaled.Inverse() * (q * Right), Right);
        ExpectNear(scaled.EulerAngles(), {10, 20, 30}, 0.001f);
    }
}

TEST(Color, ReadsAndWritesItsCode) {
    EXPECT_EQ(Color::FromRgb(0xff8000), Color(1, 128 / 255.0f, 0));
    for (u32 rgb : {0u, 0x010203u, 0x7f80ffu}) EXPECT_EQ(Color::FromRgb(rgb).ToRgb(), rgb);
    // 2 and -1 are held to ff and 00; 0.5 * 255 = 127.5 rounds up to 128, which is 80 in hex.
    EXPECT_EQ(Color(2, -1, 0.5f).Format(), "#ff0080");
    EXPECT_EQ(Color::Parse("#0000FF33"), Color(0, 0, 1, 0.2f));
    for (auto bad : {"", "#", "0000ff", "#00f", "#0000fg", "#-00001", "#0000ff3"}) EXPECT_FALSE(Color::Parse(bad)) << bad;
}

TEST(Rect, ContainsItsLowerEdgesOnly) {
    // x runs from -1 to below 2, y from 2 to below 6.
    Rect r(-1, 2, 3, 4);
    EXPECT_TRUE(r.Contains({-1, 2}));
    EXPECT_FALSE(r.Contains({2, 3}));
    EXPECT_FALSE(r.Contains({0, 6}));
}

TEST(Math, ContentSetsVectorsAndColours) {
    Vector3 v;
    Color c;
    EXPECT_TRUE(TypeOf<Vector3>().Parse(&v, "1.5|-2|3"));
    // Channels the text leaves out come out as 1.
    EXPECT_TRUE(TypeOf<Color>().Parse(&c, "0|0.5"));
    EXPECT_EQ(v, Vector3(1.5f, -2, 3));
    EXPECT_EQ(c, Color(0, 0.5f, 1, 1));
}

}  // namespace
