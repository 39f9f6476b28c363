// The keys of the const table, from which every tunable number is read.
//
// Keys of a series follow each other: the one of a star is the first key plus the star minus 1, the one of a
// level the first key plus the level minus 2.
#pragma once
#include "engine/Enum.h"

// clang-format off
ENUM(ConstCategory,
    // Account, spending and events
    StaminaOverFlowMax = 1,
    UserRankMax = 10, LimitPrice_Child, LimitPrice_Minor, CurrencyPrice,
    InitialCharaRewardId = 101,
    EventMissionReceiptPeriod = 201,
    // Level caps of a kaiju by star, and from which star its common-skill slots open
    CommonSkillOpenRarity_1 = 1001, CommonSkillOpenRarity_2, CommonSkillOpenRarity_3, CommonSkillOpenRarity_4,
    CharaMaxLevel_Star1 = 1101, CharaMaxLevel_Star2, CharaMaxLevel_Star3, CharaMaxLevel_Star4, CharaMaxLevel_Star5, CharaMaxLevel_Star6,
    GeldaSpMaxLevel_Star1 = 1201, GeldaSpMaxLevel_Star2, GeldaSpMaxLevel_Star3, GeldaSpMaxLevel_Star4, GeldaSpMaxLevel_Star5,
    GeldaSpMaxLevel_Star6,
    UniqueSkillAwakeningVer = 1301,
    // EXP from the level before to this one, at a rate by star
    CharaExp_Lv2 = 5001, CharaExp_Lv3, CharaExp_Lv4, CharaExp_Lv5, CharaExp_Lv6, CharaExp_Lv7, CharaExp_Lv8, CharaExp_Lv9, CharaExp_Lv10,
    CharaExp_Lv11, CharaExp_Lv12, CharaExp_Lv13, CharaExp_Lv14, CharaExp_Lv15, CharaExp_Lv16, CharaExp_Lv17, CharaExp_Lv18,
    CharaExp_Lv19, CharaExp_Lv20, CharaExp_Lv21, CharaExp_Lv22, CharaExp_Lv23, CharaExp_Lv24, CharaExp_Lv25, CharaExp_Lv26,
    CharaExp_Lv27, CharaExp_Lv28, CharaExp_Lv29, CharaExp_Lv30, CharaExp_Lv31, CharaExp_Lv32, CharaExp_Lv33, CharaExp_Lv34,
    CharaExp_Lv35, CharaExp_Lv36, CharaExp_Lv37, CharaExp_Lv38, CharaExp_Lv39, CharaExp_Lv40, CharaExp_Lv41, CharaExp_Lv42,
    CharaExp_Lv43, CharaExp_Lv44, CharaExp_Lv45, CharaExp_Lv46, CharaExp_Lv47, CharaExp_Lv48, CharaExp_Lv49, CharaExp_Lv50,
    CharaExp_Lv51, CharaExp_Lv52, CharaExp_Lv53, CharaExp_Lv54, CharaExp_Lv55, CharaExp_Lv56, CharaExp_Lv57, CharaExp_Lv58,
    CharaExp_Lv59, CharaExp_Lv60, CharaExp_Lv61, CharaExp_Lv62, CharaExp_Lv63, CharaExp_Lv64, CharaExp_Lv65, CharaExp_Lv66,
    CharaExp_Lv67, CharaExp_Lv68, CharaExp_Lv69, CharaExp_Lv70, CharaExp_Lv71, CharaExp_Lv72, CharaExp_Lv73, CharaExp_Lv74,
    CharaExp_Lv75, CharaExp_Lv76, CharaExp_Lv77, CharaExp_Lv78, CharaExp_Lv79, CharaExp_Lv80, CharaExp_Lv81, CharaExp_Lv82,
    CharaExp_Lv83, CharaExp_Lv84, CharaExp_Lv85, CharaExp_Lv86, CharaExp_Lv87, CharaExp_Lv88, CharaExp_Lv89, CharaExp_Lv90,
    CharaExp_Lv91, CharaExp_Lv92, CharaExp_Lv93, CharaExp_Lv94, CharaExp_Lv95, CharaExp_Lv96, CharaExp_Lv97, CharaExp_Lv98,
    CharaExp_Lv99, CharaExp_Lv100,
    CharaExpRate_Star1 = 6001, CharaExpRate_Star2, CharaExpRate_Star3, CharaExpRate_Star4, CharaExpRate_Star5, CharaExpRate_Star6,
    // Full scale of the axes of the status chart
    ParamMax_Hp = 7001, ParamMax_Atk, ParamMax_DefShort, ParamMax_DefLong, ParamMax_Luck, ParamMax_HitRate, ParamMax_Avoid,
    ParamMax_SpAtk,
    // Strengthening: EXP that materials give and what they cost, by star
    CharaStrengthenBaseExp_Attribute_Star1 = 10001, CharaStrengthenBaseExp_Attribute_Star2, CharaStrengthenBaseExp_Attribute_Star3,
    CharaStrengthenBaseExp_Attribute_Star4, CharaStrengthenBaseExp_Attribute_Star5, CharaStrengthenBaseExp_Attribute_Star6,
    CharaStrengthenBaseExp_Normal_Star1 = 10101, CharaStrengthenBaseExp_Normal_Star2, CharaStrengthenBaseExp_Normal_Star3,
    CharaStrengthenBaseExp_Normal_Star4, CharaStrengthenBaseExp_Normal_Star5, CharaStrengthenBaseExp_Normal_Star6,
    CharaStrengthenBaseExp_CapsuleAttribute_Star1 = 10201, CharaStrengthenBaseExp_CapsuleAttribute_Star2,
    CharaStrengthenBaseExp_CapsuleAttribute_Star3, CharaStrengthenBaseExp_CapsuleAttribute_Star4,
    CharaStrengthenBaseExp_CapsuleAttribute_Star5, CharaStrengthenBaseExp_CapsuleAttribute_Star6,
    CharaStrengthenBaseExp_CapsuleNormal_Star1 = 10301, CharaStrengthenBaseExp_CapsuleNormal_Star2,
    CharaStrengthenBaseExp_CapsuleNormal_Star3, CharaStrengthenBaseExp_CapsuleNormal_Star4, CharaStrengthenBaseExp_CapsuleNormal_Star5,
    CharaStrengthenBaseExp_CapsuleNormal_Star6,
    CharaStrengthenLevelExp_Attribute_Star1 = 10401, CharaStrengthenLevelExp_Attribute_Star2, CharaStrengthenLevelExp_Attribute_Star3,
    CharaStrengthenLevelExp_Attribute_Star4, CharaStrengthenLevelExp_Attribute_Star5, CharaStrengthenLevelExp_Attribute_Star6,
    CharaStrengthenLevelExp_Normal_Star1 = 10501, CharaStrengthenLevelExp_Normal_Star2, CharaStrengthenLevelExp_Normal_Star3,
    CharaStrengthenLevelExp_Normal_Star4, CharaStrengthenLevelExp_Normal_Star5, CharaStrengthenLevelExp_Normal_Star6,
    CharaStrengthenBaseCost_Chara_Star1 = 10601, CharaStrengthenBaseCost_Chara_Star2, CharaStrengthenBaseCost_Chara_Star3,
    CharaStrengthenBaseCost_Chara_Star4, CharaStrengthenBaseCost_Chara_Star5, CharaStrengthenBaseCost_Chara_Star6,
    CharaStrengthenBaseCost_Capsule_Star1 = 10701, CharaStrengthenBaseCost_Capsule_Star2, CharaStrengthenBaseCost_Capsule_Star3,
    CharaStrengthenBaseCost_Capsule_Star4, CharaStrengthenBaseCost_Capsule_Star5, CharaStrengthenBaseCost_Capsule_Star6,
    CharaStrengthenTargetLevelCost_Star1 = 10801, CharaStrengthenTargetLevelCost_Star2, CharaStrengthenTargetLevelCost_Star3,
    CharaStrengthenTargetLevelCost_Star4, CharaStrengthenTargetLevelCost_Star5, CharaStrengthenTargetLevelCost_Star6,
    // Cost of inheriting a skill
    SkillInheritBaseCostRarity_1 = 20001, SkillInheritBaseCostRarity_2, SkillInheritBaseCostRarity_3, SkillInheritBaseCostRarity_4,
    SkillInheritBaseCostRarity_5, SkillInheritBaseCostRarity_6,
    SkillInheritLevelCostRarity_1 = 20101, SkillInheritLevelCostRarity_2, SkillInheritLevelCostRarity_3, SkillInheritLevelCostRarity_4,
    SkillInheritLevelCostRarity_5, SkillInheritLevelCostRarity_6,
    SkillInheritSkillRarityCost_1 = 20201, SkillInheritSkillRarityCost_2, SkillInheritSkillRarityCost_3,
    // Cost of raising a skill to a level
    UniqueSkillStrengthenCost_Lv2 = 30001, UniqueSkillStrengthenCost_Lv3, UniqueSkillStrengthenCost_Lv4, UniqueSkillStrengthenCost_Lv5,
    UniqueSkillStrengthenCost_Lv6, UniqueSkillStrengthenCost_Lv7, UniqueSkillStrengthenCost_Lv8, UniqueSkillStrengthenCost_Lv9,
    UniqueSkillStrengthenCost_Lv10, UniqueSkillStrengthenCost_Lv11, UniqueSkillStrengthenCost_Lv12,
    CommonSkillStrengthenCost_Lv2 = 30101, CommonSkillStrengthenCost_Lv3, CommonSkillStrengthenCost_Lv4, CommonSkillStrengthenCost_Lv5,
    CommonSkillStrengthenCost_Lv6, CommonSkillStrengthenCost_Lv7, CommonSkillStrengthenCost_Lv8, CommonSkillStrengthenCost_Lv9,
    CommonSkillStrengthenCost_Lv10, CommonSkillStrengthenCost_Lv11, CommonSkillStrengthenCost_Lv12, CommonSkillStrengthenCost_Lv13,
    CommonSkillStrengthenCost_Lv14, CommonSkillStrengthenCost_Lv15, CommonSkillStrengthenCost_Lv16, CommonSkillStrengthenCost_Lv17,
    CommonSkillStrengthenCost_Lv18, CommonSkillStrengthenCost_Lv19, CommonSkillStrengthenCost_Lv20,
    // Cost of raising a special attack to a level
    SpAttackStrengthenCost_Lv2 = 40001, SpAttackStrengthenCost_Lv3, SpAttackStrengthenCost_Lv4, SpAttackStrengthenCost_Lv5,
    SpAttackStrengthenCost_Lv6, SpAttackStrengthenCost_Lv7, SpAttackStrengthenCost_Lv8, SpAttackStrengthenCost_Lv9,
    SpAttackStrengthenCost_Lv10,
    GeldaSpAttackStrengthenCost_Lv2 = 40101, GeldaSpAttackStrengthenCost_Lv3, GeldaSpAttackStrengthenCost_Lv4,
    GeldaSpAttackStrengthenCost_Lv5, GeldaSpAttackStrengthenCost_Lv6, GeldaSpAttackStrengthenCost_Lv7, GeldaSpAttackStrengthenCost_Lv8,
    GeldaSpAttackStrengthenCost_Lv9, GeldaSpAttackStrengthenCost_Lv10, GeldaSpAttackStrengthenCost_Lv11,
    GeldaSpAttackStrengthenCost_Lv12, GeldaSpAttackStrengthenCost_Lv13, GeldaSpAttackStrengthenCost_Lv14,
    GeldaSpAttackStrengthenCost_Lv15, GeldaSpAttackStrengthenCost_Lv16, GeldaSpAttackStrengthenCost_Lv17,
    GeldaSpAttackStrengthenCost_Lv18, GeldaSpAttackStrengthenCost_Lv19, GeldaSpAttackStrengthenCost_Lv20,
    GeldaSpAttackStrengthenCost_Lv21, GeldaSpAttackStrengthenCost_Lv22, GeldaSpAttackStrengthenCost_Lv23,
    GeldaSpAttackStrengthenCost_Lv24, GeldaSpAttackStrengthenCost_Lv25, GeldaSpAttackStrengthenCost_Lv26,
    GeldaSpAttackStrengthenCost_Lv27, GeldaSpAttackStrengthenCost_Lv28, GeldaSpAttackStrengthenCost_Lv29,
    GeldaSpAttackStrengthenCost_Lv30, GeldaSpAttackStrengthenCost_Lv31, GeldaSpAttackStrengthenCost_Lv32,
    GeldaSpAttackStrengthenCost_Lv33, GeldaSpAttackStrengthenCost_Lv34, GeldaSpAttackStrengthenCost_Lv35,
    GeldaSpAttackStrengthenCost_Lv36, GeldaSpAttackStrengthenCost_Lv37, GeldaSpAttackStrengthenCost_Lv38,
    GeldaSpAttackStrengthenCost_Lv39, GeldaSpAttackStrengthenCost_Lv40, GeldaSpAttackStrengthenCost_Lv41,
    GeldaSpAttackStrengthenCost_Lv42, GeldaSpAttackStrengthenCost_Lv43, GeldaSpAttackStrengthenCost_Lv44,
    GeldaSpAttackStrengthenCost_Lv45, GeldaSpAttackStrengthenCost_Lv46, GeldaSpAttackStrengthenCost_Lv47,
    GeldaSpAttackStrengthenCost_Lv48, GeldaSpAttackStrengthenCost_Lv49, GeldaSpAttackStrengthenCost_Lv50,
    GeldaSpAttackStrengthenCost_Lv51, GeldaSpAttackStrengthenCost_Lv52, GeldaSpAttackStrengthenCost_Lv53,
    GeldaSpAttackStrengthenCost_Lv54, GeldaSpAttackStrengthenCost_Lv55, GeldaSpAttackStrengthenCost_Lv56,
    GeldaSpAttackStrengthenCost_Lv57, GeldaSpAttackStrengthenCost_Lv58, GeldaSpAttackStrengthenCost_Lv59,
    GeldaSpAttackStrengthenCost_Lv60,
    // DNA or pieces needed to evolve; one unit, named by its id, has numbers of its own
    EvolutionDna_Start1_Start2 = 50001, EvolutionDna_Start2_Start3, EvolutionDna_Start3_Start4, EvolutionDna_Start4_Start5,
    EvolutionDna_Start5_Start6,
    EvolutionGeldaSpDna_Start1_Start2 = 50101, EvolutionGeldaSpDna_Start2_Start3, EvolutionGeldaSpDna_Start3_Start4,
    EvolutionGeldaSpDna_Start4_Start5, EvolutionGeldaSpDna_Start5_Start6,
    EvolutionTarnweldDna_Start1_Start2 = 50201, EvolutionTarnweldDna_Start2_Start3, EvolutionTarnweldDna_Start3_Start4,
    EvolutionTarnweldDna_Start4_Start5, EvolutionTarnweldDna_Start5_Start6,
    EvolutionTarnweld_CharaId = 50251,
    // DNA: what an extraction gives, what a restoration needs
    DnaExtractionNum_Star1 = 60001, DnaExtractionNum_Star2, DnaExtractionNum_Star3, DnaExtractionNum_Star4, DnaExtractionNum_Star5,
    DnaExtractionNum_Star6,
    DnaRestoreCost_Star1 = 70001, DnaRestoreCost_Star2, DnaRestoreCost_Star3,
    DnaGeldaSpRestore_Star1 = 70101,
    // What a sold kaiju brings
    CharaBuyBasePrice_Star1 = 90001, CharaBuyBasePrice_Star2, CharaBuyBasePrice_Star3, CharaBuyBasePrice_Star4, CharaBuyBasePrice_Star5,
    CharaBuyBasePrice_Star6,
    CharaBuyLevelPrice_Star1 = 90101, CharaBuyLevelPrice_Star2, CharaBuyLevelPrice_Star3, CharaBuyLevelPrice_Star4,
    CharaBuyLevelPrice_Star5, CharaBuyLevelPrice_Star6,
    // Shops: refreshes of the line-up, hours between its changes
    ShopDnaUpdateNumMax = 100111,
    ShopDnaUpdateInterval = 100201,
    ShopItemUpdateNumMax = 100521,
    ShopItemUpdateInterval = 100531,
    ShopDnaQuestRecoveryCountMax = 100601,
    // Market
    MarketRegulationGoodsNum = 110101,
    MarketBeginnerBidLimitNum = 110301,
    // Arena
    ArenaDefenseRewardMax = 120001,
    ArenaChallengeNumMax = 120051,
    ArenaBattleTurnMax = 120101, ArenaBattleStage,
    ArenaSpecialEffectSkillId = 120201, ArenaSpecialEffectSkillLevel,
    ArenaInformationPageIndex = 120301,
    ArenaPointBonusRate1 = 120501, ArenaPointBonusRate2, ArenaPointBonusRate3,
    // Diorama: the most parts of each kind, and the save slots
    DioramaPutLimit_Base = 130001, DioramaPutLimit_Character, DioramaPutLimit_Pose, DioramaPutLimit_Object, DioramaPutLimit_Effect,
    DioramaPutLimit_PlacementData, DioramaPutLimit_PointLight, DioramaPutLimit_PostEffect,
    DioramaSaveNumMax = 130101,
    // Switches and limits of quests and eggs
    BoostRateLimit = 140001,
    OpenEggEdit = 150001,
    BlankEggMaxNum = 160001, SkillSeedSetNum,
    EggShellItemId = 160101,
    SkillEggBuyShellNum_Star1 = 160111, SkillEggBuyShellNum_Star2, SkillEggBuyShellNum_Star3, SkillEggBuyShellNum_Star4,
    SkillEggBuyShellNum_Star5, SkillEggBuyShellNum_Star6,
    // Tower: the item that resets it
    ResetKeyId = 170001,
    ResetKeyUseNum = 170010,
    // Factors and the parameter board
    AllPurposeFactorId = 180001,
    FreeElementResetCost = 180010,
    // The quest with the ending
    EndingQuestId = 190001
);
// clang-format on
