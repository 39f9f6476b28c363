// Somebody's team, to look at: a row of a list, or a panel of its own with the details of all that is in it.
#pragma once
#include "outgame/Details.h"
#include "team/widgets/TeamPanel.h"

namespace UICommon {
class UIKaijuIcon;
}

namespace OutGame {

class UIPlayerTeam : public UITeam::TeamPanel<UICommon::UIScrollListCellBase<TeamCellData>> {
    COMPONENT(UIPlayerTeam, UITeam::TeamPanel<UICommon::UIScrollListCellBase<TeamCellData>>)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<TeamCellData>& data) override;
    void Update_Disp() override;
    virtual void Update_DispRanking();
    void OnLateFrame() override;
    void OnClickClose() { m_IsClose = true; }

    engine::Routine LookAt(Unit unit, Shared<TeamCellData> team);  // opens it, until the player closes it

    engine::Ref<UICommon::UITextCtrl> ref_Ranking, ref_UserName;
    engine::Ref<UICommon::UIKaijuIcon> ref_Favorite;
    List<engine::Ref<engine::SceneObject>> ref_SubMarkLeaderList;  // by member

private:
    void SwitchInputOne(bool is_one);
    engine::Routine ShowPart(Unit unit, UITeam::TeamPress press);
    bool m_IsClose = false;
};

}  // namespace OutGame
