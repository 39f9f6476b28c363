// One diorama part large: a model that turns, or a picture where there is none. The shop shows what can be bought with it.
#pragma once
#include "diorama/DioramaCellData.h"
#include "diorama/parts/UIDioramaDetailItemList.h"

class DioramaEditObjectBase;
namespace UICommon {
class UIIcon;
class UIPrefabProjection;
}  // namespace UICommon

namespace OutGame {

struct DioramaPackageCellData : UICommon::CellDataBase {
    Shared<OutGameDef::DioramaProductData> m_ProductData;
    std::string m_DisableText;  // why it can't be bought; empty: it can
    bool m_IsSelect = false;
};

class UIDioramaDetailPackageCell : public UICommon::UIDrawnListCell<DioramaPackageCellData> {
    COMPONENT(UIDioramaDetailPackageCell, UICommon::UIDrawnListCell<DioramaPackageCellData>)
    void Update_Disp() override;
    engine::Ref<engine::SceneObject> ref_SelectMark, ref_DisableObj, ref_NewObj;
    engine::Ref<engine::Label> ref_Name, ref_Price, ref_DisableText;
};

class UIDioramaDetailPackageScrollListView : public UICommon::UIScrollListView<DioramaPackageCellData> {
    COMPONENT(UIDioramaDetailPackageScrollListView, UICommon::UIScrollListView<DioramaPackageCellData>)
};

class UIDioramaDetailWindow : public UICommon::UIOutGameBase {
    COMPONENT(UIDioramaDetailWindow, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, BUY, FOUD_SETTLEMENT, SPECIAL_TRANSACTION, NUM)

    engine::Routine Init();                                                   // once, when it has loaded
    void OpenWindow(const DioramaItemCellData& part);                         // that the player owns
    void OpenWindow(const DioramaShopCellData& offer);                        // of the shop
    void CloseWindow();                                                       // lets go of the model
    Shared<OutGameDef::DioramaProductData> SelectDioramaProductData() const;  // the chosen package, or none

    bool IsClick() override;
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { CloseWindow(); }

    engine::Ref<engine::Label> ret_Title, ref_PossessionCount, ref_CostNum, ref_CostDisable;
    engine::Ref<UIDioramaDetailPackageScrollListView> ref_PackageScrollView;
    engine::Ref<UIDioramaDetailItemList> m_UIItemList;
    engine::Ref<engine::SceneObject> ref_BtmObj;
    engine::Ref<UICommon::UIIcon> ref_ImageLocation;
    engine::Ref<UICommon::UIPrefabProjection> m_UIPrefabProjection;
    engine::Ref<engine::Image> m_UIProjectionBg;

private:
    void SelectPackage(const Shared<DioramaPackageCellData>& package);
    void ShowRows(const UIDioramaDetailItemList::Rows& rows);
    void Preview(Row<DB::DBDioramaItem> item);  // a pose on its figure
    engine::Routine LoadPreview(Row<DB::DBDioramaItem> body, Row<DB::DBDioramaItem> pose);
    engine::Routine ShowNotice(std::string path);

    Shared<DioramaPackageCellData> m_SelectPackage;
    Row<DB::DBDioramaItem> m_BodyItem;  // what the window is about
    std::shared_ptr<DioramaEditObjectBase> m_PreviewObj;
    engine::RoutineHandle m_LoadCoroutine, m_NoticeCoroutine;
};

}  // namespace OutGame
