// The kinds of items, and how they are sold.
#pragma once
#include "engine/Enum.h"
#include "masterdata/enums/RewardType.h"

ENUM(ItemType, None = 0, ExpCapsule, UniversalUpgrade, StaminaRecovery, BpRecovery, LvLimitBreak, SpAttackUpgrade, AttributeDna,
     UniversalDna, GeldaSpAttackUpgrade, KaijuCoin, FrameExpansion, UserExp, UniqueSkillUpgrade, DnaQuestNumRecovery,
     StaminaRecovery_FixedValue, Trade, EggShell, Other, Num);
ENUM(ExpCapsuleSize, None = 0, S, M, L, XL, XXL, Num);
ENUM(ItemRarity, None = 0, Normal, Rare_01, Rare_02, Rare_03, Rare_04, Rare_05, Num);
ENUM(ItemFrameColor, White = 0, Green, Red, Purple, Num);

ENUM(CostKind, None = 0, Currency, Money, Item, Dna, Num);  // Currency is the paid one, Money is gold
ENUM(ProductKind, None = 0, Item, Recovery, Other, Num);    // the tab of the shop
ENUM(PackageType, None = 0, Base, FirstLimited, Day30, UserRankClear, LimitedTime, WeekLimited, MonthLimited, CountLimited, Num);
ENUM(DeviceType, iOS = 1, Android);
