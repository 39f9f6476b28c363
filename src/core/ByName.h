// A table with one value for each name of an enumeration. It doesn't compile while a name lacks its line, or has two.
//
//     constexpr ByName<Window, const char*> s_Paths = {{Window::Shop, "UI/Shop"}, {Window::Help, "UI/Help"}};
//     s_Paths[window]          // throws for a number without a name
//     s_Paths.Get(window, "")  // "" for such a number
#pragma once
#include <array>
#include <initializer_list>
#include <stdexcept>
#include <string_view>

#include "engine/Enum.h"

// Which numbers from 0 on have a name. One that closes the enumeration (NUM) doesn't count.
struct EnumNames {
    using Flags = std::array<bool, 256>;
    Flags m_IsNamed{};
    size_t m_Size = 0;  // the last name's number and one

    constexpr explicit EnumNames(std::string_view declaration) {
        for (int next = 0; !declaration.empty(); ++next) {
            auto member = declaration.substr(0, declaration.find(','));
            declaration.remove_prefix(std::min(declaration.size(), member.size() + 1));
            if (auto equals = member.find('='); equals != member.npos) next = Number(member.substr(equals + 1));
            auto name = member.substr(member.find_first_not_of(' '));
            name = name.substr(0, name.find_first_of(" ="));
            if (name == "NUM" || name == "Num") return;
            if (next < 0) continue;
            m_Size = static_cast<size_t>(next) + 1;
            m_IsNamed.at(m_Size - 1) = true;
        }
    }

private:
    static constexpr int Number(std::string_view text) {
        int number = 0, sign = 1;
        for (char c : text) {
            if (c == '-') sign = -1;
            else if (c >= '0' && c <= '9') number = number * 10 + (c - '0');
            else if (c != ' ') throw std::logic_error("only plain numbers can be places in a table");
        }
        return sign * number;
    }
};

template <engine::NamedEnum E, class V>
class ByName {
public:
    struct Line {
        E name;
        V value;
    };
    consteval ByName(std::initializer_list<Line> lines) {
        EnumNames::Flags isGiven{};
        for (auto& [name, value] : lines) {
            if (isGiven.at(Place(name))) throw std::logic_error("two lines for one name");
            isGiven[Place(name)] = true;
            m_Values.at(Place(name)) = value;
        }
        if (isGiven != Names.m_IsNamed) throw std::logic_error("a name without its line");
    }
    constexpr const V& operator[](E name) const { return m_Values.at(Place(name)); }
    constexpr V Get(E name, V otherwise) const { return Place(name) < m_Values.size() ? (*this)[name] : otherwise; }

    constexpr auto begin() const { return m_Values.begin(); }
    constexpr auto end() const { return m_Values.end(); }

private:
    static constexpr EnumNames Names{EnumText(E{})};
    static constexpr size_t Place(E name) { return static_cast<size_t>(Idx(name)); }
    std::array<V, Names.m_Size> m_Values{};
};
