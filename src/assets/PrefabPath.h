// Names fixed resources by a value instead of by their path. The table stands in PrefabPath.inc.
#pragma once
#include <string>
#include <string_view>

namespace PrefabPath {

enum class Index : int {
#define ROW(name, path) name,
#include "assets/PrefabPath.inc"
#undef ROW
    Num
};

std::string GetPath(Index index);       // empty when there is no such row
Index GetIndex(std::string_view path);  // in any letter case; Num when no row has it

}  // namespace PrefabPath
