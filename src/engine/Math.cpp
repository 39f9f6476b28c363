#include "engine/Math.h"

#include <charconv>
#include <cstdio>

#include "engine/Convert.h"

namespace engine {

float DeltaAngle(float from, float to) {
    float d = std::fmod(to - from, 360.0f);
    if (d < 0) d += 360;
    return d > 180 ? d - 360 : d;
}

// ---- Vectors ---------------------------------------------------------------------------------

namespace {

template <class V>
float AngleBetween(const V& a, const V& b) {
    float lengths = std::sqrt(V::Dot(a, a) * V::Dot(b, b));
    return lengths < 1e-15f ? 0 : std::acos(std::clamp(V::Dot(a, b) / lengths, -1.0f, 1.0f)) * RadiansToDegrees;
}

}  // namespace

float Vector2::Angle(const Vector2& a, const Vector2& b) { return AngleBetween(a, b); }
float Vector3::Angle(const Vector3& a, const Vector3& b) { return AngleBetween(a, b); }

// ---- Rotations -------------------------------------------------------------------------------

Quaternion Quaternion::operator*(const Quaternion& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z, w * o.z + z * o.w + x * o.y - y * o.x,
            w * o.w - x * o.x - y * o.y - z * o.z};
}
Vector3 Quaternion::operator*(const Vector3& v) const {
    if (x == 0 && y == 0 && z == 0) return v;  // most objects are not turned
    float square = Dot(*this, *this);          // 1, but for rotations from outside
    if (square < 1e-10f) return v;
    Vector3 q{x, y, z};
    Vector3 t = Vector3::Cross(q, v) * (2 / square);
    return v + t * w + Vector3::Cross(q, t);
}
Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(Dot(*this, *this));
    return length < 0.00001f ? Quaternion() : Quaternion(x / length, y / length, z / length, w / length);
}
Quaternion Quaternion::Inverse() const {
    Quaternion q = Normalized();
    return {-q.x, -q.y, -q.z, q.w};
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    Vector3 a = axis.Normalized();
    if (a == Vector3()) return {};
    float half = degrees * DegreesToRadians / 2, s = std::sin(half);
    return {a.x * s, a.y * s, a.z * s, std::cos(half)};
}
Quaternion Quaternion::Euler(const Vector3& d) { return AngleAxis(d.y, {0, 1, 0}) * AngleAxis(d.x, {1, 0, 0}) * AngleAxis(d.z, {0, 0, 1}); }

Vector3 Quaternion::EulerAngles() const {
    Quaternion q = Normalized();
    auto positive = [](float radians) {
        float degrees = radians * RadiansToDegrees;
        if (degrees < 0) degrees += 360;
        return degrees < 0.001f || degrees > 359.999f ? 0.0f : degrees;  // a rounding error is no whole turn
    };
    float s = 2 * (q.w * q.x - q.y * q.z);  // of the pitch
    if (std::abs(s) > 0.999999f)            // looking straight up or down: all of the turn counts as yaw
        return {positive(std::copysign(Pi / 2, s)), positive(2 * std::atan2(q.y, q.w)), 0};
    return {positive(std::asin(s)), positive(std::atan2(2 * (q.x * q.z + q.w * q.y), 1 - 2 * (q.x * q.x + q.y * q.y))),
            positive(std::atan2(2 * (q.x * q.y + q.w * q.z), 1 - 2 * (q.x * q.x + q.z * q.z)))};
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
    Vector3 f = forward.Normalized();
    if (f == Vector3()) return {};
    Vector3 r = Vector3::Cross(up, f).Normalized();
    if (r == Vector3()) return FromToRotation({0, 0, 1}, f);
    Vector3 u = Vector3::Cross(f, r);
    // From the matrix whose columns are right, up and forward.
    float trace = r.x + u.y + f.z;
    Quaternion q;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        q = {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
    } else if (r.x > u.y && r.x > f.z) {
        float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
        q = {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
    } else if (u.y > f.z) {
        float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
        q = {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
    } else {
        float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
        q = {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
    }
    return q.Normalized();
}

Quaternion Quaternion::FromToRotation(const Vector3& from, const Vector3& to) {
    Vector3 a = from.Normalized(), b = to.Normalized();
    if (a == Vector3() || b == Vector3()) return {};
    float dot = Vector3::Dot(a, b);
    if (dot < -0.99999f) {  // half a turn about any axis across
        Vector3 axis = Vector3::Cross({1, 0, 0}, a);
        if (axis.Length() < 0.001f) axis = Vector3::Cross({0, 1, 0}, a);
        return AngleAxis(180, axis);
    }
    Vector3 c = Vector3::Cross(a, b);
    return Quaternion(c.x, c.y, c.z, 1 + dot).Normalized();
}

float Quaternion::Angle(const Quaternion& a, const Quaternion& b) {
    return 2 * std::acos(std::min(std::abs(Dot(a.Normalized(), b.Normalized())), 1.0f)) * RadiansToDegrees;
}
Quaternion Quaternion::Slerp(const Quaternion& from, const Quaternion& to, float t) {
    Quaternion a = from.Normalized(), b = to.Normalized();
    t = Clamp01(t);
    float dot = Dot(a, b), sign = dot < 0 ? -1.0f : 1.0f;
    dot = std::min(std::abs(dot), 1.0f);
    float p = 1 - t, q = t;
    if (dot < 0.9995f) {
        float angle = std::acos(dot), s = std::sin(angle);
        p = std::sin((1 - t) * angle) / s;
        q = std::sin(t * angle) / s;
    }
    q *= sign;
    return Quaternion(a.x * p + b.x * q, a.y * p + b.y * q, a.z * p + b.z * q, a.w * p + b.w * q).Normalized();
}

// ---- Colours ---------------------------------------------------------------------------------

u32 Color::ToRgb() const {
    auto part = [](float v) { return static_cast<u32>(ToInt(Clamp01(v) * 255 + 0.5f)); };
    return part(r) << 16 | part(g) << 8 | part(b);
}
std::string Color::Format() const {
    char text[8];
    std::snprintf(text, sizeof text, "#%06x", ToRgb());
    return text;
}
std::optional<Color> Color::Parse(std::string_view text) {
    u32 v = 0;
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), v, 16);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 7) return FromRgb(v);
    Color c = FromRgb(v >> 8);
    c.a = static_cast<float>(v & 0xff) / 255;
    return c;
}
Color Color::Lerp(const Color& a, const Color& b, float t) {
    t = Clamp01(t);
    auto part = [t](float from, float to) { return from + (to - from) * t; };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

}  // namespace engine
