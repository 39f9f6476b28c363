// Gives a loaded table the numbers that a test asks for: whoever balances the game breaks no test.
//
//     ChangeTable<DB::DBProduct>([](auto& product) { product.m_CostValue = 2000; });
#pragma once
#include <vector>

#include "masterdata/DBConstParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"

template <class T>
void ChangeTable(auto change) {
    std::vector<T> rows;
    for (auto row : GameDataMgr::I()->GetTable<T>()) change(rows.emplace_back(*row));
    GameDataMgr::I()->SetTable<T>(rows);
}
inline void ChangeConstant(ConstCategory which, u64 value) {
    ChangeTable<DB::DBConstParam>([=](auto& row) {
        if (row.m_Category == static_cast<u64>(which)) row.m_Value = value;
    });
}
