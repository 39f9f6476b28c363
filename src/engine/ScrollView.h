// A window onto a larger content that a finger drags.
#pragma once
#include "engine/Widgets.h"

namespace engine {

// What lies below it can be touched inside its rectangle only.
class RectMask : public Component {
    COMPONENT(RectMask, Component)
};

class ScrollView : public Component, public DragHandler {
    COMPONENT(ScrollView, Component)
    Ref<SceneObject> Viewport;  // none: the scroll view's own object
    Ref<SceneObject> Content;
    Ref<Scrollbar> HorizontalScrollbar, VerticalScrollbar;
    bool Horizontal = true, Vertical = true;
    bool HasPages = false;            // what lies in the content fills the view: pages, no rows
    bool Elastic = true;              // a drag may pass the ends and springs back; else it stops there
    bool Inertia = true;              // goes on after a drag
    float DecelerationRate = 0.135f;  // what is left of the speed after a second
    Vector2 Velocity;                 // units per second
    Event<Vector2> OnChange;          // the normalised position

    // 0..1 between the ends: 0 is the left end, and vertically 1 is the top. A content that fits reads as at its start.
    Vector2 NormalizedPosition() const;
    void NormalizedPosition(const Vector2& p);  // along axes that scroll or not, beyond the ends too
    void StopMovement() { Velocity = {}; }
    // Along an axis, 0 or 1: how far the content has moved past its start, how much longer than the view it is, and how
    // long the view is.
    float Scrolled(int axis) const;
    float Range(int axis) const;
    float ViewLength(int axis) const;
    void SetViewLength(int axis, float length);  // what it shows first stays first, and what stands at its end in sight

    void OnGrab(const PointerEvent& e) override;
    void OnBeginDrag(const PointerEvent& e) override;
    void OnDrag(const PointerEvent& e) override;
    void OnEndDrag(const PointerEvent& e) override;

    void OnStart() override;
    void OnLateFrame() override;  // movement on its own
    void OnDisable() override;

private:
    SceneObject& View() const;
    void ScrollTo(int axis, float scrolled);
    void LinkScrollbar(const Ref<Scrollbar>& bar, int axis);
    void Tell();  // what changed in this frame
    bool m_Dragging = false;
    Vector2 m_DragStart;  // scrolled, when the drag began
    Vector2 m_Before;     // scrolled, one frame ago
    Vector2 m_Told;
};

}  // namespace engine
