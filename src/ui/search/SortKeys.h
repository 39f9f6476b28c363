// Sorts a list by several keys: the first that tells two entries apart decides, and equal ones keep their order. Every key is
// computed once for each entry.
//
//     SortKeys keys(cells, [](auto& cell) { return cell.m_UserCharaData != nullptr; });  // the others come last
//     keys.Add([](auto& cell) { return cell.m_Status == STATUS::DISABLE; });             // false first, small first
//     keys.AddText([](auto& cell) -> auto& { return cell.m_Name; });
//     keys.Sort();
#pragma once
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Sort.h"
#include "engine/TextUtil.h"
#include "engine/Values.h"

namespace Search {

template <class T> class SortKeys {
public:
    SortKeys(List<Shared<T>>& list, auto&& isWhole) : m_List(list), m_IsWhole(list.size()) {
        for (size_t i = 0; i < list.size(); ++i) m_IsWhole[i] = list[i] && isWhole(*list[i]);
        auto& missing = m_Columns.emplace_back(list.size());
        for (size_t i = 0; i < list.size(); ++i) missing[i] = !m_IsWhole[i];
    }

    // A number, flag, enum, id or date.
    void Add(auto&& keyOf, bool isReversed = false) {
        auto& column = m_Columns.emplace_back(m_List.size());
        for (size_t i = 0; i < column.size(); ++i)
            if (m_IsWhole[i]) column[i] = AsKey(keyOf(*m_List[i])) ^ (isReversed ? -1 : 0);
    }
    void AddDescending(auto&& keyOf, bool isReversed = false) { Add(keyOf, !isReversed); }

    // A name, in the order of the dictionary.
    void AddText(auto&& textOf, bool isReversed = false) {
        std::unordered_map<std::string_view, s64> ranks;
        for (size_t i = 0; i < m_List.size(); ++i)
            if (m_IsWhole[i]) ranks.try_emplace(textOf(*m_List[i]));
        std::vector<std::string_view> names;
        for (auto& [name, rank] : ranks) names.push_back(name);
        std::sort(names.begin(), names.end());
        engine::StableSort(names, [](std::string_view a, std::string_view b) { return engine::Collate(a, b) < 0; });
        s64 rank = 0;
        for (size_t i = 0; i < names.size(); ++i) ranks[names[i]] = i > 0 && engine::Collate(names[i - 1], names[i]) == 0 ? rank : ++rank;
        Add([&](const T& cell) { return ranks[textOf(cell)]; }, isReversed);
    }

    void Sort() {
        auto order = engine::SortedOrder(m_List.size(), [this](u32 a, u32 b) {
            for (auto& column : m_Columns)
                if (column[a] != column[b]) return column[a] < column[b];
            return false;
        });
        List<Shared<T>> sorted = List<Shared<T>>::Empty();
        sorted.reserve(order.size());
        for (u32 i : order) sorted.push_back(std::move(m_List[i]));
        m_List = std::move(sorted);
    }

private:
    template <class K> static s64 AsKey(const K& key) {
        if constexpr (std::is_same_v<K, DateTime>) return key.Ticks();
        else if constexpr (std::is_same_v<K, u64>) return static_cast<s64>(key ^ (u64(1) << 63));
        else return static_cast<s64>(key);
    }
    List<Shared<T>>& m_List;
    std::vector<char> m_IsWhole;
    std::vector<std::vector<s64>> m_Columns;
};

}  // namespace Search
