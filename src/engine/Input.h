// Fingers and keys: what the game reads, and how a player, the terminal or a test works them.
//
// Each act of a finger takes a frame of its own, so a tap lasts two:
//
//     Input::Press(Canvas::FindTouchPoint(widget));  // next frame: touch began, pointer down
//     Input::Release();                              // the one after: touch ended, pointer up, click
//
// Between the two the finger stays down, for as many frames as pass.
#pragma once
#include <vector>

#include "engine/Canvas.h"
#include "engine/Enum.h"
#include "engine/Math.h"
#include "engine/SceneObject.h"

namespace engine {

ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled);
ENUM(Key, Back, S, I, O, Q, W, F);

struct Touch {
    int FingerId = 0;
    TouchPhase Phase = TouchPhase::Began;
    Vector2 Position, Delta;  // pixels from the lower left; motion in this frame
};

class Input {
public:
    // ---- What the game reads; the same during a whole frame
    static const std::vector<Touch>& Touches();  // one that ended counts in that frame
    static bool IsOverCanvas(int fingerId);
    static Ref<SceneObject> Selected();  // the widget that was last pressed; none after a press elsewhere
    static bool IsKeyHeld(Key k);
    static bool IsKeyDown(Key k);  // went down in this frame
    // Somebody waits in this frame for a touch anywhere, as a story does at the end of a page: the player is told.
    static void AwaitTap(const char* name = "次へ");  // what the touch does
    static bool IsTapAwaited();                       // in this frame
    static const char* AwaitedTap();                  // its name
    static inline bool MultiTouch = true;             // off: a second finger is ignored

    // ---- A finger on a widget. Its raw touch lies at a point where no field is.
    static void Press(const TouchPoint& point, int fingerId = 0);  // see Canvas::FindTouchPoint
    static void Move(const Vector2& point, int fingerId = 0);
    static void Release(int fingerId = 0);
    // ---- A finger on the open screen: on the scene behind the widgets. Only what covers the whole screen stops it.
    // It moves and goes up by Move and Release.
    static void TouchDown(const Vector2& pixel, int fingerId = 0);

    static void PressKey(Key k);  // until it is released
    static void ReleaseKey(Key k);
    static void PressBack();  // for one frame

    static void Step();  // by the frame loop
};

}  // namespace engine
