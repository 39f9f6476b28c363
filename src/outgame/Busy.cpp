#include "outgame/Busy.h"

#include "engine/Input.h"
#include "outgame/OutGameBase.h"

namespace OutGame {

Busy::Busy(OutGameBase& screen) : Busy(screen.CanvasCtrl()) {}
Busy::Busy(const engine::Ref<UICommon::CanvasCtrl>& canvas) : m_Canvas(canvas) {
    if (m_Canvas) m_Canvas->AddLock(1);
}
void Busy::End() {
    if (m_Canvas) m_Canvas->AddLock(-1);
    m_Canvas = nullptr;
}

SingleTouch::SingleTouch() {
    if (s_Count++ == 0) engine::Input::MultiTouch = false;
}
SingleTouch::~SingleTouch() {
    if (--s_Count == 0) engine::Input::MultiTouch = true;
}

}  // namespace OutGame
