// The diorama: the parts that a player can own and place, and the products that the parts shop sells.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Diorama.h"
#include "masterdata/enums/Item.h"
#include "masterdata/enums/WorkKind.h"

namespace DB {

struct DBDioramaItem {
    u64 m_Id = 0;
    std::string m_Name;     // "[LF]" breaks the line
    std::string m_Reading;  // the name in kana, where it has other characters
    std::string m_ShortName;
    DioramaItemType m_Type = DioramaItemType::None;
    u64 m_LimitNum = 0;                // not read: the const table limits what is placed
    u64 m_ConditionDioramaItemId = 0;  // must be owned before this can be bought; of a pose: its figure
    u64 m_SellPrice = 0;               // not read
    WorkKind m_AppearedWorkKind = WorkKind::None;
    List<DioramaCategory> m_DioramaCategory;
    s32 m_VariableSortValue = 0;  // orders the parts of one work
    std::string m_ImagePath_1;    // thumbnail
    std::string m_ImagePath_2;    // shown large where there is no 3D preview
    std::string m_PrefabPath;
    std::string m_VariableValue;  // of a pose: its motion; of a screen effect: its kind, a number
    FIELDS(m_Id, m_Name, m_Reading, m_ShortName, m_Type, m_LimitNum, m_ConditionDioramaItemId, m_SellPrice, m_AppearedWorkKind,
           m_DioramaCategory, m_VariableSortValue, m_ImagePath_1, m_ImagePath_2, m_PrefabPath, m_VariableValue)

    std::string Name() const;  // in one line
    const std::string& SortName() const { return m_Reading.empty() ? m_Name : m_Reading; }
    bool IsDioramaCategory(DioramaCategory category) const;
    bool IsDioramaCategoryList(const List<DioramaCategory>& categoryList) const;  // any of them
    bool IsDioramaCategoryOther() const;                                          // of no category
};

struct DBDioramaProduct {
    u64 m_Id = 0;
    std::string m_Name;     // "[LF]" breaks the line
    std::string m_Reading;  // the name in kana, where it has other characters
    // What is paid is always the paid currency; type, kind and id are stored, but not read.
    u32 m_ProductType = 0;
    CostKind m_CostKind{};
    u64 m_CostId = 0, m_CostValue = 0;
    u16 m_DisplayOrder = 0;
    std::string m_ImagePath;
    FIELDS(m_Id, m_Name, m_Reading, m_ProductType, m_CostKind, m_CostId, m_CostValue, m_DisplayOrder, m_ImagePath)

    std::string Name() const;  // in one line
    const std::string& SortName() const { return m_Reading.empty() ? m_Name : m_Reading; }
};

// One part that a product gives.
struct DBDioramaProductDetail {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_DioramaProductId = 0, m_DioramaItemId = 0;
    u64 m_ItemNum = 0;
    bool m_IsPurchaseUnlimited = false;  // else the product closes for who owns as many as can be placed
    FIELDS(m_Id, m_Name, m_DioramaProductId, m_DioramaItemId, m_ItemNum, m_IsPurchaseUnlimited)
};

}  // namespace DB
