// The statistics of one battle. The battle counts, the requests that end it report.
#pragma once
#include <array>
#include "engine/Values.h"

struct QuestEndParam {
    std::array<u64, 5> m_KaijuBreakNum{}, m_GeldaBreakNum{};  // defeated enemies by CompatibilityType, the hero race apart
    u64 m_UniqueSkillNum = 0, m_SpAttackNum = 0, m_AvoidNum = 0, m_GeldaSpNum = 0, m_CriticalHitNum = 0;
    u64 m_EnemyBaseBreakNum = 0;
    u64 m_ClearTime = 0;  // whole seconds
    u64 m_TotalDamage = 0;
    bool m_IsAutoEnd = false;
    u64 m_Turn = 0;
    bool m_IsAllSurvive = false;
    u64 m_EventDamege = 0;  // dealt to the targets of a damage ranking
};
