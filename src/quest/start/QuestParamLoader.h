// Starts battles: of a quest or tower area, in the arena, or the one that was being fought when the program ended. It loads and
// checks what the battle needs, asks the server, fills the roster, writes the resume record and changes to the stage.
// What it holds about a battle is valid until the next one starts.
//
//     QuestParamLoader::I()->ChangeSceneByID(questId, {.isCleared = true});
//     ... IsStarting() turns false without a change of scene: the player was told, and stays where he is
#pragma once
#include "core/SingletonMonoBehaviour.h"
#include "masterdata/DBArena.h"
#include "quest/start/QuestOptions.h"
#include "units/BattleMode.h"

class BattleRoster;
class CharaData;
class QuestParamPfb;
namespace User {
class TeamData;
}

class QuestParamLoader : public SingletonMonoBehaviour<QuestParamLoader> {
    COMPONENT(QuestParamLoader, engine::Component)
    using eBattleMode = ::eBattleMode;
    struct ArenaParam {
        u64 m_MatchingUserId = 0;
        Shared<User::TeamData> m_PlayerTeamData, m_EnemyTeamData;
        u64 m_MatchNo = 0;
        bool m_IsTraining = false;  // no match: the server never hears of it
    };

    static std::string GetQuestIDString(u64 questID) { return PadLeft(questID, 11); }
    static std::string GetQuestFilePath(u64 questID) { return "DB/Quest/pfb_qst_" + GetQuestIDString(questID); }
    // At once: a new instance of a template that is built in, or on the device by now; or none.
    static engine::Ref<QuestParamPfb> DebugLoadQuestFile(u64 questID);

    void ChangeSceneByID(u64 questID, const QuestOptions& options = {});
    void ChangeSceneArena(ArenaParam arena, bool isNewArena);
    void ChangeSceneByRestore();    // the battle of the battle-resume record
    void PlayAgain(u32 boostRate);  // the last quest, with the same team
    // A battle of the developers' tools: the server never hears of it, and the roster is what they have placed.
    void TestChangeSceneByStagePath(const std::string& stagePath, eBattleMode mode = eBattleMode::Normal);
    bool IsStarting() const { return m_Run.IsRunning(); }  // up to the end of the old scene, or a refusal

    // ---- The current battle
    eBattleMode BattleMode() const { return m_BattleMode; }
    u64 BattleID() const { return m_BattleID; }
    u64 SupportUserID() const { return m_SupportUserID; }
    u64 TowerAreaID() const { return m_TowerAreaID; }  // 0 outside the tower
    u64 TowerFieldSkillID() const { return m_TowerFieldSkillID; }
    bool IsNewArena() const { return m_IsNewArena; }
    bool IsTraininMode() const { return m_IsTraininMode; }
    bool IsStartedFromRestore() const { return m_IsStartedFromRestore; }
    bool IsCleared() const { return m_IsCleared; }
    int RemainEnemyHP() const { return m_RemainEnemyHP; }                   // -1: nothing carries over
    const engine::Ref<QuestParamPfb>& GetParam() const { return m_Param; }  // none in the arena
    Row<DB::DBArenaStage> GetArenaStageParam() const { return m_ArenaStageParam; }
    Prop<u64> TestFieldSkillID;
    engine::Routine LeaveSettled();  // the server has the battle's result already: so the player is told

private:
    struct Start {
        u64 questId = 0;
        bool isRestore = false, isArena = false;
        QuestOptions options;
        ArenaParam arena;
        Shared<User::TeamData> team;
        int teamNo = -1;
    };
    void Begin(eBattleMode mode, bool isNewArena, bool isTraining, Start start);
    engine::Routine Run(Start start);
    engine::Routine UpdateAsync(Start start);
    engine::Wait<bool> LoadQuest(const Start& start, engine::Ref<QuestParamPfb>& quest);
    engine::Wait<bool> PrepareTeam(Start& start);
    engine::Wait<bool> RequestStart(const Start& start);
    engine::Wait<bool> Commit(const Start& start);
    engine::Wait<bool> FillRoster(const Start& start);
    static void FillFromTeam(BattleRoster& roster, const Start& start);
    void FillEnemies(BattleRoster& roster, const Start& start) const;
    static void SetTutorialTeam(BattleRoster& roster, const Start& start);
    void Charge(const Start& start) const;
    void SaveResumeRecord(const Start& start) const;
    std::string ArenaStagePath();
    engine::Routine LeaveToTitle(std::string message);

    engine::RoutineHandle m_Run;
    engine::Ref<QuestParamPfb> m_Param;
    eBattleMode m_BattleMode = eBattleMode::Normal;
    Row<DB::DBArenaStage> m_ArenaStageParam;
    u64 m_BattleID = 0, m_SupportUserID = 0, m_TowerAreaID = 0, m_TowerFieldSkillID = 0;
    bool m_IsCleared = false, m_IsNewArena = false, m_IsTraininMode = false, m_IsStartedFromRestore = false;
    int m_RemainEnemyHP = -1;
};
