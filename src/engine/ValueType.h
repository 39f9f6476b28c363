// What can be done with a value whose type is known only at run time: pack it for the server, unpack it, read it
// from a text (a table of master data, a content file) and write it as one.
//
// A value as text:
//   - a number; true or false; the name or the number of an enum's member;
//   - a text as it stands, with \t, \n, \r, \| and \\ for a tab, line ends, a bar and a backslash;
//   - lists, arrays and records: their entries with a bar between them, as in 101|205|0. In an array or a record
//     a number left out, there or at the end, stays as it is. A list's empty last entry does not count: "a||" has two;
//   - nothing at all for none, where a value can be none, and \e for a text or list that is there but empty.
#pragma once
#include <array>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Enum.h"
#include "engine/OrderedMap.h"
#include "engine/Values.h"

namespace engine {

class PackWriter;  // known to MsgPack.cpp alone
class PackReader;

// What can be done with a value of one type. There is one such object for each type, and it is never destroyed.
class ValueType {
public:
    virtual void Pack(const void* value, PackWriter& out) const = 0;
    virtual bool Unpack(void* value, const PackReader& in) const = 0;    // false: does not fit, the value is half read
    virtual bool Parse(void* value, std::string_view text) const = 0;    // the same
    virtual void Format(const void* value, std::string& out) const = 0;  // appends
    virtual bool HasEntries() const { return false; }                    // its text has bars of its own

protected:
    constexpr ValueType() = default;
    ~ValueType() = default;
};

// Types without a description (references, events) have none.
template <class T>
struct ValueTypeFor {};
template <class T>
concept HasValueType = requires { ValueTypeFor<T>::type; };
template <HasValueType T>
const ValueType& TypeOf() {
    return ValueTypeFor<T>::type;
}

// ---- The kinds of types ----------------------------------------------------------------------------

class BoolType final : public ValueType {
public:
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;
};

// Integers of any width, and enums.
class IntegerType final : public ValueType {
public:
    constexpr IntegerType(size_t size, bool isSigned, const EnumInfo& (*names)() = nullptr)
        : m_Size(size), m_IsSigned(isSigned), m_Names(names) {}
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;

private:
    u64 Get(const void* value) const;  // negative ones as two's complement
    bool Set(void* value, u64 number, bool isNegative) const;
    size_t m_Size;
    bool m_IsSigned;
    const EnumInfo& (*m_Names)();
};

class RealType final : public ValueType {
public:
    constexpr explicit RealType(bool isDouble) : m_IsDouble(isDouble) {}
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;

private:
    bool m_IsDouble;
};

// std::string and Text.
class TextType final : public ValueType {
public:
    constexpr explicit TextType(bool canBeNone) : m_CanBeNone(canBeNone) {}
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;

private:
    void Set(void* value, std::string text) const;
    void SetNone(void* value) const;  // or empty
    bool m_CanBeNone;
};

// std::vector, List and std::array.
class ListType final : public ValueType {
public:
    struct Entries {
        const char* first;
        size_t count;
        bool isNone;
    };
    enum Kind { AlwaysThere, CanBeNone, FixedSize };
    using Read = Entries (*)(const void* list);
    using Make = void* (*)(void* list, size_t count, bool isNone);  // the first of that many new entries; an array keeps its own

    constexpr ListType(Kind kind, const ValueType& entry, size_t entrySize, Read read, Make make)
        : m_Kind(kind), m_Entry(entry), m_EntrySize(entrySize), m_Read(read), m_Make(make) {}
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;
    bool HasEntries() const override { return true; }

private:
    Kind m_Kind;
    const ValueType& m_Entry;
    size_t m_EntrySize;
    Read m_Read;
    Make m_Make;
};

// Shared records and std::optional: a value that may be none.
class OptionalType final : public ValueType {
public:
    using Read = const void* (*)(const void* optional);
    using Make = void* (*)(void* optional, bool isNone);

    constexpr OptionalType(const ValueType& inner, Read read, Make make) : m_Inner(inner), m_Read(read), m_Make(make) {}
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;
    bool HasEntries() const override { return m_Inner.HasEntries(); }

private:
    const ValueType& m_Inner;
    Read m_Read;
    Make m_Make;
};

// Maps from an integer or enum. As text: key|value|key|value.
class MapType final : public ValueType {
public:
    struct Entry {
        const void *key, *value;
    };
    using Count = size_t (*)(const void* map);
    using Read = Entry (*)(const void* map, size_t i);
    using Add = void* (*)(void* map, const void* key);  // where the key's value stands
    using Clear = void (*)(void* map);

