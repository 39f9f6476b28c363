// A kaiju as the game knows it. In the texts that name something optional, "0" stands for none.
#pragma once
#include <array>

#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/Chara.h"

namespace DB {

struct DBCharaParam {
    u64 m_Id = 0;
    std::string m_Code;  // names it in quests, summons and teams
    s32 m_TitleKind = 0;
    mutable s32 m_SeriesKind = -1, m_GenerationKind = -1;  // below 0: of its title, looked up once
    ::SpAttackKind m_SpAttackKind = ::SpAttackKind::None;
    u64 m_CharaKind = 0;  // one for all forms of a creature
    std::string m_Name, m_AnotherName;
    ::Race m_Race = ::Race::None;
    ::SpecialType m_SpecialType = ::SpecialType::None;
    ::CharacterRank m_CharacterRank = ::CharacterRank::None;
    ::Job m_Job = ::Job::None;
    s32 m_ParameterPattern = 0;  // a row of the multipliers by rarity
    ::GrowType m_GrowType = ::GrowType::None;
    u64 m_UniqueSkillUpgradePatternId = 0, m_SpAttackUpgradePatternId = 0;
    u64 m_ParameterBoardGroupId = 0;
    ::Rarity m_Rarity = ::Rarity::None;

    // Base stats
    s32 m_Vitality = 0;
    s32 m_ShortRangeAtk = 0, m_LongRangeAtk = 0, m_ShortRangeDef = 0, m_LongRangeDef = 0;
    s32 m_Speed = 0, m_Technique = 0, m_Grace = 0;
    s32 m_Sp = 0;         // power of the special attack
    s32 m_SpPoint = 0;    // SP that it takes
    s32 m_MoveValue = 0;  // 0: never moves
    ::AttackType m_AttackType = ::AttackType::None;
    ::CompatibilityType m_CompatibilityType = ::CompatibilityType::None;
    ::AttributeType m_WeakAttribute = ::AttributeType::None;
    s32 m_StageCompatibillity = 0;

    // Skills; 0 is none
    u64 m_LeaderSkillId = 0, m_UniqueSkillId = 0;
    u64 m_UniqueSkillAwakeningVer = 0;  // the release that awakens the unique skill; 0: none does
    std::array<u64, 6> m_CommonSkillId{};
    std::array<u64, 4> m_SecretSkillId{}, m_CombinationSkillId{};
    u64 m_SpAtackSkillId = 0;

    // Attacks. A range is offsets on the grid, "x,y" joined by "&"; that of a special attack can have
    // variants, joined by "/".
    ::BehaviorPattern m_BehaviorPattern = ::BehaviorPattern::None;
    u64 m_NomalAttackParamId = 0;
    ::AttributeType m_NormalAttackAttribute = ::AttributeType::None;
    std::string m_NormalAttackRangeTypeStr, m_NormalAttackPath;
    u64 m_SpAttackParamId = 0;
    std::string m_SpAttackName;
    ::AttributeType m_SpAttackAttribute = ::AttributeType::None;
    std::string m_SpAttackRangeTypeStr, m_SpAttackEffectRangeTypeStr, m_SpAttackPath;

    // What cannot be done with it
    bool m_IsEvolutionLimit = false, m_IsExtractionLimit = false, m_IsRestoreLimit = false;
    bool m_IsBuyLimit = false;  // sold, that is
    bool m_IsTeamEditLimit = false, m_IsDnaQuestLimit = false;

    u64 m_RelationCharaId = 0;  // shown in its place
    std::string m_ModelPath, m_ImagePath_1, m_ImagePath_2, m_ImagePath_3, m_VoicePath;
    std::string m_WinScenePath, m_ReturnScenePath, m_StartScenePath;

    FIELDS(m_Id, m_Code, m_TitleKind, m_SeriesKind, m_GenerationKind, m_SpAttackKind, m_CharaKind, m_Name, m_AnotherName, m_Race,
           m_SpecialType, m_CharacterRank, m_Job, m_ParameterPattern, m_GrowType, m_UniqueSkillUpgradePatternId, m_SpAttackUpgradePatternId,
           m_ParameterBoardGroupId, m_Rarity, m_Vitality, m_ShortRangeAtk, m_LongRangeAtk, m_ShortRangeDef, m_LongRangeDef, m_Speed,
           m_Technique, m_Grace, m_Sp, m_SpPoint, m_MoveValue, m_AttackType, m_CompatibilityType, m_WeakAttribute, m_StageCompatibillity,
           m_LeaderSkillId, m_UniqueSkillId, m_UniqueSkillAwakeningVer, m_CommonSkillId, m_SecretSkillId, m_CombinationSkillId,
           m_SpAtackSkillId, m_BehaviorPattern, m_NomalAttackParamId, m_NormalAttackAttribute, m_NormalAttackRangeTypeStr,
           m_NormalAttackPath, m_SpAttackParamId, m_SpAttackName, m_SpAttackAttribute, m_SpAttackRangeTypeStr, m_SpAttackEffectRangeTypeStr,
           m_SpAttackPath, m_IsEvolutionLimit, m_IsExtractionLimit, m_IsRestoreLimit, m_IsBuyLimit, m_IsTeamEditLimit, m_IsDnaQuestLimit,
           m_RelationCharaId, m_ModelPath, m_ImagePath_1, m_ImagePath_2, m_ImagePath_3, m_VoicePath, m_WinScenePath, m_ReturnScenePath,
           m_StartScenePath)

    int SeriesKind() const;  // of the title table: 0 when that lacks its title
    int GenerationKind() const;
    std::string AnotherName() const;              // empty when there is none
    std::string GetDnaName() const;               // of the item that is its DNA, or its pieces
    Row<DBCharaParam> GetDispCharaParam() const;  // whose model and pictures are shown for it
    bool IsUniqueSkillAwakening() const;          // whether its unique skill can awaken by now
    bool IsLegend() const { return m_SpecialType == ::SpecialType::Legend && m_Race != ::Race::SkillInherit; }
    bool IsTower() const { return m_SpecialType == ::SpecialType::Tower && m_Race != ::Race::SkillInherit; }
};

}  // namespace DB
