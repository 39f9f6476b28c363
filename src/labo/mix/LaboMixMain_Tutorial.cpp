// The first strengthening: the script points, the player taps, and the screen shows what would come out.
#include "labo/mix/LaboMixMain.h"
#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"
#include "outgame/OutGameTexts.h"
#include "system/TutorialMgr.h"

using engine::Routine;
using engine::Wait;
using HEADER_BTN = OutGame::UIMainUICtrl::BTN_KIND;

namespace OutGame {

Routine LaboMixMain::Tutorial() {
    using BTN_KIND = UILaboMixChart::BTN_KIND;
    auto* tutorial = TutorialMgr::I();
    auto& list = m_Picker.List();
    tutorial->AddCursorPos("BaseFrame", m_UIChart->GetBtnObj(Idx(BTN_KIND::BASE_SELECT)));
    tutorial->AddCursorPos("MaterialFrame", m_UIChart->GetBtnObj(Idx(BTN_KIND::ADD_SELECT)));
    tutorial->AddCursorPos("ItemTab", list->TutorialItemTabObj());
    tutorial->AddCursorPos("Deside", MainUI()->GetBtnObj(Idx(HEADER_BTN::DESIDE_LABO)));
    tutorial->AddCursorPos("ReturnBtn", MainUI()->GetBtnObj(Idx(HEADER_BTN::RETURN)), 50, -50);

    // The kaiju
    if (!co_await tutorial->WaitFor(1)) co_return;
    PlaySE(SYSTEM_SE::SELECT);
    auto rows = OwnedRows([this](auto& kaiju) { return BaseRow(kaiju); });
    Sort(rows, SortScene::LaboStrengthen_Base);
    PutTutorialKaijuFirst(rows);
    if (rows.empty()) co_return GiveUpTutorial();
    DispChart(false);
    list.SetActive(true);
    for (int tab : {0, 1}) list->SetTabDisp(tab, false);
    list->MakeItemDataList(rows);
    tutorial->AddCursorPos("TargetChara", list->GetScrollContentItem(0));
    tutorial->WaitCommandEnd();
    bool isChosen = co_await tutorial->WaitFor(3);
    m_BaseId = rows[0]->m_UserCharaData->UserCharaId();
    list.SetActive(false);
    DispChart(true);
    ShowChart();
    Allow(false);
    if (!isChosen) co_return;
    PlaySE(SYSTEM_SE::SELECT);
    tutorial->WaitCommandEnd();

    // Its material
    auto items = GameDataMgr::I()->GetDBItemList(ItemType::ExpCapsule);
    auto capsule = std::ranges::find_if(items, [](auto item) {
        return item->m_VariableValue == static_cast<u32>(Idx(ExpCapsuleSize::XXL)) && item->m_CompatibilityType == CompatibilityType::None;
    });
    if (capsule == items.end()) {
        Log::Error("no capsule for the tutorial");
        co_return GiveUpTutorial();
    }
    bool hasMaterial = co_await TutorialMaterial((*capsule)->m_Id);
    list.SetActive(false);
    m_Picker.Items().SetActive(false);
    DispChart(true);
    ShowHeader();
    if (!hasMaterial) co_return;
    m_Materials.m_Items = {{(*capsule)->m_Id, 1}};
    ShowChart();
    Allow(true);
    tutorial->WaitCommandEnd();

    // What comes out
    if (!co_await tutorial->WaitFor(13)) co_return;
    PlaySE(SYSTEM_SE::DECIDE);
    auto performance = m_Performance->Perform({.m_Base = m_UIChart->GetRefSlotPosBase(),
                                               .m_Materials = m_UIChart->MATERIALS->GetRefSlotPosAry(),
                                               .m_First = UILaboPerformance::CAT_STATE::SHINE_ICON});
    ClearGiven();
    co_await std::move(performance);
    m_Result.SetActive(true);
    m_Result->Init({.m_PrevParam = BaseKaiju(), .m_GetExp = m_Plan.exp, .m_IsTutorial = true});
    tutorial->AddCursorPos("ResultOk", m_Result->TutorialResultBtnObj());
    tutorial->WaitCommandEnd();
    bool isRead = co_await tutorial->WaitFor(15);
    PlaySE(SYSTEM_SE::SELECT);
    m_Result.SetActive(false);
    m_Materials = {};
    m_BaseId = 0;
    ShowChart();
    if (!isRead || !co_await tutorial->WaitFor(16)) co_return;
    PlaySE(SYSTEM_SE::CANCEL);
    ChangeScreen(SCREEN_KIND::RETURN);
}

// One capsule, whether or not he has it.
Wait<bool> LaboMixMain::TutorialMaterial(u64 itemId) {
    auto* tutorial = TutorialMgr::I();
    auto& list = m_Picker.List();
    auto& items = m_Picker.Items();
    if (!co_await tutorial->WaitFor(5)) co_return false;
    PlaySE(SYSTEM_SE::SELECT);
    auto rows = OwnedRows([this](auto& kaiju) { return MaterialRow(kaiju); });
    Arrange(rows, SortScene::LaboStrengthen_Material);
    DispChart(false);
    list.SetActive(true);
    list->MakeItemDataList(rows);
    for (int tab : {0, 1}) list->SetTabDisp(tab, true);
    list->SetTabName(OutGameDef::LIST_TAB_NAMES[OutGameDef::LIST_TAB::CHARACTER], 0);
    list->SetTabName(OutGameDef::LIST_TAB_NAMES[OutGameDef::LIST_TAB::ITEM], 1);
    list->SetSelectTab(0);
    MainUI()->SetBtnText(HEADER_BTN::DESIDE_LABO, OutGameDef::LABO_SELECT_OK_TEXT);
    Preview({});
    tutorial->WaitCommandEnd();

    if (!co_await tutorial->WaitFor(7)) co_return false;
    PlaySE(SYSTEM_SE::SELECT);
    auto cell = Shared<ItemCounterCellData>::Make();
    cell->m_ItemCellData = Shared<ItemCellData>::Make();
    cell->m_ItemCellData->m_RewardType = RewardType::Item;
    cell->m_ItemCellData->m_ItemParam = GameDataMgr::I()->GetDBItem(itemId);
    cell->m_ItemCellData->m_Count = 1;
    cell->m_SelectMax = MATERIAL_MAX;
    cell->Index(0);
    Show(list->ref_ListObj, false);
    list->SetSelectTab(1);
    items.SetActive(true);
    items->MakeItemDataList({cell});
    if (auto counter = items->GetScrollContentItem(0))
        tutorial->AddCursorPos("MaterialItem", counter->Get<UIItemCounter>()->GetBtnObj(Idx(UIItemCounter::CELL_BTN_KIND::PLUS)));
    tutorial->AddCursorPos("Select", MainUI()->GetBtnObj(Idx(HEADER_BTN::DESIDE_LABO)));
    tutorial->WaitCommandEnd();

    if (!co_await tutorial->WaitFor(9)) co_return false;
    PlaySE(SYSTEM_SE::SELECT);
    cell->m_UseCount = 1;
    cell->DispUpdate(true);
    Preview({.m_Kaiju = {}, .m_Items = {{itemId, 1}}});
    tutorial->WaitCommandEnd();
    MainUI()->prop_UIBtm()->DecideBtnEnable(true);

    if (!co_await tutorial->WaitFor(11)) co_return false;
    PlaySE(SYSTEM_SE::SELECT);
    co_return true;
}

}  // namespace OutGame
