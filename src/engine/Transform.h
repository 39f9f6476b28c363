// Where an object stands, turned and scaled, relative to its parent. On a canvas also its rectangle.
// Units find their cell from it: game state, not decoration.
#pragma once
#include <memory>

#include "engine/Math.h"

namespace engine {

class SceneObject;

// A rectangle inside the parent's: pinned by its anchors (0..1 of the parent), sized relative to them.
struct RectParts {
    Vector2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f}, Pivot{0.5f, 0.5f};
    Vector2 AnchoredPosition, SizeDelta{100, 100};
};

class Transform {
public:
    explicit Transform(SceneObject& owner) : m_Owner(owner) {}

    Vector3 LocalPosition() const;
    void SetLocalPosition(const Vector3& p);
    Quaternion LocalRotation() const { return m_Rotation; }
    void SetLocalRotation(const Quaternion& q) { m_Rotation = q; }
    Vector3 LocalEulerAngles() const { return m_Rotation.EulerAngles(); }  // 0..360
    void SetLocalEulerAngles(const Vector3& degrees) { m_Rotation = Quaternion::Euler(degrees); }
    Vector3 LocalScale() const { return m_Scale; }
    void SetLocalScale(const Vector3& s) { m_Scale = s; }

    Vector3 Position() const { return ToWorld({}); }
    void SetPosition(const Vector3& world);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& world);
    Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
    void SetEulerAngles(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }
    Vector3 LossyScale() const;

    Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
    Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }
    void LookAt(const Vector3& world) { SetRotation(Quaternion::LookRotation(world - Position())); }

    Vector3 ToWorld(const Vector3& local) const;  // a point
    Vector3 ToLocal(const Vector3& world) const;

    // ---- On a canvas
    bool HasRect() const { return m_Rect != nullptr; }
    const RectParts& Parts() const;  // of an object without a rectangle: the default one
    RectParts& Parts();              // gives it a rectangle
    Vector2 Size() const;            // as it results from anchors and parent
    void SetSize(const Vector2& size);
    void SetHeight(float h) { SetSize({Size().x, h}); }
    void Stretch();          // covers its parent
    Rect LocalRect() const;  // relative to its pivot

    void CopyFrom(const Transform& o);

private:
    friend class SceneObject;
    Vector2 AnchorPoint() const;  // in the parent, where AnchoredPosition starts
    const Transform* Above() const;
    SceneObject& m_Owner;
    Vector3 m_Position, m_Scale{1, 1, 1};
    Quaternion m_Rotation;
    std::unique_ptr<RectParts> m_Rect;
};

}  // namespace engine
