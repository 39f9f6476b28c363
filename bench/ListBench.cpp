// A list of 5,000 kaiju: filtered, sorted by any key and shown in 5 ms at most, and scrolled without new cells.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "collection/KaijuCellData.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Graphics.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "ui/lists/UIScrollListView.h"

using OutGame::KaijuCellData;

namespace {

int s_Cells = 0;

class BenchCell : public UICommon::UIScrollListCellBase<KaijuCellData> {
    COMPONENT(BenchCell, UICommon::UIScrollListCellBase<KaijuCellData>)
    void OnCreate() override {
        Base::OnCreate();
        ++s_Cells;
    }
    void SetUpCell(const Shared<KaijuCellData>& data) override {
        Base::SetUpCell(data);
        ref_Name->Text = data->CharaData()->CurrentParam()->m_Name;
    }
    engine::Ref<engine::Label> ref_Name;
};
DESCRIBE(BenchCell) { FIELD(ref_Name); }

class BenchList : public UICommon::UIScrollListView<KaijuCellData> {
    COMPONENT(BenchList, UICommon::UIScrollListView<KaijuCellData>)
};
DESCRIBE(BenchList) { FIELD(temp_CellPrefabList).Each<BenchCell>(); }

void Frame() { engine::World::I().Frame(1 / 60.0f); }

struct Screen {
    Screen() {
        Log::SetEnabled(false);
        engine::Time::FollowRealTime(false);
        engine::Resources::Open((std::filesystem::path(__FILE__).parent_path() / "../content").string());
        auto loading = GameDataMgr::I()->InitAsync();
        while (loading.Step()) Frame();
        auto& kaiju = GameDataMgr::I()->GetDBCharaParamList();
        u64 mix = 7;
        for (u64 i = 0; i < 5000; ++i) {
            mix = mix * 6364136223846793005 + 1442695040888963407;
            auto& cell = *owned.emplace_back(Shared<KaijuCellData>::Make());
            auto unit = Shared<User::UserCharaData>::Make(kaiju.At(i % kaiju.size())->m_Id, static_cast<Rarity>(1 + (mix >> 40) % 6),
                                                          int(1 + (mix >> 50) % 90), 1, 1);
            cell.m_UserCharaData = User::UserCharaData::Owned(mix, unit);
        }
        auto canvas = engine::SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        list = engine::Instantiate(engine::BuildTemplate("list", {&BenchList::StaticClass()}), canvas)->Get<BenchList>();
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
    engine::Ref<BenchList> list;
};

void FilterSortAndShow(benchmark::State& state) {
    auto type = static_cast<SortType>(state.range(0));
    state.SetLabel(NameOf(type));
    auto& screen = Screen::I();
    for (auto _ : state) screen.Show(type, SortOrder::Reverse);
}
BENCHMARK(FilterSortAndShow)->DenseRange(Idx(SortType::Order50), Idx(SortType::Get))->Unit(benchmark::kMillisecond);

void Scroll(benchmark::State& state) {
    auto& screen = Screen::I();
    screen.Show(SortType::Rarity, SortOrder::Normal);
    int before = s_Cells, row = 0;
    for (auto _ : state) {
        screen.list->SetForceFocus(row = (row + 7) % 4900);
        Frame();
    }
    state.counters["new cells"] = s_Cells - before;
}
BENCHMARK(Scroll)->Unit(benchmark::kMicrosecond);

}  // namespace
