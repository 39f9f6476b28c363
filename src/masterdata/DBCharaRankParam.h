// The stat factors of a character rank, in percent; units also keep nine stats in one. Rows stand in the order of the ranks.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Chara.h"

namespace DB {

struct DBCharaParam;

struct DBCharaRankParam {
    DBCharaRankParam() = default;
    explicit DBCharaRankParam(const DBCharaParam& chara);  // its base stats

    CharacterRank m_CharacterRank = CharacterRank::None;
    s32 m_Vitality = 0;
    s32 m_ShortRangeAtk = 0, m_LongRangeAtk = 0, m_ShortRangeDef = 0, m_LongRangeDef = 0;
    s32 m_Speed = 0, m_Technique = 0, m_Grace = 0;
    s32 m_Sp = 0;
    FIELDS(m_CharacterRank, m_Vitality, m_ShortRangeAtk, m_LongRangeAtk, m_ShortRangeDef, m_LongRangeDef, m_Speed, m_Technique, m_Grace,
           m_Sp)
};

}  // namespace DB
