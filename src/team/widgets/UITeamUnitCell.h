// One slot of a team: its kaiju with its strengths, or that it is free.
#pragma once
#include "team/TeamTypes.h"
#include "ui/lists/UIScrollListCellBase.h"

namespace UIDetail {
class UIDetailStatusRadarChart;
}

namespace OutGame {

class UIKaijuListCell;

class UITeamUnitCell : public UICommon::UIDrawnListCell<UITeamUnitCellData> {
    COMPONENT(UITeamUnitCell, UICommon::UIDrawnListCell<UITeamUnitCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, LEADER, UNIT, NUM)
    void Update_Disp() override;

    engine::Ref<UIKaijuListCell> tmpl_IconCell;
    engine::Ref<engine::SceneObject> ref_MainObj, ref_AttachPos;
    engine::Ref<UIDetail::UIDetailStatusRadarChart> ref_RadarChart;
    engine::Ref<UICommon::UITextCtrl> ref_OffMemberNum, ref_OffSupport;  // of a free slot
    engine::Ref<UICommon::UITextCtrl> m_UnitNumText, m_NameText, m_HpText, m_AttackText, m_ShortDefText, m_LongDefText, m_TotalPowerText;

private:
    engine::Ref<UIKaijuListCell> m_IconCell;
};

}  // namespace OutGame
