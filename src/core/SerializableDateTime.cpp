#include "core/SerializableDateTime.h"

#include "engine/TextUtil.h"

namespace {

std::optional<DateTime> Parse(std::string_view text) {
    std::string date = engine::Trim(text);
    for (const char* form : {SerializableDateTime::s_Format, "yyyy/MM/dd HH:mm", "yyyy/MM/dd"})
        if (auto parsed = DateTime::Parse(date, form)) return parsed;
    return std::nullopt;
}

}  // namespace

::DateTime SerializableDateTime::DateTime() const { return Parse(m_DateTimeStr).value_or(::DateTime::MinValue()); }

bool SerializableDateTime::TryParse(std::string_view text, SerializableDateTime& result) {
    auto date = Parse(text);
    result.DateTime(date.value_or(::DateTime::MinValue()));
    return date.has_value();
}
