// The kinds of missions, and what they count. The server counts; the client reports what happened in battles.
#pragma once
#include "engine/Enum.h"

// The first digit of a mission's id.
ENUM(MissionType, None = 0, Beginner, Normal, Daily, Weekly, Monthly, Event, Tower, Campaign, Num);

ENUM(MissionCategory, None = 0, TutorialClear, ChapterClear, QuestClearNum, TargetDiffClearNum, TargetQuestClear, KaijuNum,
     TargetCompatibilityKaijuNum, GeldaNum, TagetCompatibilityGeldaNum, LibraryGet, FriendSupportPlayNum, FriendNum, FriendRequest,
     ComposeNum, CommonSkillStrengthenNum, FirstCommonSkillLevel, UniqueSkillStrengthenNum, FirstUniqueSkillLevel, SpAttackStrengthenNum,
     FirstSpAttackLevel, SkillInheritNum, DnaExtractionNum, EvolutionNum, TargetRarityEvolutionNum, DnaRestoreNum, SaleNum, MissonClearNum,
     SuccessfulBidNum, QuickBidNum, UserRank, CommentEdit, KaijuBreakNum, TargetCompatibilityKaijuBreakNum, GeldaBreakNum,
     TargetCompatibilityGeldaBreakNum, ChallengeClearNum, UniqueSkillBootNum, SpAttackPlayNum, AvoidNum, GeldaSpAttackPlayNum,
     CriticalHitNum, EnemyBaseBreakNum, LibraryGetTheWork, GoToTheMarket, QuestClearNum_Period,
     MainQuestTargetCompatibilityKaijuBreakNum_Period, TowerLayerAreaNum, TargetQuestNotSupport, TargetCharaTeamEdit,
     TargetQuestCompatibilityNotUse, TargetQuestTurn, TargetQuestAllSurvive, TargetQuestTargetSeriesUseOnly, TargetQuestTargetSeriesNotUse,
     SkillEggGenerate, Num);
