// Which skill acts when, on whom. At each moment of a battle the flow calls one CheckSkillBoot_*; the effects that boot are given
// to their targets at once and queue up in m_SkillBootChrList, to be shown one after another.
//
//     skills.CheckSkillBoot_TurnChange();
//     ... the flow shows what m_SkillBootChrList holds, then calls CheckSkillBoot_AfterTriggerSkill
//
// Lasting effects act each time a unit's stats are made anew, so when checks happen is a rule: call each from one place.
#pragma once
#include <deque>

#include "battle/rules/Ledger.h"
#include "engine/Routine.h"

class BattleSkills {
public:
    using Timing = Skill::Timing;
    using Condition = Skill::Condition;
    // onChecked: the hero's gauge takes up what skills have given.
    BattleSkills(BattleField& field, Ledger& ledger, std::function<void()> onChecked);

    // ---- What has booted
    std::deque<SkillBootCharacters> m_SkillBootChrList;
    std::optional<std::vector<SkillBootCharacters>> m_SkillBootChrInsertList;  // while a skill boots another: those go first
    std::vector<SkillAfterSkill> m_SkillAfterSkillTargetList;

    // ---- The attack around it
    engine::Ref<KaijuModel> m_SkillAttackChar, m_SkillAttackTargetChar;
    KaijuList m_SkillAttackRangeDamageCharList;  // hit besides
    SKILL_TARGET_FILTER m_SkillTargetFilter = SKILL_TARGET_FILTER::NORMAL;
    bool m_IsRangeDamageBootCheckBegin = false;
    int m_BreakObjectCount = 0;  // stage objects broken by the current action
    void SetRangeDamagedStatus(const KaijuList& rangeDamagedList);

    // ---- The moments of a battle (BattleSkills_Moments.cpp)
    void CheckSkillBoot_BattleStart();
    void CheckSkillBoot_TurnChange();
    void CheckSkillBoot_PhaseStart(const engine::Ref<KaijuModel>& curChr);
    void CheckSkillBoot_PhaseEnd(bool isTurnEnd);
    void CheckSkillBoot_WaitSelect(const engine::Ref<KaijuModel>& curChr, bool clearList);
    void CheckSkillBoot_AttackToObject(const engine::Ref<KaijuModel>& curChr, int breakCount);
    void CheckSkillBoot_PopNPC(const engine::Ref<KaijuModel>& kj);
    void CheckSkillBoot_LeaderAndFieldSkillForPopNPC(const KaijuList& targetList);
    void CheckSkillBoot_ManualOnMove(const engine::Ref<KaijuModel>& curChr, Row<DB::DBSkillEffect> targetSkill);
    void CheckSkillBoot_ChangeParamRef(const engine::Ref<KaijuModel>& curChr);
    void CheckSkillBoot_Metamorphosis(const engine::Ref<KaijuModel>& before, const engine::Ref<KaijuModel>& after);
    void CheckSkillBoot_Summon(const engine::Ref<KaijuModel>& newChr);
    void CheckSkillBoot_FieldSkill(u64 fieldSkillID);  // 0: the battle's own
    void CheckSkillBoot_AfterTriggerSkill();
    std::vector<Row<DB::DBSkillEffect>> GetManualSkillList(const KaijuModel& curChr, Timing timing) const;

    // ---- Around an attack (BattleSkills_Attack.cpp)
    void CheckSkillBoot_BeforeAttack1(const engine::Ref<KaijuModel>& atk, const engine::Ref<KaijuModel>& def, bool isSp, bool isGsp);
    void checkSkillBoot_BeforeAttack2_Common(const AttackResult& result, const engine::Ref<KaijuModel>& atk,
                                             const engine::Ref<KaijuModel>& def);
    void CheckSkillBoot_AfterSpAttackBegin();
    void checkSkillBoot_RangeDamagedCommon(const AttackResult& result, const engine::Ref<KaijuModel>& enemy);
    void checkSkillBoot_AfterSpAttackCommon(const AttackResult& result, const engine::Ref<KaijuModel>& player,
                                            const engine::Ref<KaijuModel>& enemy);
    engine::Routine Seq_CheckSkillBoot_AfterNormalAttack(AttackResult result, AttackResult counterResult, engine::Ref<KaijuModel> player,
                                                         engine::Ref<KaijuModel> enemy);
    engine::Routine Seq_CheckSkillBoot_AfterSpAttack(AttackResult result, engine::Ref<KaijuModel> player, engine::Ref<KaijuModel> enemy);
    engine::Routine Seq_CheckSkillBoot_AfterGeldaSpAttack(AttackResult result, engine::Ref<KaijuModel> player,
                                                          engine::Ref<KaijuModel> enemy);

    // ---- What many moments share (BattleSkills_Common.cpp)
    bool checkSkillBoot(const engine::Ref<KaijuModel>& bootChr, Timing timing, Condition cond, int condValue, bool isHit = true);
    void checkSkillBoot_StatusCommon(const engine::Ref<KaijuModel>& player, Timing timing);  // none: all
    void checkSkillBoot_DeadCheckCommon(const KaijuList& targetList, const engine::Ref<KaijuModel>& atk);
    void checkSkillBoot_FinishAction(const engine::Ref<KaijuModel>& curChr, bool clear);
    void checkSkillBoot_BreakObject(const engine::Ref<KaijuModel>& curChr, int breakCount);
    void checkSkillBoot_HPChangeCommon(bool clear);
    void checkSkillRemove_AfterAttack_Common(bool isGsp);
    void UpdateStatusAilmentBitsAll();
    void CheckReserveSpAttackUI(const engine::Ref<KaijuModel>& kj, bool enableBefore);

    // ---- Field skills, mini-games (BattleSkills_Special.cpp)
    const std::optional<FieldSkillParam>& GetFieldSkillParam() const { return m_FieldSkillParam; }
    void ForgetFieldSkill() { m_FieldSkillParam.reset(); }
    std::map<Skill::GRXQteType, GRXQTEResult> m_GRXQTEResults;
    void SelectGRXQTEPlayer(const engine::Ref<KaijuModel>& bootChr, engine::Ref<KaijuModel>& chr1p, engine::Ref<KaijuModel>& chr2p) const;
    void CreateGRXQTEResult(Skill::GRXQteType qteType, PlayerSide winnerSide);
    void AddSkipGeldaSpInOutSceneTarget(u64 id);
    bool IsSkipGeldaSpInOutSceneTarget(u64 id) const;

private:
    struct Check;
    // One check (BattleSkills_Boot.cpp): of one unit's skills, or of everybody's.
    struct Options {
        const KaijuList* forceTargetList = nullptr;  // the candidates, instead of all units
        const KaijuList* ignoreList = nullptr;       // never a target
        bool isHit = true, includeBootChrInFriend = true;
    };
    bool checkSkillBootSub(const engine::Ref<KaijuModel>& bootChr, Timing timing, Condition cond, int condValue, const Options& options);
    void Apply(SkillBootCharacters& boot, const KaijuList& candidates,
               const Options& options);  // to its targets (BattleSkills_Targets.cpp)
    bool checkSkillBoot_Field(Timing timing, Condition cond, int condValue);

    BattleField& m_Field;
    Ledger& m_Ledger;
    std::function<void()> m_OnChecked;
    std::map<PlayerSide, TeamSkillInfo> m_TeamSkillInfo;  // by half
    std::optional<FieldSkillParam> m_FieldSkillParam;
    std::vector<u64> m_SkipGeldaSpInOutSceneTargetIdList;
};
