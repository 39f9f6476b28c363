// Lists of 1,000 quests: their records are made and shown in 5 ms at most.
#include <benchmark/benchmark.h>

#include "ShippedGame.h"
#include "masterdata/DBQuestHeadline.h"
#include "quest/rules/Lists.h"
#include "quest/rules/Progress.h"
#include "quest/rules/Story.h"
#include "quest/story/UIQuestStoryCell.h"
#include "quest/widgets/UIQuestCell.h"

namespace {

constexpr int QUESTS = 1000;

// 1,000 battles of a kind in three difficulties each.
void Add(std::vector<DB::DBQuestHeadline>& rows, QuestKind kind, int perEpisode) {
    for (int i = 0; i < QUESTS; ++i)
        for (int difficulty = 1; difficulty <= 3; ++difficulty) {
            auto& quest = rows.emplace_back();
            quest.m_QuestID =
                Idx(kind) * 1'000'000'000ull + 1'000'000 + (i / perEpisode + 1) * 1000 + (i % perEpisode + 1) * 10 + difficulty;
            quest.m_LeaderCharaID = 100 + i % 30;
            quest.m_Title = "クエスト";
            quest.m_OpenDay = kind == QuestKind::Material ? "1111111" : "0";
        }
}

struct Screen {
    Screen() {
        std::vector<DB::DBQuestHeadline> rows;
        Add(rows, QuestKind::Main, 50);
        Add(rows, QuestKind::Material, 1);
        auto answer = Shared<Quest::Progress::result_t>::Make();
        for (auto& row : rows) {
            auto& cleared = answer->quest_list.emplace_back(Shared<Quest::Progress::result_t::quest_list_t>::Make());
            cleared->quest_id = row.m_QuestID;
        }
        progress = Quest::Progress(answer);
        table = Table<DB::DBQuestHeadline>(std::move(rows));
    }
    static Screen& I() {
        static Screen screen;
        return screen;
    }
    Table<DB::DBQuestHeadline> table;
    Quest::Progress progress;
};

template <class View, class Make>
void Open(benchmark::State& state, const char* path, Make make) {
    auto& canvas = ShippedCanvas();
    auto object = engine::Instantiate(engine::Resources::Load<engine::ObjectTemplate>(path)->Root, canvas);
    auto list = object->template Get<View>();
    for (auto _ : state) {
        list->MakeItemDataList(make());
        Frame();
    }
    if (list->DataCount() != QUESTS) state.SkipWithError("some quests are missing");
    object->DestroyNow();
}

void OpenStory(benchmark::State& state) {
    Open<OutGame::UIQuestStoryScrollListView>(state, "UI/Quest/Story/pfb_ui_QuestStory_ScrollViewStory", [] {
        auto& screen = Screen::I();
        auto chapters = DB::DBQuestHeadlineList(screen.table).GetMainQuestList();
        return Quest::StoryCells(chapters[1], 1, screen.progress, 0, false);
    });
}
BENCHMARK(OpenStory)->Unit(benchmark::kMillisecond);

void OpenDaily(benchmark::State& state) {
    Open<OutGame::UIQuestDailyScrollListView>(state, "UI/Quest/pfb_ui_Quest_DailyScrollView", [] {
        auto& screen = Screen::I();
        return Quest::DailyCells(DB::DBQuestHeadlineList(screen.table), screen.progress, DateTime(2026, 12, 23));
    });
}
BENCHMARK(OpenDaily)->Unit(benchmark::kMillisecond);

}  // namespace
