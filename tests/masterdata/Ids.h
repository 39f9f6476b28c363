// The ids of found rows, for tests that compare them.
#pragma once
#include <vector>

#include "masterdata/GameDataMgr.h"

template <class T>
std::vector<u64> Ids(const List<Row<T>>& rows) {
    std::vector<u64> ids;
    for (auto row : rows) ids.push_back(row->m_Id);
    return ids;
}
using U64s = std::vector<u64>;
