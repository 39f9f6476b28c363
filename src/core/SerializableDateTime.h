// A date and time that the master data holds as text. A text that is no date reads as the minimum date.
#pragma once
#include <string>

#include "engine/DateTime.h"
#include "engine/Fields.h"

struct SerializableDateTime {
    static constexpr const char* s_Format = "yyyy/MM/dd HH:mm:ss";

    std::string m_DateTimeStr;
    FIELDS(m_DateTimeStr)

    ::DateTime DateTime() const;
    void DateTime(const ::DateTime& date) { m_DateTimeStr = date.Format(s_Format); }

    // The result holds the date in the stored form: the minimum date when `text` is none.
    static bool TryParse(std::string_view text, SerializableDateTime& result);
};
