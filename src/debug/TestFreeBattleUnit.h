// One unit of a composed battle, as what its panel shows: a text for each field. It is stored as a line, and becomes a unit of the
// roster.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/Enum.h"
#include "engine/Values.h"

namespace User {
class UserCharaData;
}

namespace Test {

class TestFreeBattleUnit {
public:
    MEMBER_ENUM(ParamIndex, Code, Rarity, CharaLevel, SpLevel, SkillLevelUnique, SkillLevelCommon1, SkillLevelCommon2, SkillLevelCommon3,
                SkillLevelCommon4, SkillLevelCommon5, SkillLevelCommon6, SkillIdCommon1, SkillIdCommon2, SkillIdCommon3, SkillIdCommon4,
                SkillIdCommon5, SkillIdCommon6, ParamBoard1, ParamBoard2, ParamBoard3, FreeElem1, FreeElem2, FreeElem3, FreeElem4,
                FreeElem5, FreeElem6, NickName, Num)

    explicit TestFreeBattleUnit(bool isGsp = false) : TestFreeBattleUnit("", isGsp) {}  // isGsp: a hero, for his special attack
    TestFreeBattleUnit(const std::string& line, bool isGsp);
    std::string GetCharacterParamTxt() const;  // the line; empty for an empty place
    Shared<User::UserCharaData> Make() const;  // none for an empty place, or a kaiju that the master data lacks

    bool IsEmpty() const { return m_Fields[0].empty() || m_Fields[0] == "NONE"; }
    const std::string& operator[](ParamIndex i) const { return m_Fields[static_cast<size_t>(i)]; }
    void Set(ParamIndex i, const std::string& text);
    int Highest(ParamIndex i) const;                       // of a number, which counts from 1; 0 for a text
    std::vector<std::string> Options(ParamIndex i) const;  // of a name
    std::string Default(ParamIndex i) const;               // of a skill: the kaiju's own
    void OnSkillReset();                                   // its own skills, no boards, no nickname; levels stay

private:
    int Number(ParamIndex i) const;
    std::array<std::string, static_cast<size_t>(ParamIndex::Num)> m_Fields;
    bool m_IsGsp;
};

}  // namespace Test
