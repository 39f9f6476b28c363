#include "outgame/menu/MenuItemListMain.h"

#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"
#include "outgame/Details.h"
#include "outgame/UIMainUICtrl.h"
#include "player/Stock.h"
#include "player/UserParam.h"

using engine::Routine;
using engine::Wait;
using User::UserParam;

namespace OutGame {
namespace {

constexpr const char* TAB_NAME_ARY[] = {"アイテム", "DNA/ピース"};

}  // namespace

DESCRIBE(UIMenuItemListMain) { FIELD(ref_BtnList).Entries<ItemListTab>().Only<UISwitchButton>(); }
DESCRIBE(MenuItemListMain) {}

MenuItemListMain::MenuItemListMain() {
    m_ScreenName = "所持アイテム一覧";
    m_State.Add(MenuItemListState::MAIN, [this] { State_Main(); });
}
Wait<bool> MenuItemListMain::Prepare() {
    if (!co_await Fetch({Stock::Items, Stock::Dna})) co_return false;
    CreateDateList();
    co_return true;
}
void MenuItemListMain::OnLoaded() {
    MainUI()->prop_UITop()->DispSubPartsSort(false);
    for (int i = 0; i < Idx(TAB_KIND::NUM); ++i) m_UIMain->SetTabName(TAB_NAME_ARY[i], i);
    m_UIMain->SetSeletTab(TAB_KIND::ITEM);
    ShowTab();
    m_State.Set(MenuItemListState::MAIN);
    Sound::SoundMgr::I()->PlayVoice("sv_Navi_ItemList");
}

// In the order in which the server told them; what is used up or unknown is left out.
void MenuItemListMain::CreateDateList() {
    using ItemCellData = UIItemScrollCell::ItemCellData;
    auto* db = GameDataMgr::I();
    m_DataTable_Item = List<Shared<ItemCellData>>::Empty();
    for (auto& owned : UserParam::I()->UserItemDataList()) {
        auto item = db->GetDBItem(owned.m_ItemId);
        if (owned.m_ItemNum == 0 || !item) continue;
        auto cell = Shared<ItemCellData>::Make();
        cell->Index(static_cast<int>(m_DataTable_Item.size()));
        cell->m_ItemParam = item;
        cell->m_Count = owned.m_ItemNum;
        cell->m_IconPartsView[0] = cell->m_IconPartsView[1] = false;
        cell->m_Status = CellStatus::NORMAL;
        cell->DispUpdate(true);
        m_DataTable_Item.push_back(cell);
    }
    m_DataTable_Dna = List<Shared<DnaCellData>>::Empty();
    for (auto& [id, count] : UserParam::I()->UserDnaAndPieceList()) {
        auto kaiju = db->GetDBCharaParam(id);
        if (count == 0 || !kaiju) continue;
        auto cell = Shared<DnaCellData>::Make();
        cell->Index(static_cast<int>(m_DataTable_Dna.size()));
        cell->m_CharaData = Shared<CharaData>::Make(kaiju);
        cell->m_Count = count;
        cell->m_IconPartsView = {true, false, false, false, cell->m_IconPartsView[4]};
        cell->DispUpdate(true);
        m_DataTable_Dna.push_back(cell);
    }
}

void MenuItemListMain::ShowTab() {
    bool isDna = m_UIMain->GetSeletTab() == TAB_KIND::DNA;
    m_UIScroll_Item.SetActive(!isDna);
    m_UIScroll_Dna.SetActive(isDna);
    if (isDna) m_UIScroll_Dna->MakeItemDataList(m_DataTable_Dna);
    else m_UIScroll_Item->MakeItemDataList(m_DataTable_Item);
}

void MenuItemListMain::State_Main() {
    if (IsHeaderClick()) return;
    if (m_UIMain->IsTabUpdate()) ShowTab();
    else if (auto item = ChosenItem()) Run(MenuItemListState::ITEM_DETAIL, ShowItem(item), MenuItemListState::MAIN);
    else return;
    PlaySE(SYSTEM_SE::SELECT);
}
MenuItemListMain::Detail MenuItemListMain::ChosenItem() const {
    auto chosen = [](auto& list, auto& table) {
        auto i = static_cast<size_t>(list->GetSelectItemIndex());
        return list->IsSelectedItem() && i < table.size() ? table[i] : nullptr;
    };
    Detail item = Detail::Make();
    if (m_UIMain->GetSeletTab() == TAB_KIND::DNA) {
        auto cell = chosen(m_UIScroll_Dna, m_DataTable_Dna);
        if (!cell) return {};
        item->m_IconType = RewardType::Dna;
        item->m_CharaParam = cell->m_CharaData->BaseParam();
        item->m_Count = cell->m_Count;
    } else {
        auto cell = chosen(m_UIScroll_Item, m_DataTable_Item);
        if (!cell) return {};
        item->m_IconType = RewardType::Item;
        item->m_Item = cell->m_ItemParam;
        item->m_Count = cell->m_Count;
    }
    return item;
}

// From DNA the way leads to its kaiju, and from there to the list.
Routine MenuItemListMain::ShowItem(Detail item) {
    m_UIItemDetail.SetActive(true);
    m_UIItemDetail->SetDispDetailBtn(item->m_IconType == RewardType::Dna);
    m_UIItemDetail->SetDispData(item);
    m_UIItemDetail->SetDispLabel(false);
    if (co_await m_UIItemDetail.Ask() != UIItemDetail::BTN_KIND::DETAIL) co_return PlaySE(SYSTEM_SE::CANCEL);
    PlaySE(SYSTEM_SE::SELECT);
    co_await ShowKaiju(m_ref_MainUnitHdl, item->m_CharaParam->m_Id, DisplayType::Normal);
}

}  // namespace OutGame