    constexpr MapType(const ValueType& key, const ValueType& value, Count count, Read read, Add add, Clear clear)
        : m_Key(key), m_Value(value), m_Count(count), m_Read(read), m_Add(add), m_Clear(clear) {}
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;
    bool HasEntries() const override { return true; }

private:
    const ValueType &m_Key, &m_Value;
    Count m_Count;
    Read m_Read;
    Add m_Add;
    Clear m_Clear;
};

// ---- Which type is of which kind -----------------------------------------------------------------------

template <>
struct ValueTypeFor<bool> {
    static constexpr BoolType type{};
};
template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>)
struct ValueTypeFor<T> {
    static constexpr IntegerType Make() {
        if constexpr (NamedEnum<T>) return {sizeof(T), true, &InfoOf<T>};
        else if constexpr (std::is_enum_v<T>) return {sizeof(T), std::is_signed_v<std::underlying_type_t<T>>};
        else return {sizeof(T), std::is_signed_v<T>};
    }
    static constexpr IntegerType type = Make();
};
template <>
struct ValueTypeFor<float> {
    static constexpr RealType type{false};
};
template <>
struct ValueTypeFor<double> {
    static constexpr RealType type{true};
};
template <>
struct ValueTypeFor<std::string> {
    static constexpr TextType type{false};
};
template <>
struct ValueTypeFor<Text> {
    static constexpr TextType type{true};
};

template <HasValueType T>
    requires(!std::is_same_v<T, bool>)  // std::vector packs these into bits
struct ValueTypeFor<std::vector<T>> {
    static ListType::Entries Read(const void* list) {
        auto& l = *static_cast<const std::vector<T>*>(list);
        return {reinterpret_cast<const char*>(l.data()), l.size(), false};
    }
    static void* Make(void* list, size_t count, bool) {
        auto& l = *static_cast<std::vector<T>*>(list);
        l.clear();
        l.resize(count);
        return l.data();
    }
    static constexpr ListType type{ListType::AlwaysThere, ValueTypeFor<T>::type, sizeof(T), &Read, &Make};
};
template <HasValueType T>
    requires(!std::is_same_v<T, bool>)
struct ValueTypeFor<List<T>> {
    static ListType::Entries Read(const void* list) {
        auto& l = *static_cast<const List<T>*>(list);
        return {reinterpret_cast<const char*>(l.data()), l.size(), l.IsNone()};
    }
    static void* Make(void* list, size_t count, bool isNone) {
        auto& l = *static_cast<List<T>*>(list);
        l = isNone ? List<T>() : List<T>(count);
        return l.data();
    }
    static constexpr ListType type{ListType::CanBeNone, ValueTypeFor<T>::type, sizeof(T), &Read, &Make};
};
template <HasValueType T, size_t N>
struct ValueTypeFor<std::array<T, N>> {
    static ListType::Entries Read(const void* list) {
        return {reinterpret_cast<const char*>(static_cast<const std::array<T, N>*>(list)->data()), N, false};
    }
    static void* Make(void* list, size_t, bool) { return static_cast<std::array<T, N>*>(list)->data(); }
    static constexpr ListType type{ListType::FixedSize, ValueTypeFor<T>::type, sizeof(T), &Read, &Make};
};

template <HasValueType T>
struct ValueTypeFor<Shared<T>> {
    static const void* Read(const void* shared) { return static_cast<const Shared<T>*>(shared)->get(); }
    static void* Make(void* shared, bool isNone) {
        auto& s = *static_cast<Shared<T>*>(shared);
        s = isNone ? Shared<T>() : Shared<T>::Make();
        return s.get();
    }
    static constexpr OptionalType type{ValueTypeFor<T>::type, &Read, &Make};
};
template <HasValueType T>
struct ValueTypeFor<std::optional<T>> {
    static const void* Read(const void* optional) {
        auto& o = *static_cast<const std::optional<T>*>(optional);
        return o ? &*o : nullptr;
    }
    static void* Make(void* optional, bool isNone) {
        auto& o = *static_cast<std::optional<T>*>(optional);
        o.reset();
        return isNone ? nullptr : &o.emplace();
    }
    static constexpr OptionalType type{ValueTypeFor<T>::type, &Read, &Make};
};

template <class K, HasValueType V, class Hash>
    requires(std::is_integral_v<K> || std::is_enum_v<K>)
struct ValueTypeFor<OrderedMap<K, V, Hash>> {
    using Map = OrderedMap<K, V, Hash>;
    static size_t Count(const void* map) { return static_cast<const Map*>(map)->Count(); }
    static MapType::Entry Read(const void* map, size_t i) {
        auto& entry = static_cast<const Map*>(map)->EntryAt(i);
        return {&entry.first, &entry.second};
    }
    static void* Add(void* map, const void* key) {
        K k;
        std::memcpy(&k, key, sizeof k);
        return &(*static_cast<Map*>(map))[k];
    }
    static void Clear(void* map) { static_cast<Map*>(map)->Clear(); }
    static constexpr MapType type{ValueTypeFor<K>::type, ValueTypeFor<V>::type, &Count, &Read, &Add, &Clear};
};

}  // namespace engine
