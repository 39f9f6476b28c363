// What the attack panel shows of one of those involved.
#pragma once
#include <string>

#include "engine/Enum.h"
#include "masterdata/enums/Chara.h"
#include "masterdata/enums/PlayerSide.h"

namespace UIBattle {

struct UIAttackEstimateData {
    MEMBER_ENUM(ESTIMATE_KIND, NONE = -1, ATTACK, NO_REACTION, GUARD, COUNTER, NUM)
    u64 m_ID = 0;                    // the kaiju's record, for its icon
    std::string m_NickName, m_Mark;  // "E2"
    int m_Level = 1;
    CompatibilityType m_CompatibilityType = CompatibilityType::None;
    std::string m_ExtraPath;  // a picture in place of the icon
    ESTIMATE_KIND m_PredictionKind = ESTIMATE_KIND::NO_REACTION;
    ::PlayerSide m_PlayerSide = PlayerSide::Player;  // on which side of the panel it is shown
    int m_MemberIndex = 0;                           // its place on its half's panel
    int m_HitRate = 100, m_HitRateAdjShortRange = 0, m_HitRateAdjSpAttack = 0, m_HitRateAdjContinuousAttackedCount = 0;  // percent
    int m_ContinuousAttackedCount = 0;  // this attack included
    int m_SkillRate = 0;                // percent: of its guard or counter
    int m_HitDamage = 0, m_CounterDamage = 0;
    int m_Hp = 0, m_Hp_Max = 0;
};

}  // namespace UIBattle
