// The page of a status page that lists a kaiju's skills.
#pragma once
#include "collection/detail/SkillPlates.h"
#include "ui/lists/UIScrollListView.h"

namespace UIDetail {

struct DetailSkillEquipData : UICommon::CellDataBase {
    Shared<::CharaData> m_CharaData;
    Skill::Type m_Type{};
    int m_CommonSkillIdx = -1;
};

class UIDetailSkillEquipCell : public UICommon::UIScrollListCellBase<DetailSkillEquipData> {
    COMPONENT(UIDetailSkillEquipCell, UICommon::UIScrollListCellBase<DetailSkillEquipData>)
    using UICommon::UIScrollListCellBase<DetailSkillEquipData>::SetUpCell;
    void SetUpCell(const Shared<DetailSkillEquipData>& data) override;
    engine::Ref<UICommon::UISkillPlates> m_Plates;
};

class UIDetailSkillEquipPanel : public UICommon::UIScrollListView<DetailSkillEquipData> {
    COMPONENT(UIDetailSkillEquipPanel, UICommon::UIScrollListView<DetailSkillEquipData>)
    void MakeEquipSkillList(const Shared<CharaData>& charaData);
    Shared<DetailSkillEquipData> GetSelectData();  // the one tapped in this frame
};

}  // namespace UIDetail
