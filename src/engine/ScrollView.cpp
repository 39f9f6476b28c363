#include "engine/ScrollView.h"

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Graphics.h"

namespace engine {

DESCRIBE(RectMask) { d.Needs<Image>(); }
DESCRIBE(ScrollView) {
    FIELD(Viewport).Each<RectMask>();
    FIELD(Content).Inside("Viewport");
    FIELD(HorizontalScrollbar).None();
    FIELD(VerticalScrollbar).None();
    FIELD(Horizontal);
    FIELD(Vertical);
    FIELD(Elastic);
    FIELD(Inertia);
    FIELD(DecelerationRate);
    FIELD(OnChange);
}

namespace {

float& At(Vector2& v, int axis) { return axis ? v.y : v.x; }
float At(const Vector2& v, int axis) { return axis ? v.y : v.x; }
// A content that is scrolled forward moves to the left, or up.
float Sign(int axis) { return axis ? 1.0f : -1.0f; }

// A point of an object in the frame of one above it. Step by step: world positions would cost digits.
Vector2 PointIn(const SceneObject& above, Ref<SceneObject> o, Vector2 p) {
    for (; o && o != &above; o = o->Parent()) {
        Vector3 at = o->Place().LocalPosition(), scale = o->Place().LocalScale();
        p = {at.x + p.x * scale.x, at.y + p.y * scale.y};
    }
    return p;
}

}  // namespace

// ---- Where the content stands --------------------------------------------------------------

SceneObject& ScrollView::View() const { return Viewport ? *Viewport : Owner(); }

float ScrollView::Scrolled(int axis) const {
    Rect view = View().Place().LocalRect(), content = Content->Place().LocalRect();
    Vector2 start = PointIn(View(), Content, {content.x, content.y + content.height});
    return axis ? start.y - (view.y + view.height) : view.x - start.x;
}
float ScrollView::Range(int axis) const {
    Vector3 scale = Content->Place().LocalScale();
    Vector2 content = Content->Place().Size();
    return At(Vector2(content.x * scale.x, content.y * scale.y), axis) - ViewLength(axis);
}
float ScrollView::ViewLength(int axis) const { return At(View().Place().Size(), axis); }
void ScrollView::SetViewLength(int axis, float length) {
    float scrolled = Scrolled(axis), range = Range(axis);
    bool isAtEnd = range > 0 && scrolled > range - 1;
    Vector2 size = View().Place().Size();
    At(size, axis) = length;
    View().Place().SetSize(size);
    float longest = std::max(Range(axis), 0.0f);
    ScrollTo(axis, isAtEnd ? longest : std::clamp(scrolled, 0.0f, longest));
}
void ScrollView::ScrollTo(int axis, float scrolled) {
    if (float distance = scrolled - Scrolled(axis)) At(Content->Place().Parts().AnchoredPosition, axis) += Sign(axis) * distance;
}

Vector2 ScrollView::NormalizedPosition() const {
    if (!Content) return {0, 1};
    auto part = [&](int axis) { return Range(axis) > 0 ? Scrolled(axis) / Range(axis) : 0; };
    return {part(0), 1 - part(1)};
}
void ScrollView::NormalizedPosition(const Vector2& p) {
    if (!Content) return;
    ScrollTo(0, p.x * std::max(Range(0), 0.0f));
    ScrollTo(1, (1 - p.y) * std::max(Range(1), 0.0f));
}

// ---- Drags -----------------------------------------------------------------------------------

void ScrollView::OnGrab(const PointerEvent&) { StopMovement(); }
void ScrollView::OnBeginDrag(const PointerEvent&) {
    if (!Content) return;
    m_Dragging = true;
    m_DragStart = m_Before = {Scrolled(0), Scrolled(1)};
}
void ScrollView::OnDrag(const PointerEvent& e) {
    if (!Content || !m_Dragging) return;
    Vector2 way = Canvas::ScreenToLocal(View(), e.Position) - Canvas::ScreenToLocal(View(), e.PressPosition);
    for (int axis : {0, 1}) {
        if (!(axis ? Vertical : Horizontal)) continue;
        float to = At(m_DragStart, axis) + Sign(axis) * At(way, axis);
        float inside = std::clamp(to, 0.0f, std::max(Range(axis), 0.0f));
        ScrollTo(axis, Elastic ? inside + (to - inside) / 2 : inside);
    }
}
void ScrollView::OnEndDrag(const PointerEvent&) { m_Dragging = false; }
void ScrollView::OnDisable() {
    m_Dragging = false;
    StopMovement();
}

// ---- Movement on its own ---------------------------------------------------------------------

void ScrollView::OnStart() {
    LinkScrollbar(HorizontalScrollbar, 0);
    LinkScrollbar(VerticalScrollbar, 1);
    if (!Content) return;
    for (int axis : {0, 1})
        if (axis ? Vertical : Horizontal) ScrollTo(axis, std::clamp(Scrolled(axis), 0.0f, std::max(Range(axis), 0.0f)));
    m_Told = NormalizedPosition();
}

void ScrollView::OnLateFrame() {
    if (!Content) return;
    constexpr float SpringTime = 0.1f, Slowest = 1;
    float seconds = Time::UnscaledDeltaTime();
    for (int axis : {0, 1}) {
        if (!(axis ? Vertical : Horizontal)) continue;
        float& speed = At(Velocity, axis);
        float now = Scrolled(axis), inside = std::clamp(now, 0.0f, std::max(Range(axis), 0.0f));
        if (m_Dragging) {
            if (seconds > 0) speed = Inertia ? Sign(axis) * (now - At(m_Before, axis)) / seconds : 0;
        } else if (now != inside) {
            speed = 0;
            float left = Elastic ? (now - inside) * std::max(0.0f, 1 - seconds / SpringTime) : 0;
            ScrollTo(axis, std::abs(left) < Slowest ? inside : inside + left);
        } else if (speed != 0) {
            speed *= Inertia ? std::pow(DecelerationRate, seconds) : 0;
            if (std::abs(speed) < Slowest) speed = 0;
            ScrollTo(axis, now + Sign(axis) * speed * seconds);
        }
        At(m_Before, axis) = Scrolled(axis);
    }
    Tell();
}

void ScrollView::LinkScrollbar(const Ref<Scrollbar>& bar, int axis) {
    if (!bar) return;
    bar->OnChange.Add([self = Ref<ScrollView>(this), axis](float value) {
        if (!self || !self->Content) return;
        Vector2 p = self->NormalizedPosition();
        if (std::abs(At(p, axis) - value) < 1e-5f) return;  // the bar follows the view
        At(p, axis) = value;
        self->NormalizedPosition(p);
    });
}

void ScrollView::Tell() {
    Vector2 p = NormalizedPosition();
    if (p.x == m_Told.x && p.y == m_Told.y) return;
    m_Told = p;
    if (HorizontalScrollbar) HorizontalScrollbar->Value(p.x);
    if (VerticalScrollbar) VerticalScrollbar->Value(p.y);
    OnChange.Invoke(p);
}

}  // namespace engine
