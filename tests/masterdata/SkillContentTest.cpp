// The skills that ship.
#include <set>

#include "ShippedTables.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/DBSummonChara.h"
#include "masterdata/DBUpgradePattern.h"
#include "masterdata/ToneData.h"

using namespace DB;

namespace {

using ShippedSkills = ShippedTables;

TEST_F(ShippedSkills, HaveEffectsAtEveryLevelThatAKaijuReaches) {
    std::set<std::pair<u64, int>> levels;
    for (auto effect : data.GetDBSkillEffectList()) levels.emplace(effect->m_RefSkillID, effect->m_Level);
    auto expect = [&](u64 skill, int upTo) {
        for (int level = 1; skill != 0 && level <= upTo; ++level)
            if (level != 11 || upTo != 12) EXPECT_TRUE(levels.contains({skill, level})) << skill << " at level " << level;  // as at 10
    };
    for (auto chara : data.GetDBCharaParamList()) {
        int spLevels = chara->m_SpAttackKind == SpAttackKind::GeldaSp ? 60 : 10;
        int uniqueLevels = chara->m_UniqueSkillAwakeningVer ? 12 : 11;
        expect(chara->m_LeaderSkillId, 6);
        expect(chara->m_UniqueSkillId, uniqueLevels == 12 ? 12 : 10);
        expect(chara->m_SpAtackSkillId, spLevels);
        for (u64 skill : chara->m_CommonSkillId) expect(skill, 20);
        for (u64 skill : chara->m_SecretSkillId) expect(skill, 1);
        for (u64 skill : chara->m_CombinationSkillId) expect(skill, 1);

        auto expectPattern = [&](u64 pattern, int upTo) {
            for (u32 level = 2; pattern != 0 && level <= static_cast<u32>(upTo); ++level)
                EXPECT_TRUE(data.GetDBUpgradePatternDetail(pattern, level)) << chara->m_Name << ": " << pattern << " at level " << level;
        };
        expectPattern(chara->m_UniqueSkillUpgradePatternId, uniqueLevels);
        expectPattern(chara->m_SpAttackUpgradePatternId, spLevels);
    }
}

TEST_F(ShippedSkills, CallOnlyWhatExists) {
    using enum Skill::Effect;
    auto summons = data.GetTable<DBSummonChara>();
    for (auto effect : data.GetDBSkillEffectList()) {
        u64 value = static_cast<u64>(effect->m_EffectValue), amount = static_cast<u64>(effect->m_EffectValueTypeValue);
        bool exists = true;
        switch (effect->m_Effect) {
            case BootOtherEffect: exists = bool(data.GetDBSkillEffect(value)); break;
            case BootOtherSkill:
            case BootFieldSkill: exists = bool(data.GetDBSkill(value)); break;
            case MetamorphosisPlayer:
            case SkipGeldaSpInOutScene: exists = bool(data.GetDBCharaParam(value)); break;
            case ChangeParamRef: exists = bool(data.GetDBCharaParam(amount)); break;
            case Summon: exists = bool(summons.First<&DBSummonChara::m_GroupID>(effect->m_EffectValueTypeValue)); break;
            case ChangeBGM: exists = bool(data.GetSoundToneData(effect->m_ShortText)); break;
            default: break;
        }
        EXPECT_TRUE(exists) << effect->m_ID << " " << effect->m_Text;
    }
}

// A battle can show everything that skills are able to do.
TEST_F(ShippedSkills, UseEveryEffectAndCondition) {
    std::set<int> effects, conditions;
    for (auto effect : data.GetDBSkillEffectList()) {
        effects.insert(Idx(effect->m_Effect));
        conditions.insert(Idx(effect->m_Condition));
    }
    for (int e = 1; e < Idx(Skill::Effect::Num); ++e) EXPECT_TRUE(effects.contains(e)) << NameOf(static_cast<Skill::Effect>(e));
    for (int c = 1; c < Idx(Skill::Condition::Num); ++c) EXPECT_TRUE(conditions.contains(c)) << NameOf(static_cast<Skill::Condition>(c));
}

}  // namespace
