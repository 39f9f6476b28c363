// What the status pages of a kaiju tell: its values, its level, the chart's corners and the texts about its skills.
#pragma once
#include <array>

#include "collection/detail/DetailStatusData.h"
#include "engine/Enum.h"
#include "units/CharaData.h"

enum class AttackType : int;

namespace UIDetail {

// A value that a page shows, and that a parameter board can raise.
ENUM(BoardAnimKind, TotalPower = 0, Movability, HP, MaxHP, Attack, AttackSp, DefenseShort, DefenseLong, Luck, HitRate, AvoidRate, Num)

DetailSpecData SpecOf(const CharaData& kaiju, bool withBoard);
int ValueOf(const DetailSpecData& spec, BoardAnimKind kind, AttackType attackType);
std::vector<BoardAnimKind> RaisedByBoard(const CharaData& kaiju);

struct LevelData {
    int Lv = 0, MaxLv = 0;
    u64 Exp = 0, NextExp = 0;  // toward the next level; both 0 at the highest
};
LevelData LevelOf(const CharaData& kaiju);  // of a hero's special attack its own

// The kaiju with all stars, levels and boards; none when the master data lacks it.
Shared<CharaData> AtHighestLevel(u64 charaParamId);

// How far each corner of the chart is from the middle: 1 for the highest value there is. Clockwise from the top.
std::array<float, 8> RadarOf(const DetailSpecData& spec, AttackType attackType);

std::string RemainTurnText(int turn);  // of an effect

// A skill by its kind; only common ones need a slot. None where there is no such skill.
Shared<CharaData::SkillParam> SkillOf(const CharaData& kaiju, Skill::Type type, int commonIdx);

// What a window tells beyond a skill's own text: of a unique one the combination skills that it opens.
struct MoreText {
    std::string m_Title, m_Text;
};
MoreText MoreOf(const CharaData& kaiju, Skill::Type type, int commonIdx, bool withEmptyLines = false);  // for those it lacks

}  // namespace UIDetail
