// The arena: opponents to choose from, the ranking, the rules, and the way to the teams.
#pragma once
#include "outgame/Busy.h"
#include "outgame/StateScreen.h"
#include "outgame/UIMainUICtrl.h"
#include "outgame/home/InformationCtrl.h"
#include "team/Informs.h"
#include "team/arena/ArenaWindows.h"
#include "team/arena/UIArena.h"
#include "team/arena/UIArenaRanking.h"
#include "team/widgets/UIPlayerTeam.h"

namespace OutGame {

// A battle against the player's own defence team.
class UIArenaTrainingModeBtn : public UICommon::UIOutGameBase {
    COMPONENT(UIArenaTrainingModeBtn, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, TRAINING, NUM)
    bool IsTrainingBtnClick() { return IsClick(); }
};

ENUM(ArenaState, NONE = -1, WAIT, MAIN, INFORM, BATTLE_RESULT, RANKING, OPPONENT_RELOAD, TEAM_DETAIL, WINDOW_LOAD, WAIT_RESPONSE,
     WAIT_CHECK_BATTLECHECK)

class ArenaMain : public StateScreen<ArenaState> {
    COMPONENT(ArenaMain, StateScreen<ArenaState>)
    ArenaMain();

private:
    using INFORM_KIND = OutGameDef::INFORM_KIND;
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    engine::Routine Enter();
    engine::Routine Leave();  // the season is over

    UIArena::MODE DueMode() const;
    void ShowSeason();
    void UpdateTimes();
    Shared<TeamCellData> DefenseTeam() const;
    void OrderInform();
    engine::Routine Tell(INFORM_KIND kind);

    void State_Main();
    void OnClickHeader(UIMainUICtrl::BTN_KIND kind);
    void OnClickButton(UIArena::BTN_KIND kind);
    void OnClickOpponent(const Shared<TeamCellData>& opponent, UICommon::UIOutGameBtnBase::STATUS status);
    void StartTraining();
    engine::Routine ShowTeam(Shared<TeamCellData> team);
    engine::Routine ShowRanking();
    engine::Routine RuleInformation();
    engine::Routine CheckBattleCheck(Shared<TeamCellData> opponent);

    bool IsCanUpdateOpponent() const;
    engine::Routine RefuseReload();
    engine::Wait<bool> LoadOpponentList();
    engine::Routine ReloadOpponentList();

    SingleTouch m_SingleTouch;
    PartOf<UIArena> m_UIMain{this, "UI/Arena/pfb_ui_Arena_Home", LAYER::NORMAL};
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_01", LAYER::BOTTOM};
    PartOf<UIArenaTrainingModeBtn> m_UITraining{this, "UI/Arena/pfb_ui_Arena_TrainingBtn", LAYER::NORMAL};
    PartOf<UIPlayerTeam> m_UITeamDetail{this, "UI/Arena/pfb_ui_Arena_TeamEnemy_Set", LAYER::DETAIL};
    PartOf<UIArenaRanking> m_UIRanking{this, "UI/Arena/pfb_ui_Arena_Ranking", LAYER::TOP};
    PartOf<UIArenaDefenseSuccessWindow> m_UIDefenseSuccess{this, "UI/Arena/pfb_ui_Arena_Window_Defence_item", LAYER::TOP};
    PartOf<UIArenaDefenceSuccessPointWindow> m_UIDefenseSuccessPoint{this, "UI/Arena/pfb_ui_Arena_Window_Defence", LAYER::TOP};
    PartOf<UIArenaNewRecordWindow> m_UINewRecord{this, "UI/Arena/pfb_ui_Arena_NewRecord", LAYER::TOP};
    std::shared_ptr<InformationCtrl> m_Information = std::make_shared<InformationCtrl>();
    ArenaUserData& m_ArenaUserData = OutGameCtrl::I()->prop_ArenaUserData();
    Informs m_Informs;
    List<Shared<UICommon::RewardRecord>> m_DefenseRewards;  // since the last visit
    u64 m_DefensePoint = 0;
    DateTime m_LoadDate;  // of the opponents
};

}  // namespace OutGame
