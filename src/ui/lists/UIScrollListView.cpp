#include "ui/lists/UIScrollListView.h"

#include "engine/Template.h"
#include "ui/lists/Stencil.h"

using engine::Vector2;

namespace UICommon {

DESCRIBE(UIScrollListViewBase) {
    d.Needs<engine::ScrollView>();
    FIELD(ref_ScrollContent).On("Content");
    FIELD(ref_NoneContentsObj).Each<engine::Label>().Text("該当するものがありません。").Hidden();
    FIELD(temp_CellPrefabList).Count(1).Template();
}

void UIScrollListViewBase::OnCreate() {
    m_SelectIndex = -1;
    m_BtnStatus = STATUS::NONE;
}

// ---- The records and their cells ---------------------------------------------------------------

void UIScrollListViewBase::SayIfEmpty(const std::string& text) const {
    if (ref_NoneContentsObj) Write(ref_NoneContentsObj->Get<engine::Label>(), text);
}
void UIScrollListViewBase::ShowDataList() {
    Show(ref_NoneContentsObj, DataCount() < 1);
    ref_ScrollContent->Initialize(engine::Ref(this));
}

Vector2 UIScrollListViewBase::GetItemScale(int index) {
    auto type = static_cast<size_t>(CellType(index));
    return type < temp_CellPrefabList.size() && temp_CellPrefabList[type] ? temp_CellPrefabList[type]->Place().Size() : Vector2();
}

// A new cell stands at the top of the scene first, where it is active: it has been created before it gets its record.
UIScrollListViewBase::ObjRef UIScrollListViewBase::GetItem(int index, const ObjRef& recyclableItem) {
    auto type = static_cast<size_t>(CellType(index));
    if (type >= temp_CellPrefabList.size()) return recyclableItem;
    ObjRef item = recyclableItem ? recyclableItem : engine::Instantiate(temp_CellPrefabList[type]);
    if (!item) return item;
    SetUpItem(index, *item);
    SetupCell(index, item);
    return item;
}

std::vector<UIScrollListViewBase::ObjRef> UIScrollListViewBase::ScrollContentItems() const {
    return ref_ScrollContent ? ref_ScrollContent->Items() : std::vector<ObjRef>();
}
UIScrollListViewBase::ObjRef UIScrollListViewBase::GetScrollContentItem(int idx) const {
    for (auto& item : ScrollContentItems())
        if (auto* record = item ? ShownRecord(*item) : nullptr; record && record->Index() == idx) return item;
    return {};
}
UIScrollListViewBase::Padding UIScrollListViewBase::ScrollContentPadding() const {
    return ref_ScrollContent ? ref_ScrollContent->padding : Padding();
}
void UIScrollListViewBase::ScrollContentPadding(const Padding& padding) {
    if (ref_ScrollContent) ref_ScrollContent->padding = padding;
}

// ---- The selection -----------------------------------------------------------------------------

int UIScrollListViewBase::GetSelectCellBtnIndex() {
    auto* record = m_SelectIndex >= 0 && m_SelectIndex < DataCount() ? Record(m_SelectIndex) : nullptr;
    return record ? record->SelectInCell() : -1;
}

void UIScrollListViewBase::OnLateFrame() {
    if (m_SelectIndex == -1) return;
    m_IsHoldInit = m_BtnStatus == STATUS::HOLD && !m_IsHoldInit;
    if (m_IsHoldInit) return;
    m_SelectIndex = -1;
    m_BtnStatus = STATUS::NONE;
}
void UIScrollListViewBase::OnDisable() {
    m_SelectIndex = -1;
    m_IsHoldInit = false;
}

// ---- Scrolling -------------------------------------------------------------------------------

bool UIScrollListViewBase::HasScrollRectIfNeededGet() {
    if (!m_ref_ScrollRect) m_ref_ScrollRect = Get<engine::ScrollView>();
    if (!m_ref_ScrollRect) Log::Info("スクロールレクトがありません");
    return bool(m_ref_ScrollRect);
}

void UIScrollListViewBase::SetForceFocus(int index) {
    if (ref_ScrollContent) ref_ScrollContent->ForceFocus(index);
}
void UIScrollListViewBase::SetForceFocus(float normalizedPos) {
    if (ref_ScrollContent) ref_ScrollContent->ForceFocus(normalizedPos);
}
void UIScrollListViewBase::SetForceFocusBar(float position) {
    if (!HasScrollRectIfNeededGet()) return;
    position = engine::Clamp01(position);
    SetForceFocus(1 - position);
    if (!ref_ScrollContent) return;
    bool isVertical = ref_ScrollContent->direction == RecyclableItemsScrollContent::Direction::Vertical;
    m_ref_ScrollRect->NormalizedPosition(isVertical ? Vector2(0, position) : Vector2(position, 0));
    SetForceFocus(GetNormalizedPos());  // the cells follow at once
}

float UIScrollListViewBase::GetNormalizedPos() const { return ref_ScrollContent ? ref_ScrollContent->GetNormalizedPosition() : 0; }
float UIScrollListViewBase::GetNormalizedPosBar() {
    if (!HasScrollRectIfNeededGet() || !ref_ScrollContent) return 0;
    Vector2 p = m_ref_ScrollRect->NormalizedPosition();
    return ref_ScrollContent->direction == RecyclableItemsScrollContent::Direction::Vertical ? p.y : p.x;
}
void UIScrollListViewBase::ScrollEnable(bool is_enable) {
    if (HasScrollRectIfNeededGet()) m_ref_ScrollRect->SetEnabled(is_enable);
}

void UIScrollListViewBase::SetStencil(int index) {
    if (index < 0 || !HasScrollRectIfNeededGet()) return;
    if (!m_ViewImage && m_ref_ScrollRect->Viewport) m_ViewImage = m_ref_ScrollRect->Viewport->Get<engine::Image>();
    if (m_ViewImage) SetStencilIndex(*m_ViewImage, index);
}

}  // namespace UICommon
