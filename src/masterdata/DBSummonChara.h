// The units that a summoning skill can call into battle, in groups.
#pragma once
#include <array>
#include <set>

#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/Table.h"
#include "masterdata/enums/PlayerSide.h"
#include "masterdata/enums/Rarity.h"

namespace DB {

struct DBSummonChara {
    s32 m_GroupID = 0;
    s32 m_Weight = 0;  // its chance within the group; for SelectMorvDummy the highest title kind that it serves, times 100
    PlayerSide m_PlayerSide = PlayerSide::None;  // Player: the summoner's side; Enemy: the other one
    std::string m_CharaCode, m_NickName;
    Rarity m_Rarity = Rarity::None;
    s32 m_Level = 0, m_SpAttackLevel = 0, m_UniqueSkillLevel = 0;
    std::array<s32, 6> m_CommonSkillLevels{};
    u64 m_PopID = 0;
    FIELDS(m_GroupID, m_Weight, m_PlayerSide, m_CharaCode, m_NickName, m_Rarity, m_Level, m_SpAttackLevel, m_UniqueSkillLevel,
           m_CommonSkillLevels, m_PopID)
};

// Picks from the table for one battle: each has a pack of its own, since it remembers who has come.
class DBSummonCharaPack {
public:
    explicit DBSummonCharaPack(Table<DBSummonChara> rows) : m_Rows(std::move(rows)) {}

    // One of the group, by weight; none when it has no row.
    Row<DBSummonChara> Select(int groupID) const;
    // The first of the group that serves the title kind, else any. One with a pop id comes only once.
    Row<DBSummonChara> SelectMorvDummy(int groupID, int targetTitleKind);
    bool IsUsed(Row<DBSummonChara> row) const { return m_Used.contains(row.Get()); }

private:
    Table<DBSummonChara> m_Rows;
    std::set<const DBSummonChara*> m_Used;
};

}  // namespace DB
