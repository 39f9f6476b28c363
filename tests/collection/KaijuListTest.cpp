// The shared kaiju list as a player chooses from it.
#include "TestWorld.h"
#include "collection/UIItemCounter.h"
#include "collection/UIKaijuScrollListView.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "outgame/menu/UISwitchButton.h"
#include "player/UserParam.h"

using engine::Driver;
using namespace OutGame;

namespace {

struct KaijuListTest : testing::Test {
    void SetUp() override {
        auto canvas = engine::SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        list = engine::Instantiate(engine::BuildTemplate("list", {&UIKaijuScrollListView::StaticClass()}), canvas)
                   ->Get<UIKaijuScrollListView>();
        records = List<Shared<KaijuCellData>>::Empty();
        for (int i = 0; i < 4; ++i) {
            records.push_back(Shared<KaijuCellData>::Make());
            records.back()->Index(i);
        }
        list->MakeItemDataList(records);
        Frames(2);
    }
    void Tap(int index, float seconds = 0) {
        auto cell = list->GetScrollContentItem(index)->Get<UIKaijuListCell>();
        EXPECT_TRUE(Driver::Tap(cell->GetBtnObj(Idx(UIKaijuListCell::CELL_BTN_KIND::SELECT_BADGE)), seconds));
    }
    // N: normal, s: chosen alone, b: among others, D: not to be chosen
    std::string Shown() const {
        std::string all;
        for (auto& r : records) all += "ND??sb"[Idx(r->m_Status)];
        return all;
    }
    engine::Ref<UIKaijuScrollListView> list;
    List<Shared<KaijuCellData>> records;
};
using Choice = std::vector<int>;

TEST_F(KaijuListTest, OneIsChosen) {
    Tap(0);
    EXPECT_EQ(Shown(), "sNNN");
    EXPECT_EQ(std::ranges::count(Driver::Look(), "on", &Driver::Item::state), 2);  // and a tab
    Tap(2);
    Tap(2);  // stays
    EXPECT_EQ(Shown(), "NNsN");
    Tap(1, 1.2f);  // held: asks for its details
    EXPECT_EQ(list->GetSelectItemIndexList(), Choice{2});
    list->SelectClear();
    EXPECT_EQ(list->GetSelectItemIndexList(), Choice{-1});
}

TEST_F(KaijuListTest, AModeBarsWhatItsRecordsSay) {
    records[0]->m_DispCondition = {true, false};
    records[1]->m_DispCondition = {false, true};
    Tap(3);
    list->OrganizeDispList(OutGameDef::SELECT_MODE::BASE);
    EXPECT_EQ(Shown(), "DNNs");
    list->OrganizeDispList(OutGameDef::SELECT_MODE::MATERIAL);
    EXPECT_EQ(Shown(), "NDNs");
}

TEST_F(KaijuListTest, SeveralAreChosenUpToTheMaximum) {
    list->SetSelectNumMax(2);
    list->SelectClear();
    records[0]->m_Status = KaijuCellStatus::DISABLE;
    UIKaijuScrollListView::Conditions conditions(static_cast<size_t>(KaijuCellStatus::NUM), true);
    conditions[static_cast<size_t>(KaijuCellStatus::DISABLE)] = false;
    list->SetSelectConditions(conditions);
    for (int i : {0, 3, 1, 2}) Tap(i);
    EXPECT_EQ(list->GetSelectItemIndexList(), (Choice{3, 1}));
    EXPECT_EQ(Shown(), "DbNb");
    Tap(3);
    EXPECT_EQ(Shown(), "DbNN");
    list->prop_AlreadyCount(2);  // in another list
    Tap(2);
    EXPECT_EQ(list->GetSelectItemIndexList(), Choice{1});
    Tap(1);
    EXPECT_EQ(Shown(), "DNNN");
}

TEST_F(KaijuListTest, AProtectedKaijuIsMarkedAndStays) {
    auto kaiju = Shared<User::UserCharaData>::Make();
    kaiju->IsLock = true;
    records[0]->CreateBase(kaiju, true);
    records[1]->CreateBase(kaiju);
    EXPECT_EQ(Shown(), "DNNN");
    Frames(1);
    EXPECT_TRUE(Driver::Sees("ロック中"));
    using Parts = KaijuCellData::IconPartsKind;
    EXPECT_TRUE(records[1]->m_IconPartsView[Idx(Parts::Key)]);
    EXPECT_FALSE(records[1]->m_IconPartsView[Idx(Parts::Support)]);
}

TEST_F(KaijuListTest, HasTabsAndACounter) {
    User::UserParam::I()->UserData()->m_CharaStorageMax = 50;
    list->SetPossession(1200);
    EXPECT_TRUE(Driver::Sees("999/50"));
    list->SetPossession(0);
    EXPECT_TRUE(Driver::Sees("所持数 0/50"));
    list->SetTabName("怪獣", 0);
    list->SetTabName("アイテム", 1);
    EXPECT_TRUE(Driver::Tap("アイテム"));
    EXPECT_EQ(list->ref_TabList[1]->GetButtonState(), UISwitchButton::STATE::ON);
    EXPECT_EQ(list->ref_TabList[0]->GetButtonState(), UISwitchButton::STATE::OFF);
    EXPECT_EQ(list->TutorialItemTabObj(), &list->ref_TabList[1]->Owner());
}

// Asks once a frame which entry is held.
class Screen : public engine::Component {
    COMPONENT(Screen, engine::Component)
    void OnFrame() override {
        if (m_List->GetSelectBtnStatus() == UICommon::UIOutGameBtnBase::STATUS::HOLD) m_Held = m_List->GetSelectItemIndex();
    }
    engine::Ref<UICommon::UIScrollListViewBase> m_List;
    int m_Held = -1;
};
DESCRIBE(Screen) {}

TEST(ItemCounterTest, CountsUpToWhatIsOwnedAndAllowed) {
    auto canvas = engine::SceneObject::Make("Canvas");
    canvas->Add<engine::Canvas>();
    auto list = engine::Instantiate(engine::BuildTemplate("list", {&UIItemCounterScrollListView::StaticClass()}), canvas)
                    ->Get<UIItemCounterScrollListView>();
    auto records = List<Shared<ItemCounterCellData>>::Empty();
    for (u64 owned : {2u, 9u}) {
        auto record = Shared<ItemCounterCellData>::Make();
        record->Index(static_cast<int>(records.size()));
        record->m_ItemCellData = Shared<ItemCellData>::Make();
        record->m_ItemCellData->m_Count = owned;
        record->m_SelectMax = 5;
        records.push_back(record);
    }
    list->MakeItemDataList(records);
    auto tap = [&](int index, UIItemCounter::CELL_BTN_KIND button, int times) {
        for (int i = 0; i < times; ++i) {
            Driver::Tap(list->GetScrollContentItem(index)->Get<UIItemCounter>()->GetBtnObj(Idx(button)));
            for (auto& r : records) r->m_AlreadySeletCount = list->GetSelectCount();  // as its screen does
            for (auto& r : records) r->DispUpdate(true);
            Frames(1);
        }
        return list->GetSelectCount();
    };
    using enum UIItemCounter::CELL_BTN_KIND;
    EXPECT_EQ(tap(0, PLUS, 4), 2u);
    EXPECT_EQ(tap(1, PLUS, 9), 5u);
    EXPECT_EQ(tap(0, MINUS, 4), 3u);
    EXPECT_EQ(list->GetSelectList().size(), 1u);
    list->SelectClear();
    EXPECT_EQ(list->GetSelectCount(), 0u);

    auto screen = canvas->Add<Screen>();
    screen->m_List = list;
    EXPECT_TRUE(Driver::Tap(list->GetScrollContentItem(1)->GetBelow<UIItemScrollCell>()->GetBtnObj(0), 1.2f));
    EXPECT_EQ(screen->m_Held, 1);
}

}  // namespace
