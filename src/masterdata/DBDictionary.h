// An entry of the picture book. Look-ups return entries that are not released yet; screens leave them out.
#pragma once
#include "core/SerializableDateTime.h"
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/WorkKind.h"

namespace DB {

struct DBDictionary {
    u64 m_Id = 0, m_CharaParamId = 0;
    std::string m_Name, m_AnotherName;
    WorkKind m_AppearedWorkKind = WorkKind::None;
    std::string m_Birthplace, m_Height, m_Weight, m_FirstAppearance;
    std::string m_FlavorText;  // "[LF]" breaks the line
    SerializableDateTime m_ReleaseDate;
    FIELDS(m_Id, m_CharaParamId, m_Name, m_AnotherName, m_AppearedWorkKind, m_Birthplace, m_Height, m_Weight, m_FirstAppearance,
           m_FlavorText, m_ReleaseDate)
};

}  // namespace DB
