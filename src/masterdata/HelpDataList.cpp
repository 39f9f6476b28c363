#include "masterdata/HelpDataList.h"

#include "masterdata/HelpData.h"
#include "masterdata/Table.h"

OrderedMap<HelpBigCategory, BigCategoryHelpData> HelpDataList::CreateHelpDataList(const Table<HelpData>& list) {
    OrderedMap<HelpBigCategory, BigCategoryHelpData> tree;
    for (Row<HelpData> row : list)
        tree[row->m_BigCategory].m_MiddleCategoryList[row->m_MiddleCategory].m_SmallCategoryList.push_back(
            {row->m_SmallCategory, row->m_MainText});
    return tree;
}
