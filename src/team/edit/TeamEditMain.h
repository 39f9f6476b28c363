// The player's teams: editing them, and the choice of one before a quest or an arena battle.
#pragma once
#include "collection/KaijuPicker.h"
#include "outgame/StateScreen.h"
#include "system/TutorialMgr.h"
#include "team/arena/UIArenaTeamEditOpponentBtn.h"
#include "team/edit/UIQuestTeamSelect.h"
#include "team/widgets/UIPlayerTeam.h"
#include "team/widgets/UITeamSelect.h"

namespace OutGame {

ENUM(TeamEditState, NONE, MAIN, MEMBER_LIST, GELDA_SP_LIST, LEAVE, CHARA_DETAIL, SKILL_DETAIL, OPPONENT, BONUS, INFORM, TUTORIAL)

class TeamEditMain : public StateScreen<TeamEditState> {
    COMPONENT(TeamEditMain, StateScreen<TeamEditState>)
    TeamEditMain();

private:
    MEMBER_ENUM(SCREEN_MODE, EDIT, QUEST, ARENA_DEFENSE, ARENA_ATTACK, TOWER, FACTOR)
    static SCREEN_MODE ChooseMode();
    bool IsArena() const { return m_ScreenMode == SCREEN_MODE::ARENA_DEFENSE || m_ScreenMode == SCREEN_MODE::ARENA_ATTACK; }
    bool HasStart() const { return m_ScreenMode != SCREEN_MODE::EDIT && m_ScreenMode != SCREEN_MODE::ARENA_DEFENSE; }
    bool IsTraining() const;       // against the player's own defence team
    bool IsFixed(int page) const;  // that team

    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void OnLeave() override;
    void DispOverview(bool isShown);
    void ShowTeams();

    void State_Main();
    void OnClickHeader(UIMainUICtrl::BTN_KIND kind);
    void OnClickStart(UIQuestTeamSelect::BTN_KIND kind);
    void OnClickTeam(const UITeam::TeamPress& press);
    void OnClickArena(UIArenaTeamEditOpponentBtn::BTN_KIND kind);
    engine::Routine ShowMember(int slot, Shared<User::UserCharaData> kaiju);
    engine::Routine ShowBonus(UIArenaTeamEditOpponentBtn::BTN_KIND kind);

    // ---- The kaiju list (TeamEditMain_List.cpp)
    engine::Routine EditMember(int page, int slot);
    engine::Routine EditGeldaSp(int page);

    // ---- Saving, and the way out (TeamEditMain_Save.cpp)
    int& TeamNo(User::TeamSet& teams) const;        // which team is used for what this screen is about
    engine::Wait<bool> TeamEdit(SCREEN_KIND next);  // sends the teams when they have changed
    std::string Loss() const;                       // what whoever leaves the game now loses
    engine::Routine Leave(SCREEN_KIND kind);
    void ToOpponents();  // which are loaded anew
    engine::Routine StartQuest();
    engine::Routine StartArena(Shared<TeamCellData> opponent);

    // ---- (TeamEditMain_Tutorial.cpp)
    static void Say(const char* voice);  // unless the tutorial speaks
    engine::Routine Tutorial();
    engine::Routine MakeFirstTeam();
    engine::Routine TakeGeldaSp();
    engine::Wait<Shared<User::UserCharaData>> GuideInList(TutorialMgr::OUTGAME_STEP step, Owned which);  // none: the tutorial has ended

    SCREEN_MODE m_ScreenMode = SCREEN_MODE::EDIT;
    Teams m_TeamDataTable;
    bool m_IsEdit = false;     // there is something to save
    int m_RecommendPower = 0;  // by the chosen quest
    PartOf<UITeam::UITeamSelect> m_UITeamSelect{this, "UI/Common/Team/pfb_ui_Team_Select", LAYER::NORMAL};
    PartOf<UIQuestTeamSelect> m_UIStart{this, "UI/Common/Team/pfb_ui_TeamSelect_StartButton", LAYER::NORMAL, false};
    KaijuPicker m_Picker{this};
    PartOf<engine::SceneObject> m_UIBg;
    PartOf<UIArenaTeamEditOpponentBtn> m_UIArena;  // only in the arena:
    PartOf<UIPlayerTeam> m_UIOpponent;
};

}  // namespace OutGame
