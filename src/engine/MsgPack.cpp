// Every value's packed form. The bytes are msgpack-cxx's work.
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <memory>
#include <msgpack.hpp>
#include <stdexcept>

#include "engine/Record.h"

namespace engine {

// ---- Integers of any width: here, where most of them pass ----------------------------------------

namespace {

template <class T>
bool SetInteger(void* value, u64 number, bool isNegative) {
    if (isNegative ? std::is_unsigned_v<T> || static_cast<s64>(number) < static_cast<s64>(std::numeric_limits<T>::min())
                   : number > static_cast<u64>(std::numeric_limits<T>::max()))
        return false;
    T fitting = static_cast<T>(number);
    std::memcpy(value, &fitting, sizeof fitting);
    return true;
}
template <class T>
u64 GetInteger(const void* value) {
    T number;
    std::memcpy(&number, value, sizeof number);
    return static_cast<u64>(number);
}

}  // namespace

u64 IntegerType::Get(const void* value) const {
    switch (m_Size) {
        case 1: return m_IsSigned ? GetInteger<std::int8_t>(value) : GetInteger<u8>(value);
        case 2: return m_IsSigned ? GetInteger<s16>(value) : GetInteger<u16>(value);
        case 4: return m_IsSigned ? GetInteger<s32>(value) : GetInteger<u32>(value);
        default: return GetInteger<u64>(value);
    }
}
bool IntegerType::Set(void* value, u64 number, bool isNegative) const {
    switch (m_Size) {
        case 1: return m_IsSigned ? SetInteger<std::int8_t>(value, number, isNegative) : SetInteger<u8>(value, number, isNegative);
        case 2: return m_IsSigned ? SetInteger<s16>(value, number, isNegative) : SetInteger<u16>(value, number, isNegative);
        case 4: return m_IsSigned ? SetInteger<s32>(value, number, isNegative) : SetInteger<u32>(value, number, isNegative);
        default: return m_IsSigned ? SetInteger<s64>(value, number, isNegative) : SetInteger<u64>(value, number, isNegative);
    }
}

// ---- Writing -------------------------------------------------------------------------------------

// Where values are packed. Field names are most of a record, and a copy of a fixed length is the quickest.
class PackBuffer {
public:
    PackBuffer() { Grow(1000); }
    void write(const char* data, size_t size) {
        if (m_Room - m_Used < size) Grow(size);
        std::memcpy(m_Bytes.get() + m_Used, data, size);
        m_Used += size;
    }
    void WriteName(const RecordField& f) {
        if (f.packedNameSize > s_NameRoom || m_Room - m_Used < s_NameRoom) return write(f.packedName.data(), f.packedNameSize);
        std::memcpy(m_Bytes.get() + m_Used, f.packedName.data(), s_NameRoom);
        m_Used += f.packedNameSize;
    }
    std::string Text() const { return {m_Bytes.get(), m_Used}; }

private:
    static constexpr size_t s_NameRoom = RecordField::s_PackedNameRoom;
    struct Free {
        void operator()(char* bytes) const { std::free(bytes); }
    };
    void Grow(size_t size) {
        size_t room = std::max(m_Room * 2, m_Used + size);
        char* bytes = static_cast<char*>(std::realloc(m_Bytes.get(), room));
        if (!bytes) throw std::bad_alloc();
        (void)m_Bytes.release();
        m_Bytes.reset(bytes);
        m_Room = room;
    }
    size_t m_Used = 0, m_Room = 0;
    std::unique_ptr<char, Free> m_Bytes;
};

class PackWriter {
public:
    explicit PackWriter(PackForm form) : form(form) {}
    void Text(std::string_view text) {
        auto size = Size(text.size());
        pack.pack_str(size).pack_str_body(text.data(), size);
    }
    static u32 Size(size_t n) {
        if (n > std::numeric_limits<u32>::max()) throw std::length_error("too long to be packed");
        return static_cast<u32>(n);
    }

