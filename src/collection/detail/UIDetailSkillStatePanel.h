// The page of a status page that lists the effects which act on a unit in battle.
#pragma once
#include "collection/detail/DetailStatusData.h"
#include "ui/lists/UIScrollListView.h"

namespace UIDetail {

struct DetailSkillCellData : UICommon::CellDataBase {
    DetailSkillData m_Data;
};

class UIDetailSkillState : public UICommon::UIScrollListCellBase<DetailSkillCellData> {
    COMPONENT(UIDetailSkillState, UICommon::UIScrollListCellBase<DetailSkillCellData>)
    using UICommon::UIScrollListCellBase<DetailSkillCellData>::SetUpCell;
    void SetUpCell(const Shared<DetailSkillCellData>& data) override;
    void OnCreate() override;

    engine::Ref<engine::Label> m_SkillName, m_SkillEffect, m_RemainTurn;
    engine::Ref<engine::SceneObject> m_GoodObj, m_BadObj;
    int m_InfiniteFontSize = 36;  // of the turns of an effect without end

private:
    int m_FontSize = 0;
};

class UIDetailSkillStatePanel : public UICommon::UIScrollListView<DetailSkillCellData> {
    COMPONENT(UIDetailSkillStatePanel, UICommon::UIScrollListView<DetailSkillCellData>)
    void SetDetailSkillList(const std::vector<DetailSkillData>& skills);
};

}  // namespace UIDetail
