// The scroll view of a recycling list that stops once it has slowed down, to align with an item.
#pragma once
#include "engine/ScrollView.h"

class RecyclableItemsScrollContent;

class ScrollRectSnapCtrl : public engine::ScrollView {
    COMPONENT(ScrollRectSnapCtrl, engine::ScrollView)
    const engine::Vector2& GetScrollDirection() const { return m_DragValue; }

    void OnStart() override;
    void OnFrame() override;
    void OnBeginDrag(const engine::PointerEvent& e) override;
    void OnEndDrag(const engine::PointerEvent& e) override;

    float VelocityLowerLimit = 0;  // units per second

private:
    engine::Ref<RecyclableItemsScrollContent> List() const;
    engine::Vector2 m_DragPosBigin, m_DragValue;
    bool m_IsInertiaMove = false;
};
