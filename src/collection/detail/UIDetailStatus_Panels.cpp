// The panels on the lower half of a status page: skills, chart, auction and the effects of a battle.
#include <algorithm>

#include "collection/detail/UIDetailSkillEquipPanel.h"
#include "collection/detail/UIDetailSkillStatePanel.h"
#include "collection/detail/UIDetailStatus.h"
#include "collection/detail/UIDetailStatusRadarChart.h"
#include "core/SystemSE.h"
#include "core/TimeText.h"
#include "masterdata/DBCharaParam.h"
#include "net/Server.h"
#include "outgame/menu/UISwitchButton.h"

namespace UIDetail {

void UIDetailStatus::AddPanels() {
    m_Panel.Add(PanelType::EquipSkill, [this] {
        if (!m_EquipSkillPanel) return;
        if (m_Panel.Is1stUpdate()) m_EquipSkillPanel->MakeEquipSkillList(m_Data.CharaData);
        if (auto skill = m_EquipSkillPanel->GetSelectData()) OpenSkill(skill->m_Type, skill->m_CommonSkillIdx);
    });
    m_Panel.Add(PanelType::RadarChart, [this] {
        if (!m_RadarChartPanel || !m_Panel.Is1stUpdate()) return;
        if (m_DisplayType == DisplayType::Battle) m_RadarChartPanel->SetDetailSpec(m_Data.SpecData, Kaiju().CurrentParam()->m_AttackType);
        else m_RadarChartPanel->SetDetailSpec(m_Data.CharaData);
    });
    m_Panel.Add(PanelType::Market, [this] { ShowMarketTime(); });
    m_Panel.Add(PanelType::SkillState, [this] {
        if (m_SkillPanel && m_Panel.Is1stUpdate()) m_SkillPanel->SetDetailSkillList(m_Data.DetailSkillDataList);
    });
}

std::vector<UIDetailStatus::PanelType> UIDetailStatus::PanelsInOrder() const {
    using enum PanelType;
    // A hero has neither skills nor stats of his own.
    if (m_Page.look == Look::Hero) return m_DisplayType == DisplayType::Market ? std::vector{Market} : std::vector<PanelType>();
    if (m_DisplayType == DisplayType::Market) return {EquipSkill, RadarChart, Market};
    if (m_DisplayType == DisplayType::Battle) return {EquipSkill, SkillState, RadarChart};
    if (m_Page.look == Look::Material) return {EquipSkill};
    return {EquipSkill, RadarChart};
}
void UIDetailStatus::DispPanelSetting() {
    static constexpr const char* Names[] = {"", "スキル", "レーダーチャート", "マーケット", "状態変化"};  // by PanelType
    m_Panels = PanelsInOrder();
    ShowPanel(m_Panels.empty() ? PanelType::None : m_Panels.front());
    ::Show(m_IconObj, false);
    ::Show(m_Bg, m_DisplayType != DisplayType::Battle);
    auto names = List<std::string>::Empty();
    for (auto panel : m_Panels) names.push_back(Names[Idx(panel)]);
    if (m_TabCtrl) m_TabCtrl->Init(names);
}

void UIDetailStatus::ShowPanel(PanelType panel) {
    ::Show(m_EquipSkillPanel, panel == PanelType::EquipSkill);
    ::Show(m_RadarChartPanel, panel == PanelType::RadarChart);
    ::Show(m_MarketPanel, panel == PanelType::Market);
    ::Show(m_SkillPanel, panel == PanelType::SkillState);
    m_Panel.Set(panel);
}
void UIDetailStatus::ChangePanel(int index) {
    if (index < 0 || static_cast<size_t>(index) >= m_Panels.size()) return;
    PlaySE(SYSTEM_SE::SELECT);
    ShowPanel(m_Panels[static_cast<size_t>(index)]);
}
void UIDetailStatus::OnClickChangePanel() {
    auto shown = std::ranges::find(m_Panels, m_Panel.GetState());
    if (shown == m_Panels.end()) return;
    int next = static_cast<int>(static_cast<size_t>(shown - m_Panels.begin() + 1) % m_Panels.size());
    ChangePanel(next);
    if (m_TabCtrl) m_TabCtrl->UpdateButtonState(next);
}

void UIDetailStatus::SetMarketData(const DateTime& endDate, int bidMin, int bidMax) {
    m_MarketEndDate = endDate;
    m_IsRemainTime = true;
    Write(m_NowBidNum, Str(bidMin, " ～ ", bidMax));
}
void UIDetailStatus::OnClickTimeChange() {
    PlaySE(SYSTEM_SE::SELECT);
    m_IsRemainTime = !m_IsRemainTime;
}
void UIDetailStatus::ShowMarketTime() {
    auto end = EndOf(m_MarketEndDate, Server::Now(), m_IsRemainTime);
    Write(m_TimeTitelText, end.title);
    Write(m_DateTimeText, end.text);
}

}  // namespace UIDetail
