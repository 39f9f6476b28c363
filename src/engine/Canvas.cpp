#include "engine/Canvas.h"

#include "engine/Device.h"
#include "engine/Graphics.h"
#include "engine/Scene3D.h"
#include "engine/ScrollView.h"
#include "engine/Sort.h"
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

// Walks a canvas from its topmost object down. The point goes along in each object's own frame, so an object costs the
// same however deep it lies.
class Search {
public:
    explicit Search(bool openScreen) : m_OpenScreen(openScreen) {}

    const SceneObject* Find(const SceneObject& o, const Vector2& at, bool blocks) const {
        bool everywhere = o.Place().Parts().Everywhere;
        bool inside = everywhere || o.Place().LocalRect().Contains(at);
        if (!inside && o.Children().empty()) return nullptr;

        bool takes = false, clips = false;
        for (auto& c : o.Components()) {
            for (auto* type = c->Enabled() ? &c->Class() : nullptr; type; type = type->BaseClass()) {
                if (type == &m_Graphic) takes |= static_cast<const Graphic&>(*c).TakesTouches;
                else if (type == &m_Group) blocks &= static_cast<const CanvasGroup&>(*c).BlocksTouches;
                else if (type == &m_Mask) clips = true;
            }
        }
        if (clips && !inside) return nullptr;
        for (auto child = o.Children().rbegin(); child != o.Children().rend(); ++child) {
            Vector2 below;
            if (!(*child)->ActiveSelf() || !Enter((*child)->Place(), at, below)) continue;
            if (auto* hit = Find(**child, below, blocks)) return hit;
        }
        return takes && blocks && inside && (everywhere || !m_OpenScreen) ? &o : nullptr;
    }

private:
    // The point in the frame of a child; false when it is squeezed to nothing.
    static bool Enter(const Transform& child, const Vector2& at, Vector2& below) {
        Vector3 scale = child.LocalScale(), from = child.LocalPosition();
        if (scale.x == 0 || scale.y == 0) return false;
        Vector3 p(at.x - from.x, at.y - from.y, 0);
        Quaternion turned = child.LocalRotation();
        if (turned.x != 0 || turned.y != 0 || turned.z != 0) p = turned.Inverse() * p;
        below = {p.x / scale.x, p.y / scale.y};
        return true;
    }
    bool m_OpenScreen;
    const ClassInfo &m_Graphic = Graphic::StaticClass(), &m_Group = CanvasGroup::StaticClass(), &m_Mask = RectMask::StaticClass();
};

}  // namespace

// ---- The canvas ----------------------------------------------------------------------------

void Canvas::OnCreate() {
    Place().Parts().IsPlane = true;
    Canvases().push_back(this);
    Fit();
}
void Canvas::OnDestroy() { std::erase(Canvases(), this); }

void Canvas::FitAll() {
    for (auto* c : Canvases()) c->Fit();
}
void Canvas::Fit() {
    auto above = Owner().Parent();
    if (above && above->GetAbove<Canvas>()) return;  // lies in the outer one as any other part
    Vector2 screen = Device::ScreenSize();
    Place().SetLocalScale({ScaleFactor, ScaleFactor, ScaleFactor});
    Place().SetSize({screen.x / ScaleFactor, screen.y / ScaleFactor});
    Vector2 pivot = Place().Parts().Pivot;
    Place().SetPosition({screen.x * pivot.x, screen.y * pivot.y, 0});
}

Vector2 Canvas::ScreenToLocal(const SceneObject& rectangle, const Vector2& screenPoint) {
    Vector3 p = rectangle.Place().ToLocal({screenPoint.x, screenPoint.y, 0});
    return {p.x, p.y};
}

// ---- What a touch reaches --------------------------------------------------------------------

Ref<SceneObject> Canvas::HitTest(const Vector2& point, bool openScreen) {
    std::vector<Canvas*> canvases;
    for (auto* c : Canvases()) {
        auto above = c->Owner().Parent();
        if (c->IsActiveAndEnabled() && !(above && above->GetAbove<Canvas>())) canvases.push_back(c);
    }
    StableSort(canvases, [](auto* a, auto* b) { return a->SortOrder < b->SortOrder; });
    Search search(openScreen);
    for (auto c = canvases.rbegin(); c != canvases.rend(); ++c)
        if (auto* hit = search.Find((*c)->Owner(), ScreenToLocal((*c)->Owner(), point), true)) return const_cast<SceneObject*>(hit);
    return {};
}

bool Canvas::FindTouchPoint(const SceneObject& widget, Vector2& point) {
    auto reaches = [&](const Vector2& p) {
        point = p;
        auto hit = HitTest(p);
        return NearestWith<PressHandler, ClickHandler>(hit) == &widget || NearestWith<DragHandler>(hit) == &widget;
    };
    constexpr float Inset = 10;
    for (auto& g : widget.GetAllBelow<Graphic>()) {
        if (!g->TakesTouches || !g->IsActiveAndEnabled()) continue;
        if (g->Place().Parts().Everywhere && reaches({-1e6f, -1e6f})) return true;  // where no other part lies
        // Parts inside it may take its middle, and what lies on top may cover some of it.
        Rect r = g->Place().LocalRect();
        for (float y : {r.y + r.height / 2, r.y + r.height - Inset, r.y + Inset}) {
            for (float x : {r.x + r.width / 2, r.x + Inset, r.x + r.width - Inset}) {
                Vector3 p = g->Place().ToWorld({x, y, 0});
                if (reaches({p.x, p.y})) return true;
            }
        }
    }
    return false;
}

}  // namespace engine
