// Sorts a list by several keys: the first that tells two entries apart decides, and equal ones keep their order. Every key is
// computed once for each entry.
//
//     SortKeys keys(cells, [](auto& cell) { return cell.m_UserCharaData != nullptr; });  // the others come last
//     keys.Add([](auto& cell) { return cell.m_Status == STATUS::DISABLE; });             // false first, small first
//     keys.AddText([](auto& cell) -> auto& { return cell.m_Name; });
//     keys.Sort();
#pragma once
#include <algorithm>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Sort.h"
#include "engine/TextUtil.h"
#include "engine/Values.h"

namespace Search {

template <class T>
class SortKeys {
public:
    SortKeys(List<Shared<T>>& list, auto&& isWhole) : m_List(list), m_IsWhole(list.size()) {
        for (size_t i = 0; i < list.size(); ++i) m_IsWhole[i] = list[i] && isWhole(*list[i]);
        std::vector<s64> missing(list.size());
        for (size_t i = 0; i < list.size(); ++i) missing[i] = !m_IsWhole[i];
        AddColumn(std::move(missing));
    }

    // A number, flag, enum, id or date.
    void Add(auto&& keyOf, bool isReversed = false) {
        std::vector<s64> column(m_List.size());
        for (size_t i = 0; i < column.size(); ++i)
            if (m_IsWhole[i]) column[i] = AsKey(keyOf(*m_List[i])) ^ (isReversed ? -1 : 0);
        AddColumn(std::move(column));
    }
    void AddDescending(auto&& keyOf, bool isReversed = false) { Add(keyOf, !isReversed); }

    // A name, in the order of the dictionary. Most entries share theirs with others, in a row of the master data: it is
    // looked up by its address.
    void AddText(auto&& textOf, bool isReversed = false) {
        std::unordered_map<const std::string*, s64> ranks;
        for (size_t i = 0; i < m_List.size(); ++i)
            if (m_IsWhole[i]) ranks.try_emplace(&textOf(*m_List[i]));
        std::vector<const std::string*> texts;
        for (auto& [text, rank] : ranks) texts.push_back(text);
        engine::StableSort(texts, [](const std::string* a, const std::string* b) { return engine::Collate(*a, *b) < 0; });
        s64 rank = 0;
        for (size_t i = 0; i < texts.size(); ++i) ranks[texts[i]] = i > 0 && *texts[i - 1] == *texts[i] ? rank : ++rank;
        Add([&](const T& cell) { return ranks[&textOf(cell)]; }, isReversed);
    }

    void Sort() {
        auto order = engine::SortedOrder(m_List.size(), [this](u32 a, u32 b) {
            for (auto& column : m_Columns)
                if (column.keys[a] != column.keys[b]) return column.keys[a] < column.keys[b];
            return false;
        });
        List<Shared<T>> sorted = List<Shared<T>>::Empty();
        sorted.reserve(order.size());
        for (u32 i : order) sorted.push_back(std::move(m_List[i]));
        m_List = std::move(sorted);
    }

private:
    template <class K>
    static s64 AsKey(const K& key) {
        if constexpr (std::is_same_v<K, DateTime>) return key.Ticks();
        else if constexpr (std::is_same_v<K, u64>) return static_cast<s64>(key ^ (u64(1) << 63));
        else return static_cast<s64>(key);
    }
    struct Column {
        std::vector<u64> keys;  // from 0 on
        u64 max;
    };
    // Small keys share a column, so that mostly one comparison decides.
    void AddColumn(std::vector<s64> keys) {
        if (keys.empty()) return;
        auto [min, max] = std::minmax_element(keys.begin(), keys.end());
        u64 base = static_cast<u64>(*min), range = static_cast<u64>(*max) - base;
        if (range == 0) return;  // tells nobody apart
        bool fits = !m_Columns.empty() && range < ~u64(0) && m_Columns.back().max < ~u64(0) / (range + 1);
        if (!fits) m_Columns.push_back({std::vector<u64>(keys.size()), 0});
        auto& column = m_Columns.back();
        for (size_t i = 0; i < keys.size(); ++i)
            column.keys[i] = (fits ? column.keys[i] * (range + 1) : 0) + static_cast<u64>(keys[i]) - base;
        column.max = (fits ? column.max * (range + 1) : 0) + range;
    }
    List<Shared<T>>& m_List;
    std::vector<char> m_IsWhole;
    std::vector<Column> m_Columns;
};

}  // namespace Search
