// The guided tutorial: short scripts that screens start at fixed moments. It knows which are done, plays one at a
// time, lets script and screen hand control to each other, and stores the progress.
//
// A screen asks for its own piece and goes on as usual when that is not due. Most pieces point at one button and end with
// a tap on it:
//
//     if (co_await TutorialMgr::I()->Guide(OUTGAME_STEP::BeginnerMissionStart, "MissionBtn", button)) OpenMissions();
//
// In others script and screen take turns:
//
//     if (TutorialMgr::I()->PlayOutGameStep(OUTGAME_STEP::LaboStrength)) {
//         TutorialMgr::I()->AddCursorPos("BaseFrame", button);   // after the request, which empties the list
//         ... while it plays: WaitCommandIndex() names the wait point to answer, WaitCommandEnd() answers it
//     }
//
// It plays until the progress is stored. When the server refuses that, it plays on until the title has replaced the screen.
#pragma once
#include <map>
#include <vector>

#include "core/SingletonMonoBehaviour.h"
#include "core/TState.h"
#include "engine/Routine.h"
#include "masterdata/enums/TutorialStep.h"

template <class T>
class SimpleComponent;
namespace CommandScript {
class CommandScriptCtrl;
}

class TutorialMgr : public SingletonMonoBehaviour<TutorialMgr> {
    COMPONENT(TutorialMgr, engine::Component)
    MEMBER_ENUM(STATE, IDLE = 0, LOADING, PLAYING, SAVING, NUM)
    MEMBER_ENUM(BATTLE_STEP, None = -1, FirstBattleStart, FirstBattleMain, SecondBattleStart, SecondBattleMain, GeldaSpBattleMain, Num)
    MEMBER_ENUM(MARKET_STEP, None = -1, Start, Limited, Hall, Register, Num)
    MEMBER_ENUM(OUTGAME_STEP, None = -1, Start, TeamEdit_Start, TeamEdit_ToTeamEditTop, TeamEdit_MemberSelect, TeamEdit_ListInSelect,
                TeamEdit_LeaderSelect, TeamEdit_LeaderSelectFinish, TeamEdit_LSkilCheck, TeamEdit_End, QuestButton,
                ChallengeMainQuest_Start, ChallengeMainQuest_InQuestSelect, ChallengeMainQuest_InDifficulity, ChallengeMainQuest_InSupport,
                ChallengeMainQuest_InTeamSelect, LaboStart, LaboStrength, LaboEvolution, BeginnerMissionStart, BeginnerMissionMain,
                GeldaSpCreate_Start, GeldaSpCreate_LaboHome, GeldaSpCreate_BaseSelect, GeldaSpCreate_PieceSelect, GeldaSpCreate_StartCreate,
                GeldaSpCreate_End, GeldaSpTeamEdit_Start, GeldaSpTeamEdit_CharaDataTop, GeldaSpTeamEdit_TeamEdit,
                GeldaSpTeamEdit_ListInSelect, GeldaSpTeamEdit_End, Num)
    MEMBER_ENUM(WINDOW_STEP, None = -1, Chara_OwnList, Chara_Detal, Chara_Library, Market_Beginner, Market_WaitCancel, Market_Watch,
                Market_Reserve, Market_General, Market_Limited, Quest_Support, Quest_Material, Quest_Dna, Quest_GeldaAdvent, Quest_Advent,
                Quest_NewChara, Quest_Factor, Battle_BaseAttack, Battle_Skill, Battle_Compatibility, Battle_Friend, Battle_ArenaStart,
                Labo_SkillTakeOver, Labo_StrengthenSkill, Labo_StrengthenSp, Labo_CharaSale, Labo_DnaExtraction, Labo_DnaRestore,
                Labo_Evolution, Labo_ParameterBoard, Shop_Overview, Shop_Dna, Unlock_Quest1, Unlock_Quest2, Unlock_Arena, Arena_Top,
                Arena_AttackTeamEdit, Arena_DefenseTeamEdit, Arena_Ranking, Diorama_Top, Diorama_Edit, Tower_Top, Tower_Select,
                SkillEggGenerator_Top, Num)
    MEMBER_ENUM(GELDA_SP_STEP, Create = 0, SpTeamEdit, Battle, Num)

    struct ControlData {  // one piece
        std::string m_FileName, m_FuncName;
        bool m_IsDone = false;
    };
    struct CursorPos {  // what the script's cursor may point at
        engine::Ref<engine::SceneObject> m_RefObject;
        float m_OffsetX = 0, m_OffsetY = 0;
        engine::Ref<engine::SceneObject> m_MainCanvas;
    };

    TutorialMgr();
    void InitProgress();  // from the player's data, after a log-in
    bool IsActive() const { return m_IsActive; }
    void IsActive(bool v) { m_IsActive = v; }
    bool IsPlaying() const { return !m_State.Is(STATE::IDLE); }
    bool IsLoading() const { return m_LoadRoutine.IsRunning(); }
    void Stop();          // at once; the piece isn't done
    void RepeatBattle();  // the last one was lost, and is taught again
    void RequestForceFinish(TutorialStep step, u64 arg = 0);

