// The items that a plan takes, on the slots of a chart.
#pragma once
#include "collection/UIItemScrollCell.h"
#include "labo/Plan.h"

namespace OutGame {

class UILaboItemSlot : public engine::Component {
    COMPONENT(UILaboItemSlot, engine::Component)
    void Init();  // empty
    void Init(const Labo::Need& need, Row<DB::DBItem> item, const engine::Ref<UIItemScrollCell>& icon);

    engine::Ref<engine::SceneObject> ITEM_ICON, BLANK;
    engine::Ref<UICommon::UITextCtrl> MUST_COUNT;

private:
    friend class UILaboItemSlotCtrl;
    engine::Ref<UIItemScrollCell> m_Icon;
};

class UILaboItemSlotCtrl : public engine::Component {
    COMPONENT(UILaboItemSlotCtrl, engine::Component)
    void Init();                             // all empty
    bool SetupSlot(const Labo::Plan& plan);  // false: not all that it takes can be shown
    Row<DB::DBItem> UpdateInput();           // whose icon was tapped or held, or none

    engine::Ref<UIItemScrollCell> temp_AddOnObject;
    List<engine::Ref<UILaboItemSlot>> ref_SlotList;
};

}  // namespace OutGame