    const PackForm form;
    PackBuffer bytes;
    msgpack::packer<PackBuffer> pack{bytes};
};

std::string PackValue(const void* value, const ValueType& type, PackForm form) {
    PackWriter out(form);
    type.Pack(value, out);
    return out.bytes.Text();
}

void BoolType::Pack(const void* value, PackWriter& out) const {
    if (*static_cast<const bool*>(value)) out.pack.pack_true();
    else out.pack.pack_false();
}
void IntegerType::Pack(const void* value, PackWriter& out) const {
    if (m_IsSigned) out.pack.pack_int64(static_cast<s64>(Get(value)));
    else out.pack.pack_uint64(Get(value));
}
void RealType::Pack(const void* value, PackWriter& out) const {
    if (m_IsDouble) out.pack.pack_double(*static_cast<const double*>(value));
    else out.pack.pack_float(*static_cast<const float*>(value));
}
void TextType::Pack(const void* value, PackWriter& out) const {
    if (m_CanBeNone && static_cast<const Text*>(value)->IsNone()) out.pack.pack_nil();
    else out.Text(*static_cast<const std::string*>(value));
}
void ListType::Pack(const void* value, PackWriter& out) const {
    auto entries = m_Read(value);
    if (entries.isNone) {
        out.pack.pack_nil();
        return;
    }
    out.pack.pack_array(out.Size(entries.count));
    for (size_t i = 0; i < entries.count; ++i) m_Entry.Pack(entries.first + i * m_EntrySize, out);
}
void OptionalType::Pack(const void* value, PackWriter& out) const {
    if (const void* inner = m_Read(value)) m_Inner.Pack(inner, out);
    else out.pack.pack_nil();
}
void MapType::Pack(const void* value, PackWriter& out) const {
    size_t count = m_Count(value);
    out.pack.pack_map(out.Size(count));
    for (size_t i = 0; i < count; ++i) {
        auto entry = m_Read(value, i);
        m_Key.Pack(entry.key, out);
        m_Value.Pack(entry.value, out);
    }
}
void RecordType::Pack(const void* value, PackWriter& out) const {
    auto& fields = m_Info().fields;
    bool isMap = out.form == PackForm::Map;
    if (isMap) out.pack.pack_map(out.Size(fields.size()));
    else out.pack.pack_array(out.Size(fields.size()));
    for (auto& f : fields) {
        if (isMap) out.bytes.WriteName(f);
        f.type->Pack(f.In(value), out);
    }
}

// ---- Reading -------------------------------------------------------------------------------------

namespace {

// A body is first read into a flat row of tokens. So it is known to be whole, and how long each list
// really is, before anything is made from it; a length that the body only claims costs nothing.
struct Token {
    enum Kind : u8 { None, Bool, Positive, Negative, Real, Text, Array, Map, Unknown } kind;
    u32 size = 0;  // of a text in bytes, of an array or map in entries
    union {
        u64 number;
        double real;
        const char* text;
        size_t tokens;  // of an array or map, with all that is in it
    };
    const Token* Next() const { return this + (kind == Array || kind == Map ? tokens : 1); }
};

// A byte of a body may stand for a record of some hundred. So both what is read and what is made from it have a
// limit, far above any real answer: together with the body no more than 256 MB.
constexpr size_t MostTokens = size_t(4) << 20, MostMade = size_t(128) << 20;
constexpr size_t Overhead = 32;  // of each piece of memory

class TokenReader : public msgpack::null_visitor {
public:
    std::vector<Token> tokens;

    bool visit_nil() { return Add(Token::None, 0); }
    bool visit_boolean(bool v) { return Add(Token::Bool, v); }
    bool visit_positive_integer(u64 v) { return Add(Token::Positive, v); }
    bool visit_negative_integer(s64 v) { return Add(v < 0 ? Token::Negative : Token::Positive, static_cast<u64>(v)); }
    bool visit_float32(float v) { return visit_float64(v); }
    bool visit_float64(double v) {
        if (!Add(Token::Real, 0)) return false;
        tokens.back().real = v;
        return true;
    }
    bool visit_str(const char* v, u32 size) {
        if (!Add(Token::Text, 0, size)) return false;
        tokens.back().text = v;
        return true;
    }
    bool visit_bin(const char* v, u32 size) { return visit_str(v, size); }
    bool visit_ext(const char*, u32) { return Add(Token::Unknown, 0); }
    bool start_array(u32 count) { return Open(Token::Array, count); }
    bool start_map(u32 count) { return Open(Token::Map, count); }
    bool end_array() { return Close(); }
    bool end_map() { return Close(); }

private:
    bool Add(Token::Kind kind, u64 number, u32 size = 0) {
        if (tokens.size() == MostTokens) return false;
        Token t{kind, size, {number}};
        tokens.push_back(t);
        return true;
    }
    bool Open(Token::Kind kind, u32 count) {
        if (m_Depth == std::size(m_Open)) return false;
        m_Open[m_Depth++] = tokens.size();
        return Add(kind, 0, count);
    }
    bool Close() {
        Token& t = tokens[m_Open[--m_Depth]];
        t.tokens = tokens.size() - m_Open[m_Depth];
        return true;
    }
    size_t m_Open[64], m_Depth = 0;
};

}  // namespace

class PackReader {
public:
    const Token* token;
    PackForm form;
    std::string* failed;  // the field that does not fit, from the inside out
    size_t* made;         // bytes of memory so far

