#include "engine/Transform.h"

#include "engine/SceneObject.h"

namespace engine {

const Transform* Transform::Above() const { return m_Owner.m_Parent ? &m_Owner.m_Parent->Place() : nullptr; }

// ---- Position, rotation, scale -----------------------------------------------------------

Vector3 Transform::LocalPosition() const {
    if (!m_Rect) return m_Position;
    Vector2 p = AnchorPoint() + m_Rect->AnchoredPosition;
    return {p.x, p.y, m_Position.z};
}
void Transform::SetLocalPosition(const Vector3& p) {
    m_Position = p;
    if (m_Rect) m_Rect->AnchoredPosition = Vector2(p.x, p.y) - AnchorPoint();
}

Vector3 Transform::ToWorld(const Vector3& local) const {
    Vector3 p = local;
    for (auto* t = this; t; t = t->Above()) {
        p = Vector3(p.x * t->m_Scale.x, p.y * t->m_Scale.y, p.z * t->m_Scale.z);
        p = t->m_Rotation * p + t->LocalPosition();
    }
    return p;
}
Vector3 Transform::ToLocal(const Vector3& world) const {
    Vector3 p = Above() ? Above()->ToLocal(world) : world;
    p = m_Rotation.Inverse() * (p - LocalPosition());
    auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
    return {divide(p.x, m_Scale.x), divide(p.y, m_Scale.y), divide(p.z, m_Scale.z)};
}
void Transform::SetPosition(const Vector3& world) { SetLocalPosition(Above() ? Above()->ToLocal(world) : world); }

Quaternion Transform::Rotation() const { return Above() ? Above()->Rotation() * m_Rotation : m_Rotation; }
void Transform::SetRotation(const Quaternion& world) { m_Rotation = Above() ? Above()->Rotation().Inverse() * world : world; }

Vector3 Transform::LossyScale() const {
    Vector3 s = m_Scale;
    for (auto* t = Above(); t; t = t->Above()) s = {s.x * t->m_Scale.x, s.y * t->m_Scale.y, s.z * t->m_Scale.z};
    return s;
}

// ---- On a canvas -------------------------------------------------------------------------

const RectParts& Transform::Parts() const {
    static const RectParts none;
    return m_Rect ? *m_Rect : none;
}
RectParts& Transform::Parts() {
    if (!m_Rect) m_Rect = std::make_unique<RectParts>();
    return *m_Rect;
}

Vector2 Transform::Size() const {
    const RectParts& r = Parts();
    if (r.AnchorMin == r.AnchorMax) return r.SizeDelta;
    Vector2 parent = Above() && Above()->HasRect() ? Above()->Size() : Vector2();
    return {parent.x * (r.AnchorMax.x - r.AnchorMin.x) + r.SizeDelta.x, parent.y * (r.AnchorMax.y - r.AnchorMin.y) + r.SizeDelta.y};
}
void Transform::SetSize(const Vector2& size) {
    Vector2 difference = size - Size();
    Parts().SizeDelta = Parts().SizeDelta + difference;
}
void Transform::Stretch() {
    RectParts& r = Parts();
    r.AnchorMin = r.AnchoredPosition = r.SizeDelta = {0, 0};
    r.AnchorMax = {1, 1};
}

Vector2 Transform::AnchorPoint() const {
    if (!Above() || !Above()->HasRect()) return {};
    Rect in = Above()->LocalRect();
    const RectParts& r = *m_Rect;
    Vector2 at{r.AnchorMin.x + (r.AnchorMax.x - r.AnchorMin.x) * r.Pivot.x, r.AnchorMin.y + (r.AnchorMax.y - r.AnchorMin.y) * r.Pivot.y};
    return {in.x + in.width * at.x, in.y + in.height * at.y};
}

Rect Transform::LocalRect() const {
    Vector2 size = Size();
    return {-size.x * Parts().Pivot.x, -size.y * Parts().Pivot.y, size.x, size.y};
}

void Transform::CopyFrom(const Transform& o) {
    m_Position = o.m_Position;
    m_Rotation = o.m_Rotation;
    m_Scale = o.m_Scale;
    m_Rect = o.m_Rect ? std::make_unique<RectParts>(*o.m_Rect) : nullptr;
}

}  // namespace engine
