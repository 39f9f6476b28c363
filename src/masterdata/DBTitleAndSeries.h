// The work that a kaiju comes from. A title kind is the position of its row, whatever m_TitleId says.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace DB {

struct DBTitleAndSeries {
    s32 m_TitleId = 0;
    s32 m_SeriesId = 0;      // SeriesKind
    s32 m_GenerationId = 0;  // GenerationKind
    FIELDS(m_TitleId, m_SeriesId, m_GenerationId)
};

}  // namespace DB
