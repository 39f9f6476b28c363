// A date and time that the master data holds as text. A text that is no date reads as the minimum date, and each field
// says what that means: an item without an end, say. In a table it is reported, unless it is empty or "0".
#pragma once
#include <string>

#include "engine/DateTime.h"
#include "engine/ValueType.h"

struct SerializableDateTime {
    static constexpr const char* s_Format = "yyyy/MM/dd HH:mm:ss";

    std::string m_DateTimeStr;

    ::DateTime DateTime() const;
    void DateTime(const ::DateTime& date) { m_DateTimeStr = date.Format(s_Format); }

    // The result holds the date in the stored form: the minimum date when `text` is none.
    static bool TryParse(std::string_view text, SerializableDateTime& result);
};

class SerializableDateTimeType final : public engine::ValueType {
public:
    void Pack(const void* value, engine::PackWriter& out) const override;
    bool Unpack(void* value, const engine::PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;
};
template <>
struct engine::ValueTypeFor<SerializableDateTime> {
    static constexpr SerializableDateTimeType type{};
};
