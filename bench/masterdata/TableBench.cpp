// Look-ups in tables as large as those of the running game. Battles make them for every skill: 50 ns at most.
#include <benchmark/benchmark.h>

#include "masterdata/DBCharaParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/GameDataMgr.h"

namespace {

// Ids with gaps, asked for in a scattered order.
u64 IdAt(size_t i) { return 10 + i * 7; }
template <auto Id, class T>
std::vector<u64> Fill(size_t count) {
    std::vector<T> rows(count);
    for (size_t i = 0; i < count; ++i) rows[i].*Id = IdAt(i);
    GameDataMgr::I()->SetTable<T>(std::move(rows));
    std::vector<u64> ids(1 << 16);
    for (size_t i = 0; i < ids.size(); ++i) ids[i] = IdAt(i * 7919 % count);
    return ids;
}

void KaijuById(benchmark::State& state) {
    auto ids = Fill<&DB::DBCharaParam::m_Id, DB::DBCharaParam>(10'000);
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(GameDataMgr::I()->GetDBCharaParam(ids[i++ % ids.size()]));
}
void SkillEffectById(benchmark::State& state) {
    auto ids = Fill<&DB::DBSkillEffect::m_ID, DB::DBSkillEffect>(50'000);
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(GameDataMgr::I()->GetDBSkillEffect(ids[i++ % ids.size()]));
}
BENCHMARK(KaijuById);
BENCHMARK(SkillEffectById);

}  // namespace
