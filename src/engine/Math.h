// Vectors, rotations, colours, rectangles. Left-handed, y up, angles in degrees; looking along +z, a yaw of
// 90 looks along +x. Single precision throughout.
#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/Fields.h"
#include "engine/Values.h"

namespace engine {

inline constexpr float Pi = 3.1415927f, DegreesToRadians = Pi / 180, RadiansToDegrees = 180 / Pi;

// Where the bounds cross (an index into an empty list), the lower one holds.
template <class T>
constexpr T Clamp(T v, std::type_identity_t<T> low, std::type_identity_t<T> high) {
    return std::max(low, std::min(v, high));
}
inline float Clamp01(float v) { return std::clamp(v, 0.0f, 1.0f); }
inline float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
inline float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
float DeltaAngle(float from, float to);  // the shorter way, -180..180

struct Vector2 {
    float x = 0, y = 0;
    FIELDS(x, y)
    constexpr Vector2() = default;
    constexpr Vector2(float x, float y) : x(x), y(y) {}
    constexpr Vector2 operator+(const Vector2& o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(const Vector2& o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator*(float s) const { return {x * s, y * s}; }
    constexpr Vector2 operator/(float s) const { return {x / s, y / s}; }
    Vector2& operator+=(const Vector2& o) { return *this = *this + o; }
    Vector2& operator-=(const Vector2& o) { return *this = *this - o; }
    Vector2& operator*=(float s) { return *this = *this * s; }
    Vector2& operator/=(float s) { return *this = *this / s; }
    constexpr bool operator==(const Vector2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
    Vector2 Normalized() const {
        float l = Length();
        return l > 0.00001f ? *this / l : Vector2();
    }
    static float Dot(const Vector2& a, const Vector2& b) { return a.x * b.x + a.y * b.y; }
    static float Distance(const Vector2& a, const Vector2& b) { return (a - b).Length(); }
    static Vector2 Lerp(const Vector2& a, const Vector2& b, float t) { return a + (b - a) * Clamp01(t); }
    static Vector2 LerpUnclamped(const Vector2& a, const Vector2& b, float t) { return a + (b - a) * t; }
    static float Angle(const Vector2& a, const Vector2& b);  // 0..180
};
constexpr Vector2 operator*(float s, const Vector2& v) { return v * s; }

struct Vector3 {
    float x = 0, y = 0, z = 0;
    FIELDS(x, y, z)
    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float s) const { return {x * s, y * s, z * s}; }
    constexpr Vector3 operator/(float s) const { return {x / s, y / s, z / s}; }
    Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
    Vector3& operator-=(const Vector3& o) { return *this = *this - o; }
    Vector3& operator*=(float s) { return *this = *this * s; }
    Vector3& operator/=(float s) { return *this = *this / s; }
    constexpr bool operator==(const Vector3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vector3 Normalized() const {
        float l = Length();
        return l > 0.00001f ? *this / l : Vector3();
    }
    static float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    static Vector3 Cross(const Vector3& a, const Vector3& b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    static Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    static float Distance(const Vector3& a, const Vector3& b) { return (a - b).Length(); }
    static Vector3 Lerp(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * Clamp01(t); }
    static Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * t; }
    static float Angle(const Vector3& a, const Vector3& b);  // 0..180
};
constexpr Vector3 operator*(float s, const Vector3& v) { return v * s; }

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;
    FIELDS(x, y, z, w)
    constexpr Quaternion() = default;
    constexpr Quaternion(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
    // Roll about z, then pitch about x, then yaw about y.
    static Quaternion Euler(const Vector3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    static Quaternion LookRotation(const Vector3& forward, const Vector3& up = {0, 1, 0});  // none for a zero vector
    static Quaternion FromToRotation(const Vector3& from, const Vector3& to);
    static Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
    static float Dot(const Quaternion& a, const Quaternion& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
    static float Angle(const Quaternion& a, const Quaternion& b);
    Vector3 EulerAngles() const;    // each from 0 to below 360
    Quaternion Normalized() const;  // of nearly nothing: no rotation
    Quaternion Inverse() const;
    Quaternion operator*(const Quaternion& o) const;  // o first
    Vector3 operator*(const Vector3& v) const;
    constexpr bool operator==(const Quaternion&) const = default;
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    FIELDS(r, g, b, a)
    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    static Color FromRgb(u32 rgb) {  // 0xRRGGBB
        auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 0xff) / 255; };
        return {part(16), part(8), part(0)};
    }
    u32 ToRgb() const;
    std::string Format() const;                                // "#rrggbb"
    static std::optional<Color> Parse(std::string_view text);  // "#rrggbb" or "#rrggbbaa"
    static Color Lerp(const Color& a, const Color& b, float t);
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr bool operator==(const Color&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    FIELDS(x, y, width, height)
    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    constexpr bool Contains(const Vector2& p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr bool operator==(const Rect&) const = default;
};

struct Ray {
    Vector3 origin, direction;
    Vector3 At(float distance) const { return origin + direction * distance; }
};
struct Bounds {
    Vector3 center, size;
    Vector3 Min() const { return center - size * 0.5f; }
    Vector3 Max() const { return center + size * 0.5f; }
};

}  // namespace engine
