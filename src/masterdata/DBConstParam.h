// A tunable number under its key, a ConstCategory.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace DB {

struct DBConstParam {
    u64 m_Category = 0;
    u64 m_Value = 0;
    FIELDS(m_Category, m_Value)
};

}  // namespace DB
