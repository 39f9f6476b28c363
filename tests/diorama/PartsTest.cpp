// The lists and windows in which the player looks through parts, against the tables as they ship.
#include "core/Global.h"
#include "diorama/parts/DioramaDetailItem.h"
#include "diorama/parts/DioramaListUnit.h"
#include "diorama/parts/UIDioramaDetailWindow.h"
#include "diorama/rules/OwnedParts.h"
#include "diorama/rules/Packages.h"
#include "diorama/top/UIDioramaSaveDataWindows.h"
#include "net/api/diorama.h"
#include "outgame/OutGameClient.h"

using namespace OutGame;
using enum DioramaItemType;
using User::UserDioramaData;

namespace {

struct DioramaPartsTest : OutGameClient {
    void SetUp() override {
        OutGameClient::SetUp();
        auto loading = GameDataMgr::I()->InitAsync_Diorama();
        while (loading.Step()) Frames(1);
        net.CrntAccessPoint(AccessPoint::Offline);
        Own({{2001, 1}, {2002, 1}, {3001, 1}, {3002, 1}, {4001, 2}, {4002, 5}, {4003, 0}, {1001, 1}, {1002, 1}, {5001, 3}});
        net.CrntAccessPoint(AccessPoint::Test);
        Open(SCREEN::MENU__OTHERS);
    }
    void Own(const std::vector<std::pair<u64, u64>>& items) {
        Shared<webif::diorama::item_list::Response> owned;
        NewAnswer(owned);
        for (auto [id, num] : items) AddRecord(owned->result->item_list) = {id, num};
        user.SetUserDioramaItem(owned);
    }
    static Shared<UserDioramaData> Placed(const std::vector<u64>& ids) {
        auto placed = Shared<UserDioramaData>::Make();
        for (u64 id : ids) AddRecord(placed->m_ArrangementDataList).m_DioramaItemId = id;
        return placed;
    }
    static engine::Ref<DioramaListUnit> Make(bool isEditor) {
        auto canvas = engine::SceneObject::Find("Canvas");
        auto unit = engine::SceneObject::Make("Parts", canvas)->Add<DioramaListUnit>();
        auto loading = unit->StartRoutine(isEditor ? unit->InitDioramaEdit(canvas) : unit->InitOutgame(SharedParts()));
        Driver::WaitUntil([&] { return !loading.IsRunning(); }, 10);
        return unit;
    }
    User::UserParam& user = *User::UserParam::I();
};

TEST_F(DioramaPartsTest, WhatIsPlacedLimitsWhatCanBe) {
    std::vector<u64> placed{1001, 4001, 4001, 999999};
    auto cellOf = [&](DioramaItemType type, u64 id) {
        auto diorama = Placed(placed);
        for (auto& cell : Diorama::OwnedParts(type, diorama.get()))
            if (cell->m_DioramaItem->m_Id == id) return *cell;
        return DioramaItemCellData();
    };
    EXPECT_TRUE(cellOf(Object, 4001).IsDisable());
    EXPECT_FALSE(cellOf(Object, 4002).IsDisable());
    EXPECT_FALSE(cellOf(Object, 4003).m_DioramaItem);
    EXPECT_TRUE(cellOf(Base, 1001).IsDisable());
    EXPECT_FALSE(cellOf(Base, 1002).IsDisable());
    EXPECT_EQ(cellOf(Character, 2001).m_PoseItemList.size(), 2u);
    EXPECT_TRUE(Diorama::OwnedParts(Pose, nullptr).size() == 2);

    placed.insert(placed.end(), Global::GetDioramaItmePutNumMax(Object), 4003);
    EXPECT_TRUE(cellOf(Object, 4002).m_IsPutMax);
    EXPECT_FALSE(cellOf(Effect, 5001).m_IsPutMax);
}

TEST_F(DioramaPartsTest, ThePlayerLooksThroughHisParts) {
    auto unit = Make(false);
    unit->OpenList();
    ASSERT_TRUE(Driver::WaitFor("ラボキメラ", 5));
    Driver::Wait(0.3f);
    EXPECT_TRUE(Tap("ヴォルガ"));
    ASSERT_TRUE(Driver::WaitFor("ほえる", 5));
    EXPECT_FALSE(unit->IsClosedOnWindow());
    EXPECT_TRUE(Driver::WaitFor("ヴォルガ：たたずむ", 5));
    EXPECT_TRUE(Tap("次へ"));
    EXPECT_TRUE(Driver::WaitFor("ヴォルガ：ほえる", 5));
    EXPECT_FALSE(Driver::Find("購入する"));
    EXPECT_TRUE(Tap("閉じる"));
    Driver::Wait(0.3f);
    EXPECT_TRUE(unit->IsClosedOnWindow());
    EXPECT_TRUE(Tap("建造物"));
    EXPECT_TRUE(Driver::WaitFor("古い鉄塔", 5));
    EXPECT_FALSE(Driver::Sees("大きな岩"));
    unit->CloseList();
    Driver::Wait(0.1f);
    EXPECT_FALSE(Driver::Sees("古い鉄塔"));
}

TEST_F(DioramaPartsTest, TheEditorGetsThePartThatIsPicked) {
    auto unit = Make(true);
    unit->UserDioramaData(Placed({1001, 4001, 4001}));
    unit->OpenList();
    EXPECT_TRUE(Tap("建造物"));
    ASSERT_TRUE(Driver::WaitFor("所持上限", 5));
    EXPECT_TRUE(Driver::Sees("2/2"));
    EXPECT_TRUE(Tap("古い鉄塔"));
    Driver::Wait(0.3f);
    EXPECT_FALSE(unit->IsClose());
    EXPECT_TRUE(Tap("夜のビル街"));
    EXPECT_TRUE(Driver::WaitUntil([&] { return unit->IsClose(); }, 5));
    ASSERT_TRUE(unit->SelectDioramaItem());
    EXPECT_EQ(unit->SelectDioramaItem()->m_Id, 4002u);

    unit->CloseList();
    unit->OpenList();
    EXPECT_TRUE(Driver::WaitFor("夜のビル街", 5));
    Driver::Back();
    EXPECT_TRUE(Driver::WaitUntil([&] { return unit->IsClose(); }, 5));
    EXPECT_FALSE(unit->SelectDioramaItem());
}

TEST_F(DioramaPartsTest, EachKindKeepsItsOrder) {
    auto unit = Make(true);
    unit->OpenList();
    auto first = [] {
        Driver::Wait(0.3f);
        auto list = engine::SceneObject::FindAny<UIDioramaItemScrollListView>();
        return list->GetScrollContentItem(0)->Get<UIDioramaItemCell>()->CellData()->m_DioramaItem->m_Id;
    };
    EXPECT_TRUE(Tap("建造物"));
    auto before = first();
    EXPECT_TRUE(Tap("昇順・降順"));
    EXPECT_NE(first(), before);
    EXPECT_TRUE(Tap("怪獣"));
    EXPECT_EQ(first(), 2001u);

    EXPECT_TRUE(Tap("絞り込み"));
    EXPECT_TRUE(Driver::WaitUntil([&] { return !unit->IsClosedOnWindow(); }, 2));
    Driver::Back();  // closes the window, not the list
    Driver::Wait(0.3f);
    EXPECT_TRUE(Tap("ライト") && Driver::WaitUntil([] { return !Driver::Find("絞り込み"); }, 2));  // by nothing
    EXPECT_TRUE(Tap("並べ替え") && Driver::WaitFor("決定") && !Driver::Find("絞り込み") && Tap("閉じる"));
    Driver::Wait(0.3f);
    EXPECT_TRUE(unit->IsClosedOnWindow());
    EXPECT_FALSE(unit->IsClose());
}

TEST_F(DioramaPartsTest, APopupChoosesAmongWhatItWasGiven) {
    struct Stepping {
        static engine::Routine Run(DioramaDetailItem& popup, int& moves) {
            while (true) {
                moves += popup.Update();
                co_await engine::NextFrame();
            }
        }
    };
    DioramaDetailItem popup;
    auto canvas = engine::SceneObject::Find("Canvas");
    EXPECT_TRUE(popup.IsApplyBtn() && popup.IsCloseBtn() && !popup.IsOpne());
    auto loading = popup.InitEditMode(canvas, DioramaDetailItem::Type::ObjCtrl);
    while (loading.Step()) Frames(1);

    List<Row<DB::DBDioramaItem>> items;
    for (int id : {1001, 4001, 3001, 4002, 5001}) items.push_back(GameDataMgr::I()->GetDBDioramaItem(static_cast<u64>(id)));
    popup.Open(items, 3);
    EXPECT_EQ(popup.GetSelectOrgIndex(), 3);
    int moves = 0;
    auto stepping = canvas->Get<engine::Canvas>()->StartRoutine(Stepping::Run(popup, moves));
    for (int index : {4, 1, 3}) {
        EXPECT_TRUE(Driver::Tap("次へ"));
        Frames(2);
        EXPECT_EQ(popup.GetSelectOrgIndex(), index);
    }
    EXPECT_EQ(moves, 3);
    stepping.Stop();
    popup.SetSelectOrgIndex(1);
    EXPECT_TRUE(popup.Update());
    EXPECT_EQ(popup.GetSelectDioramaItem()->m_Id, 4001u);
    popup.Open({items[0]}, 0);
    Frames(2);
    EXPECT_FALSE(Driver::Find("次へ"));  // there is no other one
    popup.Close();
    popup.Destroy();
}

TEST_F(DioramaPartsTest, AProductTellsWhatCanBeBought) {
    Own({{2001, 1}, {3001, 1}, {1001, 1}});
    auto why = [](auto change) {
        OutGameDef::DioramaProductData package(4);
        change(package);
        return Diorama::WhyNotForSale(package);
    };
    EXPECT_EQ(why([](auto&) {}), "");
    EXPECT_EQ(why([](auto& p) { p.m_IsPutOver = true, p.m_ItemType = Character; }), "これ以上、購入できません");
    EXPECT_EQ(why([](auto& p) { p.m_IsPutOver = true, p.m_ItemType = Base; }), "所持済み");
    EXPECT_EQ(why([](auto& p) { p.m_IsPutOver = true, p.m_ItemType = Pose, p.m_IsConditionDioramaItem = false; }),
              "フィギュア未所持のため、\n購入できません");

    auto canvas = engine::SceneObject::Find("Canvas");
    auto window = SimpleComponent<UIDioramaDetailWindow>::Make();
    auto loading = window->LoadAsyncWait("UI/Diorama/pfb_ui_Diorama_Shop_Detail", canvas);
    while (loading.Step()) Frames(1);
    window->SetActive(true);
    auto start = window->Ctrl()->Init();
    while (start.Step()) Frames(1);

    DioramaShopCellData offer;
    offer.m_ProductData = Shared<OutGameDef::DioramaProductData>::Make(6);
    window->Ctrl()->OpenWindow(offer);
    EXPECT_TRUE(Driver::WaitFor("街の建物セット", 5));
    EXPECT_TRUE(Driver::Sees("鉄塔"));
    EXPECT_TRUE(Tap("資金決済法に基づく表示"));
    EXPECT_TRUE(Driver::WaitFor("残高は", 5));
    Driver::Back();
    Frames(1);
    EXPECT_FALSE(window->Ctrl()->IsClick());  // the way back closed the notice alone
    Driver::Wait(0.3f);
    EXPECT_FALSE(Driver::Sees("残高は"));
    EXPECT_EQ(window->Ctrl()->SelectDioramaProductData(), offer.m_ProductData);

    offer.m_ProductData = Shared<OutGameDef::DioramaProductData>::Make(1);
    ASSERT_TRUE(offer.m_ProductData->m_IsPutOver);
    window->Ctrl()->OpenWindow(offer);
    Driver::Wait(0.1f);
    EXPECT_TRUE(Driver::Sees("所持済み"));
    EXPECT_FALSE(Driver::Tap("購入する") || Driver::Sees("鉄塔"));
    window->Dispose();
}

TEST_F(DioramaPartsTest, ASlotShowsWhatIsSavedInIt) {
    webif::diorama::diorama_info_t saved;
    saved.diorama_name = "夜の街";
    saved.created_date = 20210304050600;
    saved.is_locked = 1;
    for (int id : {999999, 1002}) AddRecord(saved.display_diorama_item).base_diorama_item_id = static_cast<u64>(id);
    auto slot = Shared<DioramaSaveDataCellData>::Make(saved);
    EXPECT_EQ(slot->m_Thumbnails, std::vector<std::string>{"UI/Icon/Diorama/img_1002_S"});

    auto window = SimpleComponent<UIDioramaSaveDataAboutOneWindow>::Make();
    auto loading = window->LoadAsyncWait("UI/Diorama/pfb_ui_Diorama_SaveDataAboutOneWindow", engine::SceneObject::Find("Canvas"));
    while (loading.Step()) Frames(1);
    window->SetActive(true);
    window->Ctrl()->Setup(slot);
    for (auto* shown : {"夜の街", "2021.03.04 05:06"}) EXPECT_TRUE(Driver::Sees(shown)) << shown;
    EXPECT_FALSE(Driver::Tap("削除"));
    slot->m_IsDeleteLock = false;
    window->Ctrl()->Setup(slot);
    EXPECT_TRUE(Driver::Tap("削除"));
    window->Dispose();
}

}  // namespace
