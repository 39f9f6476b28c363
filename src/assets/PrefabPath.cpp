#include "assets/PrefabPath.h"
#include <algorithm>
#include <iterator>

namespace PrefabPath {
namespace {

constexpr std::string_view PATH[] = {
#define ROW(name, path) path,
#include "assets/PrefabPath.inc"
#undef ROW
};

char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

}  // namespace

std::string GetPath(Index index) {
    auto i = static_cast<unsigned>(index);
    return i < std::size(PATH) ? std::string(PATH[i]) : std::string();
}

Index GetIndex(std::string_view path) {
    auto same = [&](std::string_view row) { return std::ranges::equal(row, path, {}, Lower, Lower); };
    return static_cast<Index>(std::ranges::find_if(PATH, same) - std::begin(PATH));
}

}  // namespace PrefabPath
