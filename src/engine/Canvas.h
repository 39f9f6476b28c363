// Canvases, and what a touch reaches on them: the topmost active graphic that takes touches, by the canvases' sort
// order, then by sibling order (later ones lie on top).
#pragma once
#include "engine/Describe.h"
#include "engine/Math.h"

namespace engine {

class Camera;

// Covers the screen. Its world units are pixels from the lower left, whether it has a camera or not.
class Canvas : public Component {
    COMPONENT(Canvas, Component)
    int SortOrder = 0;  // of a canvas inside another one: unused, it lies where its object does
    float ScaleFactor = 1;
    Ref<Camera> WorldCamera;  // read back only

    // From a point on the screen to one in a canvas rectangle, relative to its pivot.
    static Vector2 ScreenToLocal(const SceneObject& rectangle, const Vector2& screenPoint);

    // The object of the topmost graphic there, or none. The open screen is where no widget has its place: a touch
    // there meets only what covers everything.
    static Ref<SceneObject> HitTest(const Vector2& point, bool openScreen = false);
    // A point where a touch reaches this object or a part of it that leaves its events to it. False: it is covered,
    // hidden or scrolled out of sight.
    static bool FindTouchPoint(const SceneObject& widget, Vector2& point);

    static void FitAll();  // to the screen, before each frame
    void OnCreate() override;
    void OnDestroy() override;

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
