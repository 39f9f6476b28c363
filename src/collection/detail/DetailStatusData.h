// What a status page shows of a unit: its values now, how far skills have changed them, and which act on it.
#pragma once
#include <string>
#include <vector>

#include "engine/Values.h"

class CharaData;

namespace UIDetail {

struct DetailSpecData {
    int TotalPower = 0, Movability = 0, AttackRange = 0, AttackRangeMin = 0, AttackRangeMax = 0;
    std::string AttackRangeText;
    int MaxHP = 0, AttackShort = 0, AttackLong = 0, AttackSp = 0, DefenseShort = 0, DefenseLong = 0, Luck = 0, HitRate = 0, AvoidRate = 0;
    int AttackRangeSpIndex = 0;  // which of the special attack's ranges is chosen
};
struct DetailSkillData {
    u64 Id = 0;  // of the effect
    int RemainTurn = 0;
    std::string SpAttackName;
};
struct DetailStatusData {
    Shared<::CharaData> CharaData;
    int Hp = 0;
    DetailSpecData SpecData, DiffSpecData;
    std::vector<DetailSkillData> DetailSkillDataList;
    bool IsFriend = false;  // another player's: its board can't be opened
};

}  // namespace UIDetail