    bool Is(Token::Kind kind) const { return token->kind == kind; }
    // How some servers write a map without entries.
    bool IsEmptyArray() const { return Is(Token::Array) && token->size == 0; }
    PackReader At(const Token* t) const { return {t, form, failed, made}; }
    bool Make(size_t bytes) const { return (*made += bytes + Overhead) <= MostMade; }
};

bool UnpackValue(ByteView body, void* value, const ValueType& type, PackForm form, std::string* error) {
    TokenReader reader;
    std::string failed;
    size_t made = 0;
    if (!msgpack::parse(body.Chars().data(), body.size(), reader))
        failed = reader.tokens.size() == MostTokens ? "the body holds too much" : "the body is damaged or cut short";
    else if (reader.tokens[0].kind != Token::None && type.Unpack(value, {reader.tokens.data(), form, &failed, &made})) return true;
    else if (made > MostMade) failed = "becomes too large: " + failed;
    else failed = "does not fit: " + failed;
    if (error) *error = failed;
    return false;
}

size_t PackedSize(ByteView bytes) {
    msgpack::null_visitor ignored;
    size_t end = 0;
    return msgpack::parse(bytes.Chars().data(), bytes.size(), end, ignored) ? end : 0;
}

// None leaves what cannot be none at its default. Only a record or a list that stands in a list must be there: whoever
// walks it counts on that.

bool BoolType::Unpack(void* value, const PackReader& in) const {
    if (in.Is(Token::Bool)) *static_cast<bool*>(value) = in.token->number;
    return in.Is(Token::Bool) || in.Is(Token::None);
}
bool IntegerType::Unpack(void* value, const PackReader& in) const {
    if (in.Is(Token::Positive) || in.Is(Token::Negative)) return Set(value, in.token->number, in.Is(Token::Negative));
    return in.Is(Token::None);
}
bool RealType::Unpack(void* value, const PackReader& in) const {
    double number = in.token->real;
    if (in.Is(Token::Positive)) number = static_cast<double>(in.token->number);
    else if (in.Is(Token::Negative)) number = static_cast<double>(static_cast<s64>(in.token->number));
    else if (!in.Is(Token::Real)) return in.Is(Token::None);
    if (m_IsDouble) *static_cast<double*>(value) = number;
    else if (std::isfinite(number) && std::abs(number) > std::numeric_limits<float>::max()) return false;
    else *static_cast<float*>(value) = static_cast<float>(number);
    return true;
}
bool TextType::Unpack(void* value, const PackReader& in) const {
    if (in.Is(Token::None)) SetNone(value);
    else if (!in.Is(Token::Text) || !in.Make(in.token->size)) return false;
    else Set(value, std::string(in.token->text, in.token->size));
    return true;
}
bool ListType::Unpack(void* value, const PackReader& in) const {
    if (in.Is(Token::None)) {
        m_Make(value, 0, true);
        return true;
    }
    size_t count = in.token->size;
    if (!in.Is(Token::Array) || (m_Kind == FixedSize && count > m_Read(value).count) || !in.Make(count * m_EntrySize)) return false;
    auto* at = static_cast<char*>(m_Make(value, count, false));
    const Token* t = in.token + 1;
    for (size_t i = 0; i < count; ++i, t = t->Next())
        if ((t->kind == Token::None && m_Entry.HasEntries()) || !m_Entry.Unpack(at + i * m_EntrySize, in.At(t))) return false;
    return true;
}
bool OptionalType::Unpack(void* value, const PackReader& in) const {
    void* inner = m_Make(value, in.Is(Token::None));
    return !inner || m_Inner.Unpack(inner, in);
}
bool MapType::Unpack(void* value, const PackReader& in) const {
    m_Clear(value);
    if (!in.Is(Token::Map)) return in.Is(Token::None) || in.IsEmptyArray();
    if (!in.Make(in.token->size * size_t(256))) return false;
    const Token* t = in.token + 1;
    for (size_t i = 0; i < in.token->size; ++i) {
        u64 key = 0;
        if (t->kind == Token::None || !m_Key.Unpack(&key, in.At(t))) return false;
        t = t->Next();
        if (!m_Value.Unpack(m_Add(value, &key), in.At(t))) return false;
        t = t->Next();
    }
    return true;
}

namespace {

// The field that a key names, looked for from where it is expected.
const RecordField* FindField(const std::vector<RecordField>& fields, size_t expected, const Token& key) {
    if (key.kind != Token::Text) return nullptr;
    for (size_t i = 0; i < fields.size(); ++i, ++expected) {
        if (expected == fields.size()) expected = 0;
        if (fields[expected].name == std::string_view(key.text, key.size)) return &fields[expected];
    }
    return nullptr;
}

}  // namespace

bool RecordType::Unpack(void* value, const PackReader& in) const {
    if (!in.Make(m_Info().size)) return false;
    if (in.Is(Token::None) || in.IsEmptyArray()) return true;
    bool isMap = in.form == PackForm::Map;
    if (!in.Is(isMap ? Token::Map : Token::Array)) return false;
    auto& fields = m_Info().fields;
    const Token* t = in.token + 1;
    size_t expected = 0;
    for (size_t i = 0; i < in.token->size; ++i, t = t->Next()) {
        const RecordField* field = isMap ? FindField(fields, expected, *t) : i < fields.size() ? &fields[i] : nullptr;
        if (isMap) t = t->Next();
        if (!field) continue;
        expected = static_cast<size_t>(field - fields.data()) + 1;
        if (field->type->Unpack(field->In(value), in.At(t))) continue;
        *in.failed = field->name + (in.failed->empty() ? "" : ".") + *in.failed;
        return false;
    }
    return true;
}

}  // namespace engine
