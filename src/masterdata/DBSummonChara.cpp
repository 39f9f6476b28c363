#include "masterdata/DBSummonChara.h"

#include <climits>

#include "engine/Random.h"
#include "masterdata/TableSource.h"

static const LoadedTable<DB::DBSummonChara> s_Summons("DBSummonCharaList");

namespace DB {

Row<DBSummonChara> DBSummonCharaPack::Select(int groupID) const {
    auto group = m_Rows.All<&DBSummonChara::m_GroupID>(groupID);
    s64 sum = 0;
    for (auto row : group) sum += row->m_Weight;
    s64 drawn = engine::Random::Range(0, static_cast<int>(std::clamp<s64>(sum, 0, INT_MAX)));
    for (auto row : group)
        if ((drawn -= row->m_Weight) < 0) return row;
    return group.empty() ? nullptr : group.back();
}

Row<DBSummonChara> DBSummonCharaPack::SelectMorvDummy(int groupID, int targetTitleKind) {
    auto group = m_Rows.All<&DBSummonChara::m_GroupID>(groupID);
    std::erase_if(group, [&](auto row) { return IsUsed(row); });
    if (group.empty()) return {};
    for (auto row : group)
        if (row->m_Weight >= s64{targetTitleKind} * 100) {
            if (row->m_PopID) m_Used.insert(row.Get());
            return row;
        }
    return group[engine::Random::Range(0, static_cast<int>(group.size()))];
}

}  // namespace DB
