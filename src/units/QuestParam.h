// The records of a quest: the quest itself, when which unit appears where, and what it drops.
#pragma once
#include <array>
#include <string>

#include "engine/Enum.h"
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/PlayerSide.h"
#include "units/Point2.h"

namespace DB {
// A declaration is enough here, since SelectIconType takes the detail by reference.
struct DBRewardDetail;
}

// Shared by the win condition and the three challenges. The values count up from None at 0, so
// DestroyEnemy is 1 and SurviveNPC is 12; a kind put in between renumbers those after it, and
// numbers already stored would then mean another kind.
ENUM(WinConditionKind, None = 0, DestroyEnemy, DestroyBase, DestroyObject, DestroyNPC, DestroyAll, CheckEnemyHP, ReachPosAny, ReachPosAll,
     SurvivePlayer, SurviveBase, SurviveObject, SurviveNPC, Num)
ENUM(PopConditionKind, None = 0, CheckHpEnemy, CheckHpNPC, CheckHpObject, CheckRemainEnemy, MetamorphosisSkill, NoAppearDummy, Num)
ENUM(ItemBoxIcon, GOLD = 0, SILVER, NUM)

struct QuestParam {
    std::string m_Name;  // "[LF]" stands for a line break
    s32 m_QuestKind = 0;
    u64 m_QuestID = 0;
    s32 m_Chapter = 0, m_Episode = 0, m_BattleIndex = 0, m_Difficulty = 0;
    s32 m_WinConditionID = 0, m_LoseConditionID = 0;
    s32 m_RewardMoney = 0, m_RewardUserExp = 0, m_RewardCharExp = 0;
    s32 m_RecommendPower = 0, m_NeedAP = 0, m_ContinueLimit = 0, m_PlayLimit = 0, m_RecoveryLimit = 0, m_EventID = 0;
    WinConditionKind m_WinConditionKind = WinConditionKind::None;
    s32 m_WinConditionTurn = 0;  // 0: no limit
    s32 m_WinConditionValue1 = 0, m_WinConditionValue2 = 0;
    // Each challenge repeats the pattern of the win condition: a kind, a turn and two values, with
    // an ID and a reward of its own.
    WinConditionKind m_Challenge1ConditionKind = WinConditionKind::None, m_Challenge2ConditionKind = WinConditionKind::None,
                     m_Challenge3ConditionKind = WinConditionKind::None;
    s32 m_Challenge1ConditionTurn = 0, m_Challenge1ConditionValue1 = 0, m_Challenge1ConditionValue2 = 0;
    // Challenge and reward IDs are 64 bits wide, unlike m_WinConditionID, so a copy held in an s32
    // could lose its upper half.
    u64 m_Challenge1ConditionID = 0, m_Challenge1RewardID = 0;
    s32 m_Challenge2ConditionTurn = 0, m_Challenge2ConditionValue1 = 0, m_Challenge2ConditionValue2 = 0;
    u64 m_Challenge2ConditionID = 0, m_Challenge2RewardID = 0;
    s32 m_Challenge3ConditionTurn = 0, m_Challenge3ConditionValue1 = 0, m_Challenge3ConditionValue2 = 0;
    u64 m_Challenge3ConditionID = 0, m_Challenge3RewardID = 0;
    std::string m_PopInfoPath, m_CharaSpecPath, m_StagePath, m_BGMName, m_StartScenePath, m_DialogScenePath, m_BannerImagePath;
    // A new member has to be named here as well, or whatever goes by FIELDS passes it over.
    FIELDS(m_Name, m_QuestKind, m_QuestID, m_Chapter, m_Episode, m_BattleIndex, m_Difficulty, m_WinConditionID, m_LoseConditionID,
           m_RewardMoney, m_RewardUserExp, m_RewardCharExp, m_RecommendPower, m_NeedAP, m_ContinueLimit, m_PlayLimit, m_RecoveryLimit,
           m_EventID, m_WinConditionKind, m_WinConditionTurn, m_WinConditionValue1, m_WinConditionValue2, m_Challenge1ConditionKind,
           m_Challenge2ConditionKind, m_Challenge3ConditionKind, m_Challenge1ConditionTurn, m_Challenge1ConditionValue1,
           m_Challenge1ConditionValue2, m_Challenge1ConditionID, m_Challenge1RewardID, m_Challenge2ConditionTurn,
           m_Challenge2ConditionValue1, m_Challenge2ConditionValue2, m_Challenge2ConditionID, m_Challenge2RewardID,
           m_Challenge3ConditionTurn, m_Challenge3ConditionValue1, m_Challenge3ConditionValue2, m_Challenge3ConditionID,
           m_Challenge3RewardID, m_PopInfoPath, m_CharaSpecPath, m_StagePath, m_BGMName, m_StartScenePath, m_DialogScenePath,
           m_BannerImagePath)
    bool IsAllowedGeldaSpTutorial() const;  // not in the hard ones
    // Index 0 is challenge 1 and index 2 is challenge 3. An ID of 0 keeps its slot, so the indices
    // don't shift when a challenge is left unset.
    std::array<u64, 3> ChallengeIDs() const { return {m_Challenge1ConditionID, m_Challenge2ConditionID, m_Challenge3ConditionID}; }
};

// One appearance of a unit.
struct QuestPop {
    u64 m_PopID = 0;   // by which the server knows the defeated
    // Several appearances may name the same unit; m_PopID tells them apart.
    u64 m_SpecID = 0;  // a QuestChara
    u64 m_RewardID = 0;
    bool m_IsLeader = false;
    // Starts as {0, 0}, for which IsValid is true, so an unset position can't be told by that
    // test.
    GridMap::Point2 m_Pos;
    PlayerSide m_PlayerSide = PlayerSide::None;
    PopConditionKind m_PopCondition = PopConditionKind::None;
    s32 m_Turn = 0;  // 0: from the start
    s32 m_Value1 = 0, m_Value2 = 0;
    FIELDS(m_PopID, m_SpecID, m_RewardID, m_IsLeader, m_Pos, m_PlayerSide, m_PopCondition, m_Turn, m_Value1, m_Value2)
};

// Has no FIELDS list, unlike the two records above, so its members are set one by one in code.
struct QuestDropItem {
    u64 EnemyID = 0;  // the appearance that drops it
    u64 RewardDetailID = 0;
    // SILVER is not the enum's zero, which is GOLD, so a drop whose icon was never chosen shows as
    // silver.
    ItemBoxIcon IconType = ItemBoxIcon::SILVER;
    static ItemBoxIcon SelectIconType(const DB::DBRewardDetail& rewardDetail);
};
