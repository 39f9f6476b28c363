#include "engine/Canvas.h"

#include "engine/Device.h"
#include "engine/Graphics.h"
#include "engine/Scene3D.h"
#include "engine/ScrollView.h"
#include "engine/Widgets.h"

namespace engine {

DESCRIBE(Canvas) {
    FIELD(SortOrder);
    FIELD(ScaleFactor);
    FIELD(WorldCamera).None();
}
DESCRIBE(CanvasGroup) {
    FIELD(Alpha);
    FIELD(Interactable);
    FIELD(BlocksTouches);
}

namespace {

std::vector<Canvas*>& Canvases() {
    static std::vector<Canvas*> all;  // by creation
    return all;
}

// Where a graphic takes touches: on which canvas, and the part of it inside the edges of all scroll views, there.
struct Reach {
    const Canvas* canvas = nullptr;  // none: a touch goes through it
    Rect area;
};

Rect Overlap(const Rect& a, const Rect& b) {
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}

// The rectangle around a part of an object, in the frame of its parent.
Rect ToParent(const Transform& place, const Rect& r) {
    Vector3 scale = place.LocalScale(), from = place.LocalPosition();
    Quaternion turn = place.LocalRotation();
    Vector2 low, high;
    for (int i = 0; i < 4; ++i) {
        Vector3 p = turn * Vector3((r.x + (i & 1 ? r.width : 0)) * scale.x, (r.y + (i & 2 ? r.height : 0)) * scale.y, 0) + from;
        low = i ? Vector2(std::min(low.x, p.x), std::min(low.y, p.y)) : Vector2(p.x, p.y);
        high = i ? Vector2(std::max(high.x, p.x), std::max(high.y, p.y)) : Vector2(p.x, p.y);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool IsEverywhere(const Graphic& g) {
    auto* area = dynamic_cast<const TouchArea*>(&g);
    return area && area->Everywhere;
}

Reach ReachOf(const Graphic& g) {
    if (!g.IsActiveAndEnabled() || !g.TakesTouches) return {};
    Reach reach{nullptr, g.Place().LocalRect()};
    bool isClipped = !IsEverywhere(g);
    for (Ref<SceneObject> o = &g.Owner(); o; o = o->Parent()) {
        const Canvas* canvas = nullptr;
        for (auto& c : o->Components()) {
            for (auto* type = c->Enabled() ? &c->Class() : nullptr; type; type = type->BaseClass()) {
                if (type == &Canvas::StaticClass()) canvas = static_cast<const Canvas*>(c.get());
                else if (type == &RectMask::StaticClass() && isClipped) reach.area = Overlap(reach.area, o->Place().LocalRect());
                else if (type == &CanvasGroup::StaticClass() && !static_cast<const CanvasGroup&>(*c).BlocksTouches) return {};
            }
        }
        Vector3 scale = o->Place().LocalScale();
        if (reach.area.width <= 0 || reach.area.height <= 0 || scale.x == 0 || scale.y == 0) return {};
        if (canvas && canvas->IsOutermost()) return {canvas, reach.area};
        if (isClipped) reach.area = ToParent(o->Place(), reach.area);
    }
    return {};
}

// Later canvases lie on top, on each later siblings, and parts on what they belong to.
bool IsOnTop(const SceneObject& a, const Canvas& canvasA, const SceneObject& b, const Canvas& canvasB) {
    if (&canvasA != &canvasB) {
        if (canvasA.SortOrder != canvasB.SortOrder) return canvasA.SortOrder > canvasB.SortOrder;
        return std::ranges::find(Canvases(), &canvasA) > std::ranges::find(Canvases(), &canvasB);
    }
    if (a.IsBelow(b) || b.IsBelow(a)) return a.IsBelow(b);
    Ref<const SceneObject> branchA = &a, branchB = &b;  // of the parent that both share
    while (!b.IsBelow(*branchA->Parent())) branchA = branchA->Parent();
    while (branchB->Parent() != branchA->Parent()) branchB = branchB->Parent();
    auto isBranch = [&](auto& o) { return branchA == o.get() || branchB == o.get(); };
    return branchB == std::ranges::find_if(branchA->Parent()->Children(), isBranch)->get();  // the lower one comes first
}

// What lies on top of all that covers a graphic, or the open screen.
Ref<SceneObject> CoverOf(const Graphic* g, const Canvas* canvas) {
    const TouchArea* top = nullptr;
    const Canvas* topCanvas = nullptr;
    for (auto* area : TouchArea::Shown()) {
        if (area == g || (!area->Everywhere && area->Covers.empty())) continue;
        auto* on = ReachOf(*area).canvas;
        if (!on) continue;
        bool covers = area->Everywhere && (!g || IsOnTop(area->Owner(), *on, g->Owner(), *canvas));
        if (g && !g->Owner().IsBelow(area->Owner()))
            covers |= std::ranges::any_of(area->Covers, [&](auto& part) { return part && g->Owner().IsBelow(*part); });
        if (!covers) continue;
        if (!top || IsOnTop(area->Owner(), *on, top->Owner(), *topCanvas)) top = area, topCanvas = on;
    }
    return top ? const_cast<SceneObject*>(&top->Owner()) : nullptr;
}

}  // namespace

// ---- The canvas ----------------------------------------------------------------------------

void Canvas::OnCreate() {
    Canvases().push_back(this);
    Fit();
}
void Canvas::OnDestroy() { std::erase(Canvases(), this); }

void Canvas::FitAll() {
    for (auto* c : Canvases()) c->Fit();
}
bool Canvas::IsOutermost() const {
    auto above = Owner().Parent();
    return !above || !above->GetAbove<Canvas>();
}
void Canvas::Fit() {
    if (!IsOutermost()) return;
    Place().SetSize(Device::ScreenSize() / ScaleFactor);
    Vector2 pivot = ToScreen({});
    float pixel = 1;  // in world units
    if (WorldCamera) {
        constexpr float Distance = 10;
        Vector3 at = WorldCamera->ScreenToWorldPoint({pivot.x, pivot.y, Distance});
        pixel = Vector3::Distance(at, WorldCamera->ScreenToWorldPoint({pivot.x, pivot.y + 1, Distance}));
        Place().SetRotation(WorldCamera->Place().Rotation());
        Place().SetPosition(at);
    } else {
        Place().SetPosition({pivot.x, pivot.y, 0});
    }
    Place().SetLocalScale(Vector3(1, 1, 1) * (ScaleFactor * pixel));
}

Vector2 Canvas::ToScreen(const Vector2& own) const {
    Vector2 pivot = Place().Parts().Pivot, screen = Device::ScreenSize();
    return Vector2(screen.x * pivot.x, screen.y * pivot.y) + own * ScaleFactor;
}
Vector2 Canvas::FromScreen(const Vector2& pixels) const { return (pixels - ToScreen({})) / ScaleFactor; }

Vector2 Canvas::ScreenToLocal(const SceneObject& rectangle, const Vector2& screenPoint) {
    Vector3 world(screenPoint.x, screenPoint.y, 0);
    for (Ref<const SceneObject> o = &rectangle; o; o = o->Parent()) {
        auto canvas = o->Get<Canvas>();
        if (!canvas || !canvas->IsOutermost()) continue;
        Vector2 own = canvas->FromScreen(screenPoint);
        world = canvas->Place().ToWorld({own.x, own.y, 0});
    }
    Vector3 p = rectangle.Place().ToLocal(world);
    return {p.x, p.y};
}

// ---- What a touch reaches --------------------------------------------------------------------

Ref<SceneObject> Canvas::ScreenCover() { return CoverOf(nullptr, nullptr); }

Ref<SceneObject> Canvas::Touched(const TouchPoint& finger) {
    Reach reach = finger ? ReachOf(*finger.on) : Reach();
    bool isOn = reach.canvas && (IsEverywhere(*finger.on) || reach.area.Contains(reach.canvas->FromScreen(finger.at)));
    if (!isOn) return ScreenCover();
    auto cover = CoverOf(finger.on.Get(), reach.canvas);
    return cover ? cover : &finger.on->Owner();
}

TouchPoint Canvas::FindTouchPoint(const SceneObject& widget) {
    auto leavesIt = [&](const Ref<SceneObject>& hit) {
        return NearestWith<PressHandler, ClickHandler>(hit) == &widget || NearestWith<DragHandler>(hit) == &widget;
    };
    for (auto& g : widget.GetAllBelow<Graphic>()) {
        Reach reach = leavesIt(&g->Owner()) ? ReachOf(*g) : Reach();
        if (!reach.canvas) continue;
        TouchPoint finger{g, IsEverywhere(*g) ? Device::ScreenSize() / 2 : reach.canvas->ToScreen(reach.area.Center())};
        if (leavesIt(Touched(finger))) return finger;
    }
    return {};
}

}  // namespace engine
