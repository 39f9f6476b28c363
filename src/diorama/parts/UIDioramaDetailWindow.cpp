#include "diorama/parts/UIDioramaDetailWindow.h"

#include "assets/SimpleComponent.h"
#include "collection/preview/UIPrefabProjection.h"
#include "core/SystemSE.h"
#include "diorama/edit/DioramaEditObject.h"
#include "diorama/rules/Packages.h"
#include "engine/AltText.h"
#include "labo/home/UILaboButton.h"
#include "outgame/RewardFlows.h"
#include "player/UserParam.h"
#include "system/SystemScreen.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/widgets/UIIcon.h"

using engine::AltText;
using engine::Quaternion;
using engine::Vector3;
using User::UserParam;

namespace OutGame {
namespace {

constexpr const char *S_LEGAL_01_PATH = "UI/Menu/Window/pfb_ui_Menu_Window_SettlementLaw",
                     *S_LEGAL_02_PATH = "UI/Menu/Window/pfb_ui_Menu_Window_TransactionLaw";
constexpr Vector3 PreviewPos{0, -1000, 0};  // far below everything else

bool HasModel(const DB::DBDioramaItem& item) {
    using enum DioramaItemType;
    return item.m_Type == Character || item.m_Type == Object || item.m_Type == Effect;
}

// A figure's package holds it and its first pose: the figure goes without saying.
UIDioramaDetailItemList::Rows ContentsOf(const OutGameDef::DioramaProductData& package) {
    List<Row<DB::DBDioramaItem>> items;
    for (auto& item : package.m_ItemList)
        if (item->m_Type != DioramaItemType::Character) items.push_back(item);
    auto rows = UIDioramaDetailItemList::RowsOf(items);
    for (auto& row : rows) {
        auto type = row->m_DioramaItem->m_Type;
        row->m_IsCount = type == DioramaItemType::Object || type == DioramaItemType::Effect;
        row->m_Count = static_cast<u64>(UserParam::I()->GetDioramaItemNum(row->m_DioramaItem->m_Id));
    }
    return rows;
}

}  // namespace

DESCRIBE(UIDioramaDetailPackageCell) {
    FIELD(ref_BtnList).Entries({"SELECT"});
    FIELD(ref_SelectMark).Inside("SELECT").Hidden();
    FIELD(ref_Name).Inside("SELECT");
    FIELD(ref_Price).Inside("SELECT");
    FIELD(ref_NewObj).Inside("SELECT").Hidden();
    FIELD(ref_DisableObj).Inside("SELECT").Hidden();
    FIELD(ref_DisableText).Inside("SELECT/ref_DisableObj");
}

void UIDioramaDetailPackageCell::Update_Disp() {
    m_CellData->DispUpdate(false);
    auto& package = *m_CellData->m_ProductData;
    Write(ref_Name, package.m_Product->Name());
    Write(ref_Price, package.m_Product->m_CostValue);
    Show(ref_SelectMark, m_CellData->m_IsSelect);
    if (auto button = GetBtnObj(0)) AltText::SetState(*button, m_CellData->m_IsSelect ? "on" : "");
    Show(ref_NewObj, package.IsNew());
    Show(ref_DisableObj, !m_CellData->m_DisableText.empty());
    Write(ref_DisableText, m_CellData->m_DisableText);
}

DESCRIBE(UIDioramaDetailPackageScrollListView) { FIELD(temp_CellPrefabList).Each<UIDioramaDetailPackageCell>(); }

DESCRIBE(UIDioramaDetailWindow) {
    d.Blocker();
    FIELD(ret_Title).Title();
    FIELD(ref_PossessionCount);
    FIELD(m_UIProjectionBg);
    FIELD(m_UIPrefabProjection);
    FIELD(ref_ImageLocation);
    FIELD(ref_PackageScrollView);
    FIELD(m_UIItemList);
    FIELD(ref_BtmObj);
    FIELD(ref_CostNum).Inside("ref_BtmObj");
    FIELD(ref_CostDisable).Inside("ref_BtmObj").Hidden();
    FIELD(ref_BtnList)
        .Entries<BTN_KIND>()
        .Bare()
        .With<UICommon::UIOutGameBtn>({"CLOSE", "FOUD_SETTLEMENT", "SPECIAL_TRANSACTION"})
        .With<UILaboButton>({"BUY"});
}

void UIDioramaDetailWindow::OnCreate() {
    Base::OnCreate();
    SetupButton();
}

engine::Routine UIDioramaDetailWindow::Init() {
    if (!m_UIPrefabProjection) co_return;
    co_await m_UIPrefabProjection->Init();
    m_UIPrefabProjection->SetCameraPos(PreviewPos);
    m_UIPrefabProjection->SetStencil(2);
}

void UIDioramaDetailWindow::CloseWindow() {
    m_LoadCoroutine.Stop();
    m_NoticeCoroutine.Stop();
    if (m_PreviewObj) m_PreviewObj->Destroy();
    m_PreviewObj = nullptr;
    if (!m_UIPrefabProjection) return;
    m_UIPrefabProjection->ResetViewObj();
    m_UIPrefabProjection->SetCameraActive(false);
}

void UIDioramaDetailWindow::OpenWindow(const DioramaItemCellData& part) {
    auto item = part.m_DioramaItem;
    m_SelectPackage = nullptr;
    Show(ref_PackageScrollView, false);
    Show(ref_BtmObj, false);
    for (auto kind : {BTN_KIND::BUY, BTN_KIND::FOUD_SETTLEMENT, BTN_KIND::SPECIAL_TRANSACTION}) Show(GetBtnObj(Idx(kind)), false);
    Write(ret_Title, item->Name());
    Show(ref_PossessionCount, HasModel(*item));
    Write(ref_PossessionCount, part.m_ItemNum);
    m_BodyItem = item;
    ShowRows(UIDioramaDetailItemList::RowsOf(part.m_PoseItemList));
    Preview(part.m_PoseItemList.empty() ? item : part.m_PoseItemList[0]);
}

void UIDioramaDetailWindow::OpenWindow(const DioramaShopCellData& offer) {
    using enum DioramaItemType;
    auto type = offer.m_ProductData->m_ItemType;
    m_BodyItem = offer.DBDioramaItem();
    Write(ret_Title, offer.DioramaProduct()->Name());
    Show(ref_PossessionCount, type == Character);
    Write(ref_PossessionCount, m_BodyItem ? UserParam::I()->GetDioramaItemNum(m_BodyItem->m_Id) : 0);
    Show(ref_BtmObj, true);
    for (auto kind : {BTN_KIND::BUY, BTN_KIND::FOUD_SETTLEMENT, BTN_KIND::SPECIAL_TRANSACTION}) Show(GetBtnObj(Idx(kind)), true);

    List<Shared<DioramaPackageCellData>> packages;
    for (auto& product : Diorama::PackagesOf(offer)) {
        auto package = Shared<DioramaPackageCellData>::Make();
        package->Index(static_cast<int>(packages.size()));
        package->m_ProductData = product;
        package->m_DisableText = Diorama::WhyNotForSale(*product);
        packages.push_back(package);
    }
    Show(ref_PackageScrollView, type != Base && type != PointLight && type != PostEffect);
    if (ref_PackageScrollView) ref_PackageScrollView->MakeItemDataList(packages);
    SelectPackage(packages[0]);
}

void UIDioramaDetailWindow::SelectPackage(const Shared<DioramaPackageCellData>& package) {
    using enum DioramaItemType;
    for (auto& [cell, isSelect] : {std::pair(m_SelectPackage, false), std::pair(package, true)}) {
        if (!cell) continue;
        cell->m_IsSelect = isSelect;
        cell->DispUpdate(true);
    }
    m_SelectPackage = package;

    auto& product = *package->m_ProductData;
    auto type = product.m_ItemType;
    bool isForSale = package->m_DisableText.empty(), hasList = ref_PackageScrollView && ref_PackageScrollView->Owner().ActiveSelf();
    Write(ref_CostNum, product.m_Product->m_CostValue);
    Show(ref_CostDisable, !isForSale && (type == Base || type == PlacementData || type == PointLight || type == PostEffect));
    Write(ref_CostDisable, "所持済み");
    if (auto buy = GetBtnObj(Idx(BTN_KIND::BUY))) buy->Get<UICommon::UIOutGameBtnBase>()->SetEnable(isForSale);

    auto rows = hasList ? ContentsOf(product) : UIDioramaDetailItemList::Rows();
    ShowRows(rows);
    if (auto item = rows.empty() ? product.FirstDioramaItem() : rows[0]->m_DioramaItem) Preview(item);
}
Shared<OutGameDef::DioramaProductData> UIDioramaDetailWindow::SelectDioramaProductData() const {
    return m_SelectPackage ? m_SelectPackage->m_ProductData : nullptr;
}

void UIDioramaDetailWindow::ShowRows(const UIDioramaDetailItemList::Rows& rows) {
    Show(m_UIItemList, !rows.empty());
    if (m_UIItemList && !rows.empty()) m_UIItemList->Init(rows, OutGameDef::DIORAMA_MODE::SHOP);
}

void UIDioramaDetailWindow::Preview(Row<DB::DBDioramaItem> item) {
    Row<DB::DBDioramaItem> pose = item->m_Type == DioramaItemType::Pose ? item : nullptr, body = pose ? m_BodyItem : item;
    if (!body) return;
    bool hasModel = HasModel(*body) && m_UIPrefabProjection;
    Show(ref_ImageLocation, !hasModel);
    Show(m_UIPrefabProjection, hasModel);
    if (m_LoadCoroutine.IsRunning()) CloseWindow();
    if (hasModel) {
        m_LoadCoroutine = StartRoutine(LoadPreview(body, pose));
        return;
    }
    if (ref_ImageLocation) {
        ref_ImageLocation->Load(body->m_ImagePath_2, "Not Found:");
        AltText::Set(ref_ImageLocation->Owner(), body->Name());
    }
    CloseWindow();
}

engine::Routine UIDioramaDetailWindow::LoadPreview(Row<DB::DBDioramaItem> body, Row<DB::DBDioramaItem> pose) {
    AltText::Set(m_UIPrefabProjection->Owner(), body->Name() + (pose ? "：" + pose->m_ShortName : ""));
    if (!m_PreviewObj || m_PreviewObj->m_Item != body || !m_PreviewObj->m_Obj) {
        m_UIPrefabProjection->ResetViewObj();
        m_UIPrefabProjection->ResizeRenderTexture();
        m_UIPrefabProjection->SetCameraActive(true);
        // Effects are bright.
        if (m_UIProjectionBg)
            m_UIProjectionBg->Color = body->m_Type == DioramaItemType::Effect ? engine::Color(0.5f, 0.5f, 0.5f) : engine::Color(1, 1, 1);
        if (m_PreviewObj) m_PreviewObj->Destroy();
        m_PreviewObj = DioramaEditObjectBase::Make(body);
        co_await m_PreviewObj->LoadAsync(body->m_PrefabPath, {});
        auto& obj = m_PreviewObj->m_Obj;
        if (!obj) co_return;
        obj->Place().SetPosition(PreviewPos + m_PreviewObj->GetInitialPosOffset());
        obj->Place().SetLocalRotation(Quaternion::Euler(0, 180, 0));
        m_UIPrefabProjection->SetViewObj(obj);
        m_UIPrefabProjection->OnAutoRotation();
    }
    auto figure = std::dynamic_pointer_cast<DioramaEditFigure>(m_PreviewObj);
    if (!pose || !figure) co_return;
    co_await figure->LoadPose(pose);
    figure->SetAnim(pose);
}

bool UIDioramaDetailWindow::IsClick() {
    if (m_NoticeCoroutine.IsRunning()) return false;
    if (Owner().Active() && SystemScreen::I()->IsBackKeyWithoutTutorial()) m_ClickBtn = Idx(BTN_KIND::CLOSE);
    return Base::IsClick();
}

void UIDioramaDetailWindow::OnFrame() {
    Base::OnFrame();
    if (m_NoticeCoroutine.IsRunning()) return;
    auto kind = ClickBtn<BTN_KIND>();
    auto package = ref_PackageScrollView ? ref_PackageScrollView->GetSelectItem() : nullptr;
    if (kind == BTN_KIND::FOUD_SETTLEMENT || kind == BTN_KIND::SPECIAL_TRANSACTION) {
        m_NoticeCoroutine = StartRoutine(ShowNotice(kind == BTN_KIND::FOUD_SETTLEMENT ? S_LEGAL_01_PATH : S_LEGAL_02_PATH));
    } else if (package && package != m_SelectPackage) {
        PlaySE(SYSTEM_SE::SELECT);
        SelectPackage(package);
    } else if (m_UIItemList && m_UIItemList->Owner().ActiveSelf() && m_UIItemList->LocalUpdate()) {
        Preview(m_UIItemList->GetSelectDBDioramaItem());
    }
}

engine::Routine UIDioramaDetailWindow::ShowNotice(std::string path) {
    auto notice = SimpleComponent<UICommon::UISimpleDialog>::Make();
    struct Gone {
        SimpleComponentBase& window;
        ~Gone() { window.Dispose(); }
    } gone{*notice};
    co_await notice->LoadAsyncWait(path, Owner().Parent());
    if (notice->Ctrl()) co_await ShowLegal(notice);
}

}  // namespace OutGame
