#include "net/BattleCounters.h"

#include "masterdata/enums/MissionCategory.h"
#include "net/QuestEndParam.h"
#include "net/Records.h"

List<Shared<webif::common::mission_info_t>> CountersOf(const QuestEndParam& battle, bool isQuest) {
    using enum MissionCategory;
    List<Shared<webif::common::mission_info_t>> counters;
    auto add = [&](MissionCategory category, u64 reference, u64 value) {
        if (value != 0) AddRecord(counters) = {static_cast<u64>(Idx(category)), reference, value};
    };
    u64 kaijus = 0, geldas = 0;
    for (u64 type = 1; type < battle.m_KaijuBreakNum.size(); ++type) {  // units of no type count nowhere
        u64 kaiju = battle.m_KaijuBreakNum[type], gelda = battle.m_GeldaBreakNum[type];
        add(TargetCompatibilityKaijuBreakNum, type, kaiju);
        if (isQuest) add(MainQuestTargetCompatibilityKaijuBreakNum_Period, type, kaiju);
        add(TargetCompatibilityGeldaBreakNum, type, gelda);
        kaijus += kaiju;
        geldas += gelda;
    }
    add(TargetQuestTurn, battle.m_Turn, battle.m_Turn != 0);
    add(KaijuBreakNum, 0, kaijus);
    add(GeldaBreakNum, 0, geldas);
    add(UniqueSkillBootNum, 0, battle.m_UniqueSkillNum);
    add(SpAttackPlayNum, 0, battle.m_SpAttackNum);
    add(AvoidNum, 0, battle.m_AvoidNum);
    add(GeldaSpAttackPlayNum, 0, battle.m_GeldaSpNum);
    add(CriticalHitNum, 0, battle.m_CriticalHitNum);
    add(EnemyBaseBreakNum, 0, battle.m_EnemyBaseBreakNum);
    add(TargetQuestAllSurvive, 0, battle.m_IsAllSurvive);
    return counters;
}

u64 MostOf(MissionCategory category) {
    using enum MissionCategory;
    constexpr u64 ManyEnemies = 30, ManyBlows = 200;  // the longest battles stay below it
    switch (category) {
        case TargetQuestTurn:
        case TargetQuestAllSurvive: return 1;
        case TargetCompatibilityKaijuBreakNum:
        case MainQuestTargetCompatibilityKaijuBreakNum_Period:
        case TargetCompatibilityGeldaBreakNum:
        case KaijuBreakNum:
        case GeldaBreakNum:
        case EnemyBaseBreakNum: return ManyEnemies;
        case UniqueSkillBootNum:
        case SpAttackPlayNum:
        case AvoidNum:
        case GeldaSpAttackPlayNum:
        case CriticalHitNum: return ManyBlows;
        default: return 0;
    }
}
