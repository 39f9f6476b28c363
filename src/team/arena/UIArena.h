// The arena's home: the player's rank and points, his defence, the challenges that are left, and the opponents.
#pragma once
#include "team/TeamTypes.h"
#include "team/arena/ArenaUserData.h"
#include "ui/base/UIOutGameBase.h"

namespace UICommon {
class UIKaijuIcon;
class UITextCtrl;
}  // namespace UICommon

namespace OutGame {

class UIArenaRankingScrollListView;
class UIPlayerTeam;

class UIArena : public UICommon::UIOutGameBase {
    COMPONENT(UIArena, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, DEFENSE_TEAM_EDIT, RANKING, OPPONENT_RELOAD, NUM)
    MEMBER_ENUM(MODE, OPEN, CLOSE, AGGREGATE)  // fights; no season; the ranking is being counted
    using STATUS = UICommon::UIOutGameBtnBase::STATUS;

    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    STATUS GetSelectStatus() const;
    Shared<TeamCellData> GetSelectOpponent() const;  // pressed in this frame, or none
    void MakeItemDataList(const List<Shared<TeamCellData>>& opponents);

    MODE GetMode() const { return m_Mode; }
    void SetMode(MODE mode);
    void UpdatePlayerInfo(const ArenaUserData& arena);
    void UpdateSelfRanking(const ArenaUserData& arena);
    void UpdateDefenseTeam(const Shared<TeamCellData>& team);
    void UpdateTimes(const ArenaUserData& arena, const DateTime& reload, const DateTime& now);  // reload: of the opponents
    void OnStart() override { SetupButton(); }

    engine::Ref<UIArenaRankingScrollListView> ref_ScrollView;
    engine::Ref<UICommon::UITextCtrl> ref_TimeOverInform, m_RankText, m_DailyRankText, m_UserNameText, m_TotalPoint, m_TotalPowerText,
        m_AutoUpdateTime;
    List<engine::Ref<engine::SceneObject>> m_RankObjs;
    engine::Ref<engine::SceneObject> m_DailyAggregate, m_BestRankObj, m_OpponentSelectLabel;
    engine::Ref<UICommon::UIKaijuIcon> m_FavoriteChara;
    engine::Ref<UIPlayerTeam> m_DefenseTeam;
    // Challenges: as long as the player may fight, and while he has to wait.
    engine::Ref<engine::SceneObject> m_ChallengeObj, m_LimitChallengeObj, m_LimitRecoveryObj;
    engine::Ref<UICommon::UITextCtrl> m_ChallengeNum, m_ChallengeMax, m_LimitChallengeNum, m_LimitChallengeMax, m_LimitCoolTime;
    List<engine::Ref<engine::SceneObject>> m_ArenaCloseObjList;  // only shown during a season

private:
    MODE m_Mode = MODE::CLOSE;
    List<Shared<TeamCellData>> m_OpponentList;
};

}  // namespace OutGame
