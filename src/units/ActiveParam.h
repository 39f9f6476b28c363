// One skill effect that acts on a unit in battle, and how any effect changes a number.
#pragma once
#include "engine/Object.h"
#include "engine/Values.h"
#include "masterdata/DBSkill.h"
#include "masterdata/enums/PlayerSide.h"

class KaijuModel;
namespace KaijuStatus {
class Status;
}

namespace Skill {

class ActiveParam {
public:
    static constexpr int RemainTurn_PhaseEnd = 10000;

    ActiveParam(Row<DB::DBSkillEffect> data, const engine::Ref<KaijuModel>& bootChr, bool isOwn);

    Row<DB::DBSkillEffect> m_SkillData;
    engine::Ref<KaijuModel> m_BootChr;  // whose skill it is; may be none
    PlayerSide m_BootPlayerSide;        // Num without one
    Text m_SpName;                      // of a special attack's effect: its name
    bool IsOwn;                         // from the unit's own skill
    bool IsNoEfficacy = false;          // the last update found nothing that it could do
    bool IsUsed = false;                // more maximum HP has raised the HP once
    bool IsReservedRevival = false;     // given to a dead unit that waits for its revival
    // Turns left. 0: over; -1: until something else ends it; RemainTurn_PhaseEnd: until a phase ends.
    int m_RemainTurn = 0;
    static int FirstRemainTurn(const DB::DBSkillEffect& data);

    // Attacks made and received while it acts. The updates answer true when they have ended it.
    int WholeAttackSceneCount = 0, NormalAttackCount = 0, SpAttackCount = 0;
    int AbsorbNormalAttackCount = 0, AbsorbSpAttackCount = 0, AbsorbCounterAttackCount = 0;
    int AttackCount() const { return NormalAttackCount + SpAttackCount; }
    int AbsorbAttackCount() const { return AbsorbNormalAttackCount + AbsorbSpAttackCount; }
    bool UpdateAttackCount(bool isSp, bool isCounter);
    bool UpdateAttackedCount(bool isSp, bool isCounter, bool isGsp);
    bool UpdateWholeAttackSceneCount(bool isGsp);

    // ---- Amounts. limitZero: the result is not below 0.
    static void AddSkillEffectValue(const DB::DBSkillEffect& skill, int& target, bool limitZero);
    static void AddSkillEffectValue(const DB::DBSkillEffect& skill, int& target, int input,
                                    bool limitZero);  // as much as it adds to the input
    static int GetAddSkillEffectValue(const DB::DBSkillEffect& skill, int input, bool limitZero);
    static void LimitSkillEffectValue(const DB::DBSkillEffect& skill, int& target, int input,
                                      bool limitZero);  // a floor taken of the input

    // Lets all active effects act on the unit's stats, which hold their default values before.
    static void UpdateSpec(KaijuStatus::Status& stat);

private:
    bool EndAt(int count);
};

}  // namespace Skill
