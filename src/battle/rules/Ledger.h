// The battle's statistics: counted while it is fought, reported at its end.
#pragma once
#include "battle/BattleField.h"
#include "net/QuestEndParam.h"

struct Ledger {
    QuestEndParam m_QuestEndParam;
    DateTime m_StartTime;
    int m_EventBreakCount = 0;  // defeated enemies that an event counts

    void OnQuestEndParam_BattleStart();
    void OnQuestEndParam_BattleEnd(const BattleField& f);
    void OnDamage(const BattleField& f, const KaijuModel& kj, int damage);  // as asked for, not what was left to take
    void OnQuestEndParam_AttackResult(const BattleField& f, const AttackResult& result, const KaijuModel& def, bool isSp, bool isGsp,
                                      bool isRangeDamage);  // before the damage is dealt
    void OnQuestEndParam_AttackToStageObject(const BattleField& f, const KaijuModel& atk, const StageObject& obj, int damage);
    void OnQuestEndParam_BootSkill(const KaijuModel& kj, const DB::DBSkillEffect& skill);
};
bool IsEventBreakCountTarget(const BattleField& f, const KaijuModel& kj);
bool IsChallengeAchieved(u64 check);  // before this battle
