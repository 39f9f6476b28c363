// A page of the help menus.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/HelpBigCategory.h"

struct HelpData {
    HelpBigCategory m_BigCategory = HelpBigCategory::None;
    std::string m_MiddleCategory;
    std::string m_SmallCategory;  // the title of the page
    std::string m_MainText;
    std::string m_Key;  // for pages that a screen opens directly
    FIELDS(m_BigCategory, m_MiddleCategory, m_SmallCategory, m_MainText, m_Key)
};
