#include "engine/ShiftJis.h"

#include <iconv.h>

#include <stdexcept>

#include "engine/TextUtil.h"

namespace engine {
namespace {

class Converter {
public:
    Converter(const char* to, const char* from) : m_Handle(iconv_open(to, from)) {
        if (m_Handle == iconv_t(-1)) throw std::runtime_error("the system lacks the Shift_JIS text encoding");
    }
    ~Converter() { iconv_close(m_Handle); }
    Converter(const Converter&) = delete;

    // No character grows by more than `growth`. What cannot be converted becomes `replacement`; `skip` moves behind it.
    template <class Skip>
    std::string Convert(std::string_view text, size_t growth, std::string_view replacement, const Skip& skip) {
        std::string converted(text.size() * growth, '\0');
        char* out = converted.data();
        size_t room = converted.size();
        iconv(m_Handle, nullptr, nullptr, nullptr, nullptr);
        while (!text.empty()) {
            char* in = const_cast<char*>(text.data());  // the interface is older than const
            size_t left = text.size();
            bool failed = iconv(m_Handle, &in, &left, &out, &room) == size_t(-1);
            text.remove_prefix(text.size() - left);
            if (!failed) break;
            skip(text);
            out += replacement.copy(out, replacement.size());
            room -= replacement.size();
        }
        converted.resize(converted.size() - room);
        return converted;
    }

private:
    iconv_t m_Handle;
};

}  // namespace

std::string FromShiftJis(std::string_view bytes) {
    static thread_local Converter s_Converter("UTF-8", "CP932");
    return s_Converter.Convert(bytes, 3, "\uFFFD", [](std::string_view& rest) { rest.remove_prefix(1); });
}

std::string ToShiftJis(std::string_view text) {
    static thread_local Converter s_Converter("CP932", "UTF-8");
    return s_Converter.Convert(text, 1, "?", [](std::string_view& rest) {
        size_t next = 0;
        NextCodePoint(rest, next);
        rest.remove_prefix(next);
    });
}

}  // namespace engine