    // False when the piece is not due: done, another one playing, no tutorial.
    bool PlayBattleStep(BATTLE_STEP step) { return PlayStep(s_BattleData, step, m_LastBattleStep); }
    bool PlayMarketStep(MARKET_STEP step) { return PlayStep(s_MarketData, step, m_LastMarketStep); }
    bool PlayOutGameStep(OUTGAME_STEP step) { return PlayStep(s_OutGameData, step, m_LastOutGameStep); }
    bool PlayWindowStep(WINDOW_STEP step) { return PlayStep(s_WindowData, step, m_LastWindowStep); }
    // Starts a piece, lets its cursor point at the target, and ends with it. False: not due, or it can't be shown.
    engine::Wait<bool> Guide(OUTGAME_STEP step, std::string cursor, engine::Ref<engine::SceneObject> target, engine::Vector2 offset = {});
    engine::Wait<bool> Guide(std::string cursor, engine::Ref<engine::SceneObject> target, engine::Vector2 offset = {});  // it has started
    BATTLE_STEP LastBattleStep() const { return m_LastBattleStep; }
    MARKET_STEP LastMarketStep() const { return m_LastMarketStep; }
    OUTGAME_STEP LastOutGameStep() const { return m_LastOutGameStep; }
    WINDOW_STEP LastWindowStep() const { return m_LastWindowStep; }
    bool IsDoneBattleStep(BATTLE_STEP step) const { return IsDone(s_BattleData, Idx(step)); }
    bool IsDoneMarketStep(MARKET_STEP step) const { return IsDone(s_MarketData, Idx(step)); }
    bool IsDoneOutGameStep(OUTGAME_STEP step) const { return IsDone(s_OutGameData, Idx(step)); }
    bool IsDoneWindowStep(WINDOW_STEP step) const { return IsDone(s_WindowData, Idx(step)); }

    // ---- Between the playing script and the screen
    int WaitCommandIndex() const { return m_WaitCommandIndex; }  // the wait point that is due, from 1
    bool IsWaitCommand() const { return m_IsWaitCommand; }       // the script waits now
    engine::Wait<bool> WaitFor(int index);                       // that wait point; false: the piece is over
    void WaitCommandStart();
    void WaitCommandEnd();
    void AddCursorPos(const std::string& posName, const engine::Ref<engine::SceneObject>& refObj, float offsetX = 0, float offsetY = 0,
                      const engine::Ref<engine::SceneObject>& mainCanvas = {});
    const CursorPos* GetCursorPos(const std::string& posName) const;
    std::string LastWords() const;  // what the player was told before the window closed, until he has done it
    bool IsButtonPush() const { return m_IsButtonPush; }
    void SetButtonPush(bool v) { m_IsButtonPushRaw = v; }
    void AttachToCanvas(const engine::Ref<engine::SceneObject>& obj);  // a screen's dialog shows above the script

    // ---- What the tutorial remembers on the device
    u32 MarketSelectIdx = 0;  // the kaiju picked in the market tutorial
    u64 MarketSelectCharaParamId() const;
    void MarketSelectCharaParamId(u64 id);
    bool IsGeldaSpTutorialFinished(GELDA_SP_STEP s) const;
    void SetGeldaSpTutorialFinished(GELDA_SP_STEP s);

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    using Table = std::vector<ControlData>;
    template <class E>
    bool PlayStep(Table& table, E step, E& last) {
        if (Idx(step) < 0 || static_cast<size_t>(Idx(step)) >= table.size() || !Play(table[static_cast<size_t>(Idx(step))])) return false;
        last = step;
        return true;
    }
    static bool IsDone(const Table& table, int step) {
        return step < 0 || static_cast<size_t>(step) >= table.size() || table[static_cast<size_t>(step)].m_IsDone;
    }
    bool Play(ControlData& data);
    int IndexOfCurrent(const Table& table) const;
    engine::Routine Seq_LoadScript(std::string fname);
    engine::Routine SaveExec();
    engine::Wait<bool> SendSteps(std::vector<TutorialStep> steps);
    std::vector<TutorialStep> StepsToSend() const;
    void State_Loading();
    void State_Playing();
    void State_Saving();
    void Finish(bool isDone);

    bool m_IsActive = false, m_IsWaitCommand = false, m_IsSaved = false;
    bool m_IsButtonPush = false, m_IsButtonPushRaw = false, m_IsButtonPushPrev = false;
    int m_WaitCommandIndex = 0;
    std::string m_HeededWords;
    ControlData* m_CurrentCtrl = nullptr;
    std::shared_ptr<SimpleComponent<CommandScript::CommandScriptCtrl>> m_MainCutScene;
    std::map<std::string, CursorPos> m_CursorPos;
    TState<STATE> m_State;
    engine::RoutineHandle m_LoadRoutine, m_SaveRoutine;
    Table s_BattleData, s_MarketData, s_OutGameData, s_WindowData;
    BATTLE_STEP m_LastBattleStep = BATTLE_STEP::None;
    MARKET_STEP m_LastMarketStep = MARKET_STEP::None;
    OUTGAME_STEP m_LastOutGameStep = OUTGAME_STEP::None;
    WINDOW_STEP m_LastWindowStep = WINDOW_STEP::None;
};

// The pointing cursor that a script places over a registered object.
class TutorialButton : public engine::Component {
    COMPONENT(TutorialButton, engine::Component)
    MEMBER_ENUM(Mode, Look = 0, Push, Num)
    MEMBER_ENUM(ArrowPos, None = -1, LeftTop, RightTop, LeftBottom, RightBottom, Num)
    struct ModeParam {
        engine::Ref<engine::SceneObject> m_Root;
        std::array<engine::Ref<engine::SceneObject>, 4> m_ArrowPos;
        FIELDS(m_Root, m_ArrowPos)
    };
    void SetMode(Mode mode);
    void SetSize(const engine::Vector2& sizeDelta);
    void SetArrowPos(ArrowPos pos);
    void OnPush();
    std::array<ModeParam, 2> m_ModeParam;  // by Mode
};
