// A map that is walked in the order in which its entries were added.
#pragma once
#include <functional>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

template <class K, class V, class Hash = std::hash<K>>
class OrderedMap {
public:
    using Entry = std::pair<K, V>;

    // Refuses a second entry with the same key: the first stays, and the answer is false.
    bool Add(K key, V value) {
        if (!m_Index.try_emplace(key, m_Entries.size()).second) return false;
        m_Entries.emplace_back(std::move(key), std::move(value));
        return true;
    }
    // A replaced value keeps its place in the order.
    void Set(K key, V value) {
        if (V* old = Find(key)) *old = std::move(value);
        else Add(std::move(key), std::move(value));
    }
    V* Find(const K& key) {
        auto it = m_Index.find(key);
        return it == m_Index.end() ? nullptr : &m_Entries[it->second].second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    // The value, or a default one (none, 0) when the key is unknown.
    V Get(const K& key) const {
        const V* v = Find(key);
        return v ? *v : V{};
    }
    V& At(const K& key) {
        if (V* v = Find(key)) return *v;
        throw std::out_of_range("no entry with this key");
    }
    const V& At(const K& key) const { return const_cast<OrderedMap*>(this)->At(key); }
    // Adds a default value when the key is unknown.
    V& operator[](const K& key) {
        Add(key, V{});
        return *Find(key);
    }
    bool Contains(const K& key) const { return m_Index.contains(key); }
    // The others keep their order; what is added later comes last, also under the removed key.
    bool Remove(const K& key) {
        auto it = m_Index.find(key);
        if (it == m_Index.end()) return false;
        size_t at = it->second;
        m_Index.erase(it);
        m_Entries.erase(m_Entries.begin() + static_cast<std::ptrdiff_t>(at));
        for (auto& [k, i] : m_Index)
            if (i > at) --i;
        return true;
    }
    void Clear() {
        m_Entries.clear();
        m_Index.clear();
    }
    size_t Count() const { return m_Entries.size(); }
    bool IsEmpty() const { return m_Entries.empty(); }
    const Entry& EntryAt(size_t i) const { return m_Entries.at(i); }
    // Walks the entries as (key, value). Keys must not be changed.
    auto begin() { return m_Entries.begin(); }
    auto end() { return m_Entries.end(); }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }

private:
    std::vector<Entry> m_Entries;
    std::unordered_map<K, size_t, Hash> m_Index;
};
