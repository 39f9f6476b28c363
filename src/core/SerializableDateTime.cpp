#include "core/SerializableDateTime.h"

#include "engine/Log.h"
#include "engine/TextUtil.h"

namespace {

// Spreadsheets like to leave out zeros, as in "2019/4/1 9:00".
std::string FillZeros(std::string_view text) {
    auto isDigit = [&](size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
    std::string filled;
    for (size_t i = 0; i < text.size(); ++i) {
        if (isDigit(i) && !isDigit(i - 1) && !isDigit(i + 1)) filled += '0';
        filled += text[i];
    }
    return filled;
}

std::optional<DateTime> Parse(std::string_view text) {
    std::string date = FillZeros(engine::Trim(text));
    for (const char* form : {SerializableDateTime::s_Format, "yyyy/MM/dd HH:mm", "yyyy/MM/dd"})
        if (auto parsed = DateTime::Parse(date, form)) return parsed;
    return std::nullopt;
}

const engine::ValueType& Plain() { return engine::TypeOf<std::string>(); }
std::string* TextOf(void* value) { return &static_cast<SerializableDateTime*>(value)->m_DateTimeStr; }
const std::string* TextOf(const void* value) { return &static_cast<const SerializableDateTime*>(value)->m_DateTimeStr; }

}  // namespace

::DateTime SerializableDateTime::DateTime() const { return Parse(m_DateTimeStr).value_or(::DateTime::MinValue()); }

bool SerializableDateTime::TryParse(std::string_view text, SerializableDateTime& result) {
    auto date = Parse(text);
    result.DateTime(date.value_or(::DateTime::MinValue()));
    return date.has_value();
}

// ---- As a cell of a table

void SerializableDateTimeType::Pack(const void* value, engine::PackWriter& out) const { Plain().Pack(TextOf(value), out); }
bool SerializableDateTimeType::Unpack(void* value, const engine::PackReader& in) const { return Plain().Unpack(TextOf(value), in); }
void SerializableDateTimeType::Format(const void* value, std::string& out) const { Plain().Format(TextOf(value), out); }
bool SerializableDateTimeType::Parse(void* value, std::string_view text) const {
    auto& date = *TextOf(value);
    if (!Plain().Parse(&date, text)) return false;
    if (!engine::IsBlank(date) && date != "0" && !::Parse(date)) Log::Warning("no date: ", date);
    return true;
}
