#include "ui/lists/ScrollRectSnapCtrl.h"

#include "ui/lists/RecyclableItemsScrollContent.h"

DESCRIBE(ScrollRectSnapCtrl) { FIELD(VelocityLowerLimit); }

engine::Ref<RecyclableItemsScrollContent> ScrollRectSnapCtrl::List() const {
    return Content ? Content->Get<RecyclableItemsScrollContent>() : engine::Ref<RecyclableItemsScrollContent>();
}

void ScrollRectSnapCtrl::OnStart() {
    Base::OnStart();
    m_IsInertiaMove = false;
}
void ScrollRectSnapCtrl::OnBeginDrag(const engine::PointerEvent& e) {
    Base::OnBeginDrag(e);
    if (auto list = List()) list->SnapInit();
    if (Content) m_DragPosBigin = Content->Place().Parts().AnchoredPosition;
    m_IsInertiaMove = false;
}
void ScrollRectSnapCtrl::OnEndDrag(const engine::PointerEvent& e) {
    Base::OnEndDrag(e);
    if (Content) m_DragValue = Content->Place().Parts().AnchoredPosition - m_DragPosBigin;
    m_IsInertiaMove = true;
}
void ScrollRectSnapCtrl::OnFrame() {
    if (!m_IsInertiaMove || std::abs(Velocity.x != 0 ? Velocity.x : Velocity.y) > VelocityLowerLimit) return;
    if (auto list = List()) list->SnapStart(m_DragValue);
    m_IsInertiaMove = false;
    StopMovement();
}
