// What a skill is made of. The numbers are stored in the skill tables.
#pragma once
#include "engine/Enum.h"

namespace Skill {

// The grade of a skill.
ENUM(Rarity, None = 0, Bronze, Silver, Gold, Num);

// The fifth digit from the right of a skill id.
ENUM(Type, None = 0, Common, Unique, Leader, SpAttack, Secret, Field, Combination, Num);

ENUM(Category, None = 0, Good, Bad, Num);

// When in the battle an effect is checked.
ENUM(Timing, None = 0, BattleStart, TurnStart, TurnEnd, PhaseStartSelf, PhaseStartOther, PhaseStart, PhaseEndSelf, PhaseEndOther, PhaseEnd,
     WaitSelect, FinishAction, AttackBefore, AttackAfter, GeldaSpAfter, KaijuBreak, ObjectBreak, SkillAfter, KaijuHPChange, KaijuRevival,
     ObjectAttackAfter, ManualOnMove, GRXQTESpeedAfter, GRXQTEAttackAfter, GRXQTECommandAfter, BootOtherSkillSelf,
     AppearAsReinforcementSelf, Num);

// What limits how often an effect boots.
ENUM(TriggerNum, None = 0, Unlimited, Count, CountAtTurn, CountAtPhase, OnSuccessCount, OnSuccessCountAtTurn, OnSuccessCountAtPhase,
     CountManualSelect, Num);

// How long an effect lasts.
ENUM(EffectTime, None = 0, Always, Count, AttackCount, AbsorbCount, DamageCount, AttackScene, BreakCount, HpValueOver, HpValueUnder, Turn,
     PlayerPhaseEnd, EnemyPhaseEnd, Move, NormalAttackCount, SpAttackCount, AbsorbNormalAttackCount, AbsorbSpAttackCount, AliveBootChar,
     AbsorbNormalSpCounterAttackCount, WholeNormalSpAttackCount, Num);

// How an amount applies: added, in 1/10000 of the value, or so with a minimum change.
ENUM(EffectValueType, None = 0, Value, Rate, RateWithMinimum, Num);

// When a unit on automatic play uses a manual skill, and which of several.
ENUM(AutoType, NoBoot = 0, TurnRepeat, TurnOnly, Num);
ENUM(AutoParamType1, RandomAll = 0, RandomWithCancel, OrderID, Num);

// On what condition an effect boots.
ENUM(Condition, None = 0, Always, Leader, HpRateOver, HpRateUnder, OnHpRateUnder, PlayerMemberNumOver, PlayerMemberNumUnder,
     OnPlayerMemberNumUnder, EnemyMemberNumOver, EnemyMemberNumUnder, OnEnemyMemberNumUnder, HpRecovery, SpPointUp, ParamUp, ParamDown,
     StatusAilment, AdjoinPlayerChar, AdjoinEnemyChar, Wait, ActionEnd, ShortRangeAtk, LongRangeAtk, NormalAtk, SpAtk, GeldaSpAtk,
     AllyShortRangeAtk, AllyLongRangeAtk, AllyNormalAtk, AllySpAtk, EnemyWeakAttribute, SpecificCharAtk, SpecificRaceAtk,
     AllySpecificCharAtk, AllySpecificRaceAtk, AbsorbShortRangeAtk, AbsorbLongRangeAtk, AbsorbNormalAtk, AbsorbAttributeNormalAtk,
     AbsorbSpAtk, AbsorbAttributeSpAtk, AbsorbAttributeNormalSpAtk, AbsorbGeldaSpAtk, AllyAbsorbShortRangeAtk, AllyAbsorbLongRangeAtk,
     AllyAbsorbNormalAtk, AllyAbsorbSpAtk, AbsorbSpecificCharAtk, AbsorbSpecificRaceAtk, AllyAbsorbSpecificCharAtk,
     AllyAbsorbSpecificRaceAtk, AllyBreak, EnemyBreak, ObstacleBreak, Evasion, Guard, Counter, AllyEnemyBreak, AllyObstacleBreak,
     AllyEvasion, AllyGuard, AllyCounter, EnemyEvasion, EnemyGuard, EnemyCounter, AllyEnemyEvasion, AllyEnemyGuard, AllyEnemyCounter, Turn,
     RepeatTurn, Death, EvenTurn, OddTurn, AttackTypeNormalAtk, AbsorbAttackTypeNormalAtk, SpecificCharSpAtk, SpecificRaceSpAtk,
     AbsorbSpecificCharSpAtk, AbsorbSpecificRaceSpAtk, AllyAbsorbSpecificCharSpAtk, AllyAbsorbSpecificRaceSpAtk, EnemyObstacleBreak,
     WeakAttributeNormalAtk, WeakAttributeSpAtk, WeakAttributeNormalSpAtk, CompatibilityNormalAtk, CompatibilitySpAtk,
     CompatibilityNormalSpAtk, AbsorbCompatibilityNormalAtk, AbsorbCompatibilitySpAtk, AbsorbCompatibilityNormalSpAtk, UnderStatusAilment,
     SpecificCharNormalSpAtk, SpecificRaceNormalSpAtk, AbsorbSpecificCharNormalSpAtk, AbsorbSpecificRaceNormalSpAtk, OnRevivalSelf,
     OnRevivalAlly, OnRevivalEnemy, DeathToAlly, DeathToEnemy, DeathByAlly, DeathByEnemy, AbsorbNormalSpAtk, AllyLeaderAbsorbNormalAtk,
     AllyLeaderAbsorbSpAtk, AllyLeaderAbsorbNormalSpAtk, AllySpecificCharAbsorbNormalAtk, AllySpecificCharAbsorbSpAtk,
     AllySpecificCharAbsorbNormalSpAtk, MemberNumEnemyMoreThanPlayer, MemberNumPlayerMoreThanEnemy, MemberNumEnemyEqualPlayer,
     StatusAilmentNormalAtk, StatusAilmentSpAtk, StatusAilmentNormalSpAtk, SpecificCharPlayerMember, SpecificCharEnemyMember,
     SpecificCharGeldaSpAtk, AllyDeathSpecificChar, AllyDeathSpecificRace, EnemyDeathSpecificChar, EnemyDeathSpecificRace, HitNormalAtk,
     HitSpAtk, HitNormalSpAtk, SpecificRaceEnemyMemberNumOver1, SpecificRaceEnemyMemberNumOver2, SpecificRaceEnemyMemberNumOver3,
     SpecificRaceEnemyMemberNumOver4, SpecificRaceEnemyMemberNumOver5, NoSpecificCharPlayerMember, NoSpecificCharEnemyMember,
     NormalAtkWithoutHitCheck, SpAtkWithoutHitCheck, NormalSpAtkWithoutHitCheck, GeldaSpAtkWithoutHitCheck, AbsorbDirectSpAtk,
     AbsorbAttributeDirectSpAtk, AbsorbSpecificCharDirectSpAtk, AbsorbSpecificRaceDirectSpAtk, AbsorbCompatibilityDirectSpAtk,
     AdjoinAllyAbsorbNormalAtkN, AdjoinAllyAbsorbSpAtkN, AdjoinAllyAbsorbNormalSpAtkN, SelfSurrogate, AllySurrogate, EnemySurrogate,
     AllyCollectAtkTarget, EnemyCollectAtkTarget, CollectAtkTargetNormalAtk, CollectAtkTargetSpAtk, CollectAtkTargetNormalSpAtk,
     EnemyLeaderCompatibility, AllyLeaderCompatibility, AbsorbSpecificCharDirectGeldaSpAtkWithHitCheck,
     AbsorbSpecificCharDirectGeldaSpAtkWithoutHitCheck, SpecificCharPlayerMemberMulti, SpecificCharEnemyMemberMulti, NormalSpAtk,
     UserNormalSpAtk, CpuNormalSpAtk, AbsorbStatusAilmentNormalSpAtk, AllyAbsorbStatusAilmentNormalSpAtk, ObstacleExist, ObstacleAttack,
     ObstacleBreakN, AllyObstacleBreakN, EnemyObstacleBreakN, CompatibilityPlayerMemberOr, CompatibilityEnemyMemberOr,
     CompatibilityPlayerMemberAnd, CompatibilityEnemyMemberAnd, TurnPlayerMemberNumOver, TurnPlayerMemberNumUnder, TurnEnemyMemberNumOver,
     TurnEnemyMemberNumUnder, SpecificCharEnemyLeader, SpecificCharAllyLeader, CompatibilityPlayerMemberAndLeader,
     CompatibilityEnemyMemberAndLeader, AllyAttributeNormalAtk, AllyAttributeSpAtk, EnemyAttributeNormalAtk, EnemyAttributeSpAtk,
     SelfSurrogateAllyCompatibility, AllySpecificCharNormalAtk, AllySpecificCharSpAtk, AllySpecificCharNormalSpAtk,
     AttributeEnemyMemberNumOver1, AttributeEnemyMemberNumOver2, AttributeEnemyMemberNumOver3, AttributeEnemyMemberNumOver4,
     AttributeEnemyMemberNumOver5, NoSummonedCharMine, NoSummonedCharAlly, DeathSummonedCharMine, DeathSummonedCharAlly,
     SameSpecificCharAtk, SameSpecificCharSpAtk, SameSpecificCharNormalSpAtk, AllyNormalAtkLeader, AllySpAtkLeader, AllyNormalSpAtkLeader,
     AllyDeathSpecificCharLeader, AllyDeathSpecificRaceLeader, EnemyDeathSpecificCharLeader, EnemyDeathSpecificRaceLeader,
     SpecificIdPlayerMemberMulti, SpecificIdEnemyMemberMulti, OnAndAfterTurn, TurnPlayerSeries, TurnEnemySeries, NotLeader,
     NormalAtkToEnemyLeader, SpAtkToEnemyLeader, NormalSpAtkToEnemyLeader, DeathMulti, AllyDeathSpecificId, EnemyDeathSpecificId,
     MovabilityOver, MovabilityUnder, SpecificRacePlayerMemberNumOver1, SpecificRacePlayerMemberNumOver2, SpecificRacePlayerMemberNumOver3,
     SpecificRacePlayerMemberNumOver4, SpecificRacePlayerMemberNumOver5, SpecificRacePowerPlayerMemberMulti,
     SpecificRaceTechniquePlayerMemberMulti, SpecificRaceSpeedPlayerMemberMulti, SpecificRaceNothingPlayerMemberMulti, AllyBreakByEnemy,
     MovabilityUnderNormalAtk, MovabilityUnderSpAtk, MovabilityUnderNormalSpAtk, AbsorbStatusAilmentNormalAtk, AbsorbStatusAilmentSpAtk,
     TurnPlayerSpecificChar, TurnEnemySpecificChar, OnAndAfterTurnMemberNumEnemyMoreThanPlayer, OnAndAfterTurnMemberNumPlayerMoreThanEnemy,
     OnAndAfterTurnMemberNumEnemyEqualPlayer, WaitWithoutMove, AllyDeathCountOver, EnemyDeathCountOver, HpValueOver, HpValueUnder, Arena,
     CriticalNormalAtk, CriticalSpAtk, CriticalNormalSpAtk, SpRateOverNormalAtk, SpRateOverSpAtk, SpRateOverNormalSpAtk,
     AbsorbMovabilityOverNormalAtk, AbsorbMovabilityOverSpAtk, AbsorbMovabilityOverNormalSpAtk, AttackRangeEnemyMemberNumOverN,
     AttackRangeEnemyMemberNumUnderN, HpRateXXXtoYYY, AllyGenerationAbsorbNormalAtk, AllyGenerationAbsorbSpAtk,
     AllyGenerationAbsorbNormalSpAtk, GenerationPlayerMemberMultiLeader, PlayerMemberNumEqual, EnemyMemberNumEqual, MostAttackTypePlayer,
     MostAttackTypeEnemy, AttackTypePlayerMemberMulti, AttackTypeEnemyMemberMulti, AllyLeaderNormalAtk, AllyLeaderSpAtk,
     AllyLeaderNormalSpAtk, SpecificCharPlayerMemberNumEqual1, SpecificCharPlayerMemberNumEqual2, SpecificCharPlayerMemberNumEqual3,
     SpecificCharPlayerMemberNumEqual4, SpecificCharPlayerMemberNumEqual5, UserCharDeath, CpuCharDeath, Num);

// Whom an effect reaches.
ENUM(Target, None = 0, Mine, MineOtherAlly, PlayerTeam, EnemyTeam, AtkTargetChar, AtkChar, EvasionChar, GuardChar, CounterChar,
     AdjoinPlayerChar, AdjoinEnemyChar, AdjoinAllChar, AttackTypePlayer, AttackTypeEnemy, AttackTypeAll, AttackAttributePlayer,
     AttackAttributeEnemy, WeakAttributePlayer, WeakAttributeEnemy, CompatibilityPlayer, CompatibilityEnemy, RacePlayer, RaceEnemy,
     JustNowDeadPlayer, AdjoinPlayerCharN, AdjoinEnemyCharN, AdjoinAllCharN, AdjoinCompatibilityPlayerChar, AdjoinCompatibilityEnemyChar,
     StatusAilmentPlayer, StatusAilmentEnemy, CharaKindPlayer, CharaKindEnemy, RandomEnemy, RandomAllyWithoutPlayer, RandomAllyWithPlayer,
     RandomWholeWithoutPlayer, RandomWholeWithPlayer, RandomEnemyWithoutAtkChar, AtkTargetCharDead, HpRateUnderEnemy,
     HpRateUnderAllyWithoutPlayer, HpRateUnderAllyWithPlayer, HpRateUnderWholeWithoutPlayer, HpRateUnderWholeWithPlayer, HpUnderEnemy,
     HpUnderAllyWithoutPlayer, HpUnderAllyWithPlayer, HpUnderWholeWithoutPlayer, HpUnderWholeWithPlayer, SurrogateChar,
     AffectedSpecificEffectEnemy, AffectedSpecificEffectPlayer, AdjoinAtkTargetEnemyN, AdjoinAtkTargetAllyN, AdjoinAtkTargetWholeCharN,
     AdjoinCompatibilityPlayerCharN, AdjoinCompatibilityEnemyCharN, AdjoinCompatibilityAllCharN, AllChar, SpAttackAttributePlayer,
     SpAttackAttributeEnemy, SpAttackAttributeAllChar, NormalSpAtkAttributePlayer, NormalSpAtkAttributeEnemy, NormalSpAtkAttributeAllChar,
     DefeatedBy, AllyLeader, EnemyLeader, MinParamPlayer, MinParamEnemy, MaxParamPlayer, MaxParamEnemy, SeriesPlayer, SeriesEnemy,
     SeriesAll, AdjoinObjectN, NormalSpAtkAttributeAllyWithoutPlayer, NormalSpAtkAttributeWholeWithoutPlayer, GRXQTE_WinnerChar,
     GRXQTE_WinnerSide, GRXQTE_LoserChar, GRXQTE_LoserSide, SameCharaKindPlayer, SameCharaKindEnemy, CompatibilityRacePlayer,
     CompatibilityRaceEnemy, SameCompatibilityEnemyAsDefeatTargetChar, GenerationPlayer, GenerationEnemy, GenerationAll, DebufParamPlayer,
     DebufParamEnemy, AdjoinAtkCharEnemyN, HpUnderRaceEnemy, HpUnderRaceAllyWithoutPlayer, HpUnderRaceAllyWithPlayer,
     HpUnderRaceWholeWithoutPlayer, HpUnderRaceWholeWithPlayer, Num);

// What an effect does.
ENUM(Effect, None = 0, HpMax, HpRecovery, LongRangeAtk, ShortRangeAtk, SpAtk, Attack, GeldaSpAtk, LongRangeDef, ShortRangeDef, Defense,
     Luck, HitRate, EvasionRate, AttackRange, MoveValue, SpPoint, GeldaSpPoint, Guard, Counter, HpDrain, HpSteal, Seal, Knockback, Capture,
     Exp, Money, DamageDirect, DamageUp, DamageDown, NotAtkTarget, CollectAtkTarget, Revival, SkillDisable, StatusAilment,
     ResistStatusAliment, SpPointRate, GeldaSpPointRate, Copy, QuickCounter, GroundChange, ExtendEffectTime, MoveThrough, MoveBlock, Warp,
     BootOtherEffect, ChangeSpAttackRange, MetamorphosisPlayer, MetamorphosisQuestEnemy, Immortal, SpPointDrain, Surrogate,
     CureStatusAilment, CureSeal, ResistSeal, SkillEffectInvalidation, Summon, ChangePlayerSide, ActionCount, InactiveCommonSkill,
     ChangeParamRef, SkillEffectCancel, ChangeWeakAttribute, LimitDebuf, ChangeBGM, SkipGeldaSpInOutScene, InactiveLeaderSkill,
     GRXQTE_Speed, GRXQTE_Attack, GRXQTE_Command, GRXQTE_FinalRound, BootOtherSkill, BootFieldSkill, DisableMove, AbsoluteEvasion,
     NoExplosionAtDeath, Num);

// Further numbers that effects carry, and what the battle keeps of them.
ENUM(SummonType, Summon = 0, Alternation, MorvDummy, SupportMonster, SuperCombo, Reinforcement, Num);
ENUM(SealCategory, None = 0, Move, Skill, Guard, Counter, Recovery, RevivalBoot, RevivalAffect, SpAttack, Surrogate, NormalSpAttack,
     NormalAttack, Num);
ENUM(TargetParam, None = 0, NormalAttack, SpAttack, DefenseSL, Avoid, HitRate, Luck, AtkDefAvdHitLuck, HpSpAtkDefAvdHitLuck, Hp, Num);
ENUM(WarpDestination, None = 0, AdjacentAtkChar, AdjacentAtkTargetChar, AdjacentRandomEnemy, AdjacentRandomPlayer, AdjacentMinimumHpEnemy,
     AdjacentMinimumHpPlayer, RandomPlace, DamageLargestEnemy, DamageLeastEnemy, AdjacentMaximumHpCapacityEnemy,
     AdjacentMaximumDefensePlayer, Num);
ENUM(DamageAdjustRangeType, PlusMinus0 = 0, PlusMinus5, PlusMinus10, PlusMinus15, PlusMinus20, PlusMinus25, PlusMinus30, PlusMinus35,
     PlusMinus40, Num);
ENUM(MetamorphosisType, Default = 0, Strengthen, ChangeSpec, Num);
ENUM(ChangeSpAttackRangeType, None = 0, Order, Random, Num);
ENUM(ChangeParamRefType, Default = 0, SpAttack, Num);
ENUM(CounterType, Default = 0, IgnoreRange, Num);
ENUM(NotAtkTargetType, Default = 0, Absolute, Num);
ENUM(AttractType, None = -1, Attract, NonAttract, Num);
ENUM(UniqueSkillStep, None = -1, Normal, Upgrade, Awakening, Num);
ENUM(GRXQteType, SpeedBattle = 0, AttackBattle, CommandBattle, Num);

}  // namespace Skill
