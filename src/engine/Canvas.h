// Canvases, and what a finger reaches on them. Nothing is drawn, so no coordinate decides what lies on top: a finger is
// put on a widget and meets it, unless a TouchArea was declared to cover it. Of what lies in a scroll view it reaches
// only what is inside the view's edges.
#pragma once
#include "engine/Describe.h"
#include "engine/Math.h"

namespace engine {

class Camera;
class Graphic;

// A finger on a graphic, at a point of the screen.
struct TouchPoint {
    Ref<Graphic> on;
    Vector2 at;
    explicit operator bool() const { return bool(on); }
};

// Covers the screen. Its world units are pixels from the lower left; with a camera it stands in front of that and fills
// its view.
class Canvas : public Component {
    COMPONENT(Canvas, Component)
    int SortOrder = 0;  // higher ones lie on top, then later ones; one inside another lies where its object does
    float ScaleFactor = 1;
    Ref<Camera> WorldCamera;

    // From a point on the screen to one in a canvas rectangle, relative to its pivot.
    static Vector2 ScreenToLocal(const SceneObject& rectangle, const Vector2& screenPoint);

    // Where a touch reaches this widget; none when it is covered, hidden or scrolled out of sight.
    static TouchPoint FindTouchPoint(const SceneObject& widget);
    // What such a finger meets: the graphic's object or what covers it; beside it only what covers the whole screen.
    static Ref<SceneObject> Touched(const TouchPoint& finger);
    // What stops a touch on the open screen, where no widget is; or none.
    static Ref<SceneObject> ScreenCover();

    static void FitAll();  // to the screen, before each frame
    void OnCreate() override;
    void OnDestroy() override;

    bool IsOutermost() const;  // another one lies in the outer one as any part does
    Vector2 ToScreen(const Vector2& own) const;
    Vector2 FromScreen(const Vector2& pixels) const;

private:
    void Fit();
};

// Fades, locks or lets touches through for all that lies below it.
class CanvasGroup : public Component {
    COMPONENT(CanvasGroup, Component)
    float Alpha = 1;
    bool Interactable = true;
    bool BlocksTouches = true;
};

}  // namespace engine
