#include "collection/detail/UIDetailSkillStatePanel.h"

#include "collection/rules/DetailRules.h"
#include "masterdata/DBSkill.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Skill.h"
#include "ui/base/Show.h"

namespace UIDetail {

DESCRIBE(UIDetailSkillState) {
    FIELD(m_GoodObj);
    FIELD(m_BadObj);
    FIELD(m_SkillName);
    FIELD(m_SkillEffect);
    FIELD(m_RemainTurn);
    FIELD(m_InfiniteFontSize);
}
DESCRIBE(UIDetailSkillStatePanel) { FIELD(temp_CellPrefabList).Each<UIDetailSkillState>(); }

void UIDetailSkillState::OnCreate() {
    Base::OnCreate();
    if (m_RemainTurn) m_FontSize = m_RemainTurn->FontSize;
}
void UIDetailSkillState::SetUpCell(const Shared<DetailSkillCellData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    auto& shown = m_CellData->m_Data;
    auto effect = GameDataMgr::I()->GetDBSkillEffect(shown.Id);
    if (!effect) return;
    auto skill = GameDataMgr::I()->GetDBSkill(effect->m_RefSkillID);
    if (!skill) return Log::Error("Invalid skill Effect ID:", shown.Id);
    Write(m_SkillName, shown.SpAttackName.empty() ? skill->m_Name : shown.SpAttackName);
    Write(m_SkillEffect, effect->m_ShortText);
    Write(m_RemainTurn, RemainTurnText(shown.RemainTurn));
    if (m_RemainTurn) m_RemainTurn->FontSize = shown.RemainTurn < 0 ? m_InfiniteFontSize : m_FontSize;
    bool isGood = effect->m_Category == Skill::Category::Good;
    Show(m_GoodObj, isGood);
    Show(m_BadObj, !isGood);
}

void UIDetailSkillStatePanel::SetDetailSkillList(const std::vector<DetailSkillData>& skills) {
    List<Shared<DetailSkillCellData>> cells;
    for (auto& skill : skills) {
        auto cell = Shared<DetailSkillCellData>::Make();
        cell->m_Data = skill;
        cell->Index(static_cast<int>(cells.size()));
        cells.push_back(cell);
    }
    MakeItemDataList(cells);
}

}  // namespace UIDetail
