#include "diorama/parts/DioramaDetailItem.h"

#include "core/ByName.h"

namespace OutGame {
namespace {

constexpr ByName<DioramaDetailItem::Type, const char*> DetailPath = {
    {DioramaDetailItem::Type::Pose, "UI/Diorama/pfb_ui_Diorama_Shop_EditList"},
    {DioramaDetailItem::Type::ObjCtrl, "UI/Diorama/pfb_ui_Diorama_Edit_SelectList"}};

}  // namespace

engine::Routine DioramaDetailItem::InitEditMode(engine::Ref<engine::SceneObject> attachObj, Type type) {
    m_Type = type;
    co_await m_UIDetail->LoadAsyncWait(DetailPath[type], attachObj);
    if (!m_UIDetail->Ctrl()) Log::Error("読み込みに失敗");
}

void DioramaDetailItem::Open(const List<Row<DB::DBDioramaItem>>& items, int select) {
    if (!m_UIDetail->Ctrl()) return;
    auto rows = UIDioramaDetailItemList::RowsOf(items);
    if (m_Type == Type::ObjCtrl)
        std::erase_if(rows, [](auto& row) {
            auto type = row->m_DioramaItem->m_Type;
            return type == DioramaItemType::Base || type == DioramaItemType::Pose;
        });
    auto chosen = std::ranges::find_if(rows, [select](auto& row) { return row->m_OrgIndex == select; });
    m_UIDetail->SetActive(true);
    m_UIDetail->Ctrl()->Init(rows, OutGameDef::DIORAMA_MODE::EDIT, static_cast<int>(chosen - rows.begin()));
}

// A list that isn't there is closed at once.
bool DioramaDetailItem::IsBtn(UIDioramaDetailItemList::BTN_KIND kind) const {
    auto& list = m_UIDetail->Ctrl();
    return !list || (list->IsClick() && list->ClickBtn<UIDioramaDetailItemList::BTN_KIND>() == kind);
}

Row<DB::DBDioramaItem> DioramaDetailItem::GetSelectDioramaItem() const {
    return m_UIDetail->Ctrl() ? m_UIDetail->Ctrl()->GetSelectDBDioramaItem() : nullptr;
}
int DioramaDetailItem::GetSelectOrgIndex() const { return m_UIDetail->Ctrl() ? m_UIDetail->Ctrl()->GetSelectItemDataOrgIndex() : -1; }
void DioramaDetailItem::SetSelectOrgIndex(int index) {
    if (m_UIDetail->Ctrl()) m_UIDetail->Ctrl()->SetSelectItemOrgIndex(index);
}

}  // namespace OutGame
