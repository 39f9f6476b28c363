// What a status page says of a kaiju in words, whether it is one to fight with, a hero's special attack or the material of a skill.
#pragma once
#include "collection/rules/DetailRules.h"

namespace UIDetail {

enum class Look { Kaiju, Hero, Material };  // the last two have fewer values
Look LookOf(const CharaData& kaiju);

struct StatusPage {
    Look look = Look::Kaiju;
    std::string nickName, name, anotherName, race;  // a nickname stands alone
    std::string lv, maxLv, nextExp, range;
    std::string spName, spLevel, maxSpLevel, needSpText, needSp;
    double hp = 0, exp = 0;  // how full their gauges are
    bool hasBoard = false, hasFactors = false;
};
StatusPage PageOf(const DetailStatusData& data);
std::string ValueText(const CharaData& kaiju, const DetailSpecData& spec, BoardAnimKind kind);

}  // namespace UIDetail
