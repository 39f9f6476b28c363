// A routine's local, or a screen's member: while one lives, no touch reaches the canvas, and neither the header nor the back
// key leads away. Locks are counted; each ends with what holds it.
//
//     Busy busy(*this);
//     if (!co_await Send()) co_return;
//
// What asks the player meanwhile can be answered all the same.
#pragma once
#include "ui/base/CanvasCtrl.h"

namespace OutGame {

class OutGameBase;

class Busy {
public:
    explicit Busy(OutGameBase& screen);
    explicit Busy(const engine::Ref<UICommon::CanvasCtrl>& canvas);
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;
    ~Busy() { End(); }
    void End();

private:
    engine::Ref<UICommon::CanvasCtrl> m_Canvas;
};

// One finger at a time, while one lives.
class SingleTouch {
public:
    SingleTouch();
    ~SingleTouch();
    SingleTouch(const SingleTouch&) = delete;
    SingleTouch& operator=(const SingleTouch&) = delete;

private:
    static inline int s_Count = 0;
};

}  // namespace OutGame
