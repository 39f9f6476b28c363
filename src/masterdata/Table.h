// A table of the master data: its rows in stored order, and look-ups by any field without a scan.
//
//     Row<DB::DBItem> item = items.First<&DB::DBItem::m_Id>(id);  // the first match in table order, or none
//     for (Row<DB::DBItem> row : items.All<&DB::DBItem::m_Type>(ItemType::Trade)) ...
//     for (Row<DB::DBItem> row : items) ...                       // nothing when it is not loaded
//
// Rows are never freed: whoever holds one may read it even after the table was loaded anew. A copy of a
// table is another handle to the same rows.
#pragma once
#include <deque>
#include <initializer_list>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/Values.h"

struct FieldIndex {  // of any table: one type for all
    const void* field;
    std::shared_ptr<const void> index;
};

template <class T>
class Table {
    template <auto Field>
    using Key = std::remove_cvref_t<decltype(std::declval<const T&>().*Field)>;

public:
    Table() = default;  // not loaded
    Table(std::vector<T> rows) : m_Rows(Keep(std::move(rows))) {}
    Table(std::initializer_list<T> rows) : Table(std::vector<T>(rows)) {}

    bool IsNone() const { return !m_Rows; }
    size_t size() const { return m_Rows ? m_Rows->size() : 0; }
    bool empty() const { return size() == 0; }
    // The row at a position, or none outside the table.
    Row<T> At(s64 i) const { return i >= 0 && static_cast<size_t>(i) < size() ? Row<T>(m_Rows->data() + i) : Row<T>(); }

    template <auto Field>
    Row<T> First(const Key<Field>& key) const {
        return At(Position<Field>(key));
    }
    // Where the first match stands, or -1.
    template <auto Field>
    int Position(const Key<Field>& key) const {
        return m_Rows ? IndexOf<Field>().First(key) : -1;
    }
    // All matches in table order. Empty, never none, when there are none.
    template <auto Field>
    List<Row<T>> All(const Key<Field>& key) const {
        auto found = List<Row<T>>::Empty();
        if (!m_Rows) return found;
        auto& index = IndexOf<Field>();
        for (int i = index.First(key); i >= 0; i = index.next[i]) found.push_back(At(i));
        return found;
    }

    struct Iterator {
        using value_type = Row<T>;
        using difference_type = std::ptrdiff_t;
        using iterator_category = std::input_iterator_tag;
        using pointer = void;
        using reference = Row<T>;
        const T* row = nullptr;
        Row<T> operator*() const { return row; }
        Iterator& operator++() {
            ++row;
            return *this;
        }
        Iterator operator++(int) { return {row++}; }
        bool operator==(const Iterator&) const = default;
    };
    Iterator begin() const { return {m_Rows ? m_Rows->data() : nullptr}; }
    Iterator end() const { return {m_Rows ? m_Rows->data() + m_Rows->size() : nullptr}; }

private:
    static const std::vector<T>* Keep(std::vector<T> rows) {
        static auto& kept = *new std::deque<std::vector<T>>;
        return &kept.emplace_back(std::move(rows));
    }

    // The first row of each key, and from each row the next one with the same key.
    template <class K>
    struct Index {
        std::unordered_map<K, int> first;
        std::vector<int> next;
        int First(const K& key) const {
            auto it = first.find(key);
            return it == first.end() ? -1 : it->second;
        }
    };
    template <auto Field>
    static inline char s_FieldId = 0;

    // Built on first use of the field.
    template <auto Field>
    const Index<Key<Field>>& IndexOf() const {
        using I = Index<Key<Field>>;
        for (auto& known : m_Indexes)
            if (known.field == &s_FieldId<Field>) return *static_cast<const I*>(known.index.get());
        auto made = std::make_shared<I>();
        made->first.reserve(size());
        made->next.resize(size(), -1);
        for (int i = static_cast<int>(size()); i-- > 0;) {
            auto [it, isNew] = made->first.try_emplace((*m_Rows)[i].*Field, i);
            if (!isNew) made->next[i] = std::exchange(it->second, i);
        }
        m_Indexes.push_back({&s_FieldId<Field>, made});
        return *made;
    }

    const std::vector<T>* m_Rows = nullptr;
    mutable std::vector<FieldIndex> m_Indexes;
};
