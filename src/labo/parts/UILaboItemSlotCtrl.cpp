#include "labo/parts/UILaboItemSlotCtrl.h"

#include "engine/Template.h"
#include "masterdata/GameDataMgr.h"
#include "ui/base/Show.h"

using UICommon::UITextCtrl;

namespace OutGame {

DESCRIBE(UILaboItemSlot) {
    FIELD(ITEM_ICON);
    FIELD(MUST_COUNT);
    FIELD(BLANK);
}
DESCRIBE(UILaboItemSlotCtrl) {
    FIELD(temp_AddOnObject).Template();
    FIELD(ref_SlotList).Count(3);
}

void UILaboItemSlot::Init() {
    Show(m_Icon, false);
    Show(BLANK, true);
    Write(MUST_COUNT, "-");
}
void UILaboItemSlot::Init(const Labo::Need& need, Row<DB::DBItem> item, const engine::Ref<UIItemScrollCell>& icon) {
    Show(BLANK, false);
    Write(MUST_COUNT, need.num);
    if (MUST_COUNT) MUST_COUNT->ChangeColor(need.IsShort() ? UITextCtrl::TEXT_COLOR::RED : UITextCtrl::TEXT_COLOR::DEFAULT);
    if (!m_Icon && icon) m_Icon = Instantiate(icon, ITEM_ICON);
    if (!m_Icon) return;
    Show(m_Icon, true);
    auto record = Shared<ItemCellData>::Make();
    record->m_ItemParam = item;
    record->m_RewardType = RewardType::Item;
    record->m_Count = need.Held();
    m_Icon->SetUpCell(record);
}

void UILaboItemSlotCtrl::Init() {
    for (auto& slot : ref_SlotList) {
        Show(slot, true);
        if (slot) slot->Init();
    }
}
bool UILaboItemSlotCtrl::SetupSlot(const Labo::Plan& plan) {
    for (auto& slot : ref_SlotList) Show(slot, false);
    size_t next = 0;
    for (auto& need : plan.needs) {
        if (need.kind == RewardType::Gold) continue;
        auto item = need.kind == RewardType::Item ? GameDataMgr::I()->GetDBItem(need.id) : nullptr;
        if (!item || next >= ref_SlotList.size() || !ref_SlotList[next]) return false;
        Show(ref_SlotList[next], true);
        ref_SlotList[next++]->Init(need, item, temp_AddOnObject);
    }
    return true;
}
Row<DB::DBItem> UILaboItemSlotCtrl::UpdateInput() {
    for (auto& slot : ref_SlotList) {
        auto icon = slot ? slot->m_Icon : engine::Ref<UIItemScrollCell>();
        if (!icon || !icon->Owner().Active()) continue;
        if (icon->GetBtnStatus(0) != UICommon::UIOutGameBtnBase::STATUS::NONE) return icon->CellData()->m_ItemParam;
    }
    return {};
}

}  // namespace OutGame
