// A collection of 10,000 kaiju in the list that ships: filtered, sorted by any key and shown in 20 ms at most, and scrolled.
#include <benchmark/benchmark.h>

#include "ShippedGame.h"
#include "collection/KaijuCellData.h"
#include "collection/UIKaijuScrollListView.h"
#include "masterdata/DBCharaParam.h"

using OutGame::KaijuCellData;

namespace {

struct Screen {
    Screen() {
        auto& canvas = ShippedCanvas();
        auto& kaiju = GameDataMgr::I()->GetDBCharaParamList();
        u64 mix = 7;
        for (u64 i = 0; i < 10000; ++i) {
            mix = mix * 6364136223846793005 + 1442695040888963407;
            auto& cell = *owned.emplace_back(Shared<KaijuCellData>::Make());
            auto unit = Shared<User::UserCharaData>::Make(kaiju.At(i % kaiju.size())->m_Id, static_cast<Rarity>(1 + (mix >> 40) % 6),
                                                          int(1 + (mix >> 50) % 90), 1, 1);
            cell.m_UserCharaData = User::UserCharaData::Owned(mix, unit);
        }
        auto shipped = engine::Resources::Load<engine::ObjectTemplate>("UI/Common/Kaiju/pfb_ui_Kaiju_ScrollView");
        list = engine::Instantiate(shipped->Root, canvas)->Get<OutGame::UIKaijuScrollListView>();
    }
    void Show(SortType type, SortOrder order) {
        FilterData filter;  // everything passes, after a look at all of it
        filter.m_IsRarity.fill(true);
        filter.m_IsAttackType.fill(true);
        auto cells = owned;
        Search::SearchMgr::Filter(cells, filter);
        Search::SearchMgr::SortCharaList(cells, type, order, SortScene::CharaList);
        for (size_t i = 0; i < cells.size(); ++i) cells[i]->Index(static_cast<int>(i));
        list->MakeItemDataList(cells);
        Frame();
    }
    static Screen& I() {
        static Screen screen;
        return screen;
    }
    List<Shared<KaijuCellData>> owned = List<Shared<KaijuCellData>>::Empty();
    engine::Ref<OutGame::UIKaijuScrollListView> list;
};

void OpenList(benchmark::State& state) {
    auto type = static_cast<SortType>(state.range(0));
    state.SetLabel(NameOf(type));
    auto& screen = Screen::I();
    for (auto _ : state) screen.Show(type, SortOrder::Reverse);
    if (screen.list->DataCount() != 10000) state.SkipWithError("some kaiju are missing");
}
BENCHMARK(OpenList)->DenseRange(Idx(SortType::Order50), Idx(SortType::Get))->Unit(benchmark::kMillisecond);

void ScrollList(benchmark::State& state) {
    auto& screen = Screen::I();
    screen.Show(SortType::Rarity, SortOrder::Normal);
    int row = 0;
    for (auto _ : state) {
        screen.list->SetForceFocus(row = (row + 7) % 10000);
        Frame();
    }
}
BENCHMARK(ScrollList)->Unit(benchmark::kMicrosecond);

}  // namespace
