// The arena: what earns points, which kaiju earn more of them, and where its battles take place.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Arena.h"

template <class T>
class Table;

namespace DB {

struct DBArenaPointPattern {
    u64 m_Id = 0;
    std::string m_Name;  // a line of the arena result
    u64 m_ArenaId = 0;
    ArenaPointType m_PointType = ArenaPointType::None;
    u64 m_ReferenceValue = 0;  // of Win: the place of the beaten opponent in the matching list, from 1
    u64 m_Point = 0;
    FIELDS(m_Id, m_Name, m_ArenaId, m_PointType, m_ReferenceValue, m_Point)
};

struct DBArenaSpChara {
    u64 m_Id = 0;
    std::string m_Name;
    u64 m_ArenaId = 0;
    ArenaEffectType m_EffectType = ArenaEffectType::None;  // not read
    u64 m_ReferenceValue = 0;                              // the kaiju
    u64 m_EffectRate = 0;                                  // percent on top
    FIELDS(m_Id, m_Name, m_ArenaId, m_EffectType, m_ReferenceValue, m_EffectRate)
};

struct DBArenaStage {
    u64 m_ID = 0;
    std::string m_ParamFilePath;  // template of the stage's parameters
    std::string m_BGMName;        // empty or "0": the default battle music
    FIELDS(m_ID, m_ParamFilePath, m_BGMName)
};

struct DBArenaStagePack {
    static Row<DBArenaStage> GetParam(const Table<DBArenaStage>& stages, u64 id);
};

}  // namespace DB
