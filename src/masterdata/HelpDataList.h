// The help menus as a tree: tab, then category by name, then pages.
#pragma once
#include <string>

#include "engine/OrderedMap.h"
#include "engine/Values.h"

enum class HelpBigCategory : int;
struct HelpData;
template <class T>
class Table;

struct SmallCategroryHelpData {
    std::string m_Title, m_MainText;
};
struct MiddleCategoryHelpData {
    std::vector<SmallCategroryHelpData> m_SmallCategoryList;
};
struct BigCategoryHelpData {
    OrderedMap<std::string, MiddleCategoryHelpData> m_MiddleCategoryList;
};

struct HelpDataList {
    // Everything in the order in which the rows name it first.
    static OrderedMap<HelpBigCategory, BigCategoryHelpData> CreateHelpDataList(const Table<HelpData>& list);
};
