// The arena's ranking: the players around one's own rank, or the best ones; from there to their teams and to the rewards.
#pragma once
#include "assets/SimpleComponent.h"
#include "outgame/Details.h"
#include "team/TeamTypes.h"
#include "team/arena/ArenaUserData.h"
#include "ui/base/UIWindowBase.h"

namespace UICommon {
class UIKaijuIcon;
class UISpriteNumber;
class UITextCtrl;
}  // namespace UICommon

namespace OutGame {

class UIArenaRankingScrollListView;
class UIArenaRewardWindow;
class UIPlayerTeam;

class UIArenaRanking : public UICommon::UIWindowBase {
    COMPONENT(UIArenaRanking, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, REWARD_LIST, DISP_SWITCH, NUM)
    MEMBER_ENUM(RANKING_TYPE, CURRENT_RANK, TOP_RANK)

    void SetOutGameUnitCtrl(const Unit& unit) { m_ref_UIOutGameUnitCtrl = unit; }
    engine::Wait<bool> LookThrough();  // until the player closes it; false: the season is over
    void OnDestroy() override;

    engine::Ref<UICommon::UITextCtrl> ref_RankingType, ref_UserName, ref_TotalPoint, ref_TeamTotalPower;
    engine::Ref<UICommon::UIKaijuIcon> ref_FavoriteIcon;
    engine::Ref<UICommon::UISpriteNumber> ref_SelfRanking, ref_DailyRanking, ref_BestRanking;
    engine::Ref<engine::SceneObject> ref_DailyAggregate;  // while the day's ranking is being counted
    engine::Ref<UIArenaRankingScrollListView> ref_ScrollView;
    List<engine::Ref<engine::SceneObject>> ref_NewArenaObjList, ref_OldArenaObjList;  // with and without points

private:
    engine::Routine LoadObject();
    void DispUser(const ArenaUserData& arena);
    void SetupScrollView(RANKING_TYPE type);
    Shared<TeamCellData> SelectedRow() const;

    Unit m_ref_UIOutGameUnitCtrl;
    RANKING_TYPE m_RankingType = RANKING_TYPE::CURRENT_RANK;
    List<Shared<TeamCellData>> m_RankingList;
    std::shared_ptr<SimpleComponent<UIPlayerTeam>> m_UIPlayerTeam;
    std::shared_ptr<SimpleComponent<UIArenaRewardWindow>> m_UIRewardListWindow;
};

}  // namespace OutGame
