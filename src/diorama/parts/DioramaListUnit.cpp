#include "diorama/parts/DioramaListUnit.h"

#include "core/Global.h"
#include "core/SystemSE.h"
#include "diorama/rules/OwnedParts.h"
#include "outgame/UIOutGameUnitCtrl.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/widgets/UITextCtrl.h"

using engine::Ref;
using engine::SceneObject;
using Search::SearchMgr;

namespace OutGame {

DESCRIBE(DioramaListUnit) {}

engine::Routine DioramaListUnit::InitDioramaEdit(Ref<SceneObject> attachObj) {
    co_await Load("UI/Diorama/pfb_ui_Diorama_Item_home", attachObj, {});
    co_await LoadList();
}
engine::Routine DioramaListUnit::InitOutgame(std::shared_ptr<UIOutGameUnitCtrl> uiOutGameUnitCtrl) {
    m_UIOutGameUnitCtrl = uiOutGameUnitCtrl;
    auto canvas = uiOutGameUnitCtrl->prop_CanvasCtrl();
    using enum UICommon::CanvasCtrl::PRIORTY_GROUP;
    co_await Load("UI/Diorama/pfb_ui_Diorama_Item_home", canvas->GetPriorityObj(NORMAL), canvas->GetPriorityObj(TOP));
    co_await LoadList();
}
engine::Routine DioramaListUnit::LoadList() {
    if (!m_UIListCategory->Ctrl()) co_return;
    co_await m_UIList->LoadAsyncWait("UI/Diorama/pfb_ui_Diorama_ItemList", m_UIListCategory->Ctrl()->m_ListAttachObj);
    if (m_UIList->Ctrl()) Show(m_UIList->Ctrl()->m_UITextFraction, !m_UIOutGameUnitCtrl);
}
void DioramaListUnit::OnDestroy() {
    m_UIList->Dispose();
    Base::OnDestroy();
}

void DioramaListUnit::OpenList() {
    IsClose(false);
    m_SelectItem = nullptr;
    Open(m_EditSelectType);
    if (m_EditSelectPos > 0) m_UIList->Ctrl()->SetForceFocus(m_EditSelectPos);
}

DioramaPartsUnit::SearchOfList DioramaListUnit::SearchOf(DioramaItemType type) const {
    using Window = UICommon::UISortWindow::WindowType;
    switch (type) {
        case DioramaItemType::Character: return {SortScene::DioramaItemList_Chara, Window::DioramaItemList_Chara};
        case DioramaItemType::Object: return {SortScene::DioramaItemList_Object, Window::DioramaItemList_Other};
        case DioramaItemType::Effect: return {SortScene::DioramaItemList_Effect, Window::DioramaItemList_Effect};
        case DioramaItemType::PointLight: return {SortScene::DioramaItemList_PointLight, Window::DioramaItemList_Effect};
        case DioramaItemType::PostEffect: return {SortScene::DioramaItemList_PostEffect, Window::DioramaItemList_Effect};
        default: return {SortScene::DioramaItemList_Base, Window::DioramaItemList_Other};
    }
}

void DioramaListUnit::ShowParts(const SearchMgr::SaveData& setting) {
    auto type = CrntItemType();
    auto& placed = UserDioramaData();
    auto cells = Diorama::OwnedParts(type, placed.get());
    SearchMgr::FilterDiorama(cells, setting.m_FilterData);
    SearchMgr::SortDioramaItemList(cells, setting.m_SortType, setting.m_SortOrder);
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->Index(static_cast<int>(i));
    m_UIList->SetActive(true);
    m_UIList->Ctrl()->MakeItemDataList(cells);
    auto& count = m_UIList->Ctrl()->m_UITextFraction;
    if (count && placed) count->Init(Diorama::PlacedNum(*placed, type), LowInt(Global::GetDioramaItmePutNumMax(type)));
}

void DioramaListUnit::TapParts() {
    auto list = m_UIList->Ctrl();
    auto cell = list->GetSelectItem();
    if (!cell) return;
    bool isHold = list->GetSelectBtnStatus() == UICommon::UIOutGameBtnBase::STATUS::HOLD, isEditor = !m_UIOutGameUnitCtrl;
    if (isHold == isEditor) {
        PlaySE(SYSTEM_SE::SELECT);
        Run(ShowDetail(cell));
    } else if (isEditor && !cell->IsDisable()) {
        m_EditSelectType = CrntItemType();
        m_EditSelectPos = list->GetNormalizedPos();
        PlaySE(SYSTEM_SE::SELECT);
        End(cell->m_DioramaItem);
    }
}
engine::Routine DioramaListUnit::ShowDetail(Shared<DioramaItemCellData> cell) {
    Page page(*this);
    if (!page) co_return;
    page->OpenWindow(*cell);
    static_cast<void>(co_await page.Answer());
}

void DioramaListUnit::Return() {
    if (m_UIOutGameUnitCtrl) return;
    PlaySE(SYSTEM_SE::CANCEL);
    End(nullptr);
}
void DioramaListUnit::End(Row<DB::DBDioramaItem> item) {
    m_SelectItem = item;
    IsClose(true);
    m_State.Set(State::None);
}

}  // namespace OutGame
