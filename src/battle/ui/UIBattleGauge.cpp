/*
 * Moves a bar towards its value over several frames, and keeps a row of ailment icons in step with
 * a list. Init sets the maximum, without which SetValue and SetGauge do nothing. SetValue then
 * fixes a target and a step, OnFrame walks the shown value to that target, and Draw turns both
 * into fill amounts.
 */
#include "battle/ui/UIBattleGauge.h"

#include "core/Global.h"
#include "engine/AltText.h"
#include "engine/Resources.h"
#include "engine/Template.h"

namespace UIBattle {

DESCRIBE(UIBattleGauge) { FIELD(Ref_GaugeImageList).Count(2); }
DESCRIBE(AilmentCtrl) {}

void UIBattleGauge::Init(float value, float max) {
    m_Value_Crnt = m_Value_Prev = value;
    m_Value_Max = max;
    Draw();
}
void UIBattleGauge::SetValue(float value, float max) {
    if (m_Value_Max <= 0) return;
    if (max > 0 && max != m_Value_Max) return Init(value, max);
    // Only the whole part counts: 10.2 to 10.9 starts no movement.
    if (static_cast<int>(m_Value_Crnt) == static_cast<int>(value)) return;
    m_Value_Prev = m_Value_Crnt;
    m_Value_Crnt = std::max(value, 0.0f);
    // The step is a share of the whole distance and stays fixed on the way: from 100 to 40 at 0.1
    // it is 6 a frame, about ten frames.
    m_Value_Change = std::abs(m_Value_Crnt - m_Value_Prev) * m_Average_Change_Frame;
}
void UIBattleGauge::SetGauge(float value, float max) {
    if (m_Value_Max > 0) Init(value, max > 0 ? max : m_Value_Max);
}
void UIBattleGauge::SetGaugeChangeSec(float sec) { m_Average_Change_Frame = std::clamp(sec, 0.0f, 1.0f); }
void UIBattleGauge::SetChangeColor(const engine::Color& color) {
    for (auto& image : Ref_GaugeImageList)
        if (image) image->Color = color;
}
void UIBattleGauge::OnFrame() {
    if (m_Value_Prev == m_Value_Crnt) return;
    // min and max stop exactly at the target, so the equality test above can end the movement.
    if (m_Value_Prev < m_Value_Crnt) m_Value_Prev = std::min(m_Value_Prev + m_Value_Change, m_Value_Crnt);
    else m_Value_Prev = std::max(m_Value_Prev - m_Value_Change, m_Value_Crnt);
    Draw();
}
void UIBattleGauge::Draw() {
    // The first image gets the smaller value, the second the larger. On a loss from 100 to 40 the
    // first drops to 0.4 at once and the second trails; on a gain the second is at the target and
    // the first catches up.
    float values[] = {std::min(m_Value_Prev, m_Value_Crnt), std::max(m_Value_Prev, m_Value_Crnt)};
    for (size_t i = 0; i < std::min<size_t>(Ref_GaugeImageList.size(), 2); ++i)
        if (auto& image = Ref_GaugeImageList[i]) image->FillAmount = m_Value_Max > 0 ? std::clamp(values[i] / m_Value_Max, 0.0f, 1.0f) : 0;
}

void AilmentCtrl::SetDisp(const std::vector<StatusAilment>& ailments) {
    constexpr std::array Names = {"Poison", "Poison",    "Burn",  "Frozen", "Drakness", "SlowDown",
                                  "Faint",  "Confusion", "Stone", "Obey",   "Paralysis"};
    auto isIn = [&](StatusAilment a) { return std::ranges::find(ailments, a) != ailments.end(); };
    // Icons that still apply stay as they are; the others are destroyed before new ones are added.
    std::erase_if(m_AilmentDataList, [&](auto& icon) {
        if (isIn(icon.m_AilmentType)) return false;
        if (icon.m_InstObj) icon.m_InstObj->DestroyNow();
        return true;
    });
    for (size_t i = 0; i < Names.size(); ++i) {
        auto ailment = static_cast<StatusAilment>(i);
        if (!isIn(ailment) || std::ranges::find(m_AilmentDataList, ailment, &AilmentData::m_AilmentType) != m_AilmentDataList.end())
            continue;
        auto prefab = engine::Resources::Load<engine::ObjectTemplate>(std::string("UI/Battle/StatusIcon/pfb_ui_StatusIcon_") + Names[i]);
        auto icon = prefab ? engine::Instantiate(prefab->Root, &Owner()) : nullptr;
        // It gets no entry in the list, so the next SetDisp tries this icon again.
        if (!icon) continue;
        engine::AltText::Set(*icon, Global::GetStatusAilmentStr(ailment));
        m_AilmentDataList.push_back({ailment, icon});
    }
}

}  // namespace UIBattle
