#include "ui/widgets/UIGauge.h"

#include "engine/Clock.h"

namespace UICommon {

DESCRIBE(UIGauge) {
    FIELD(Ref_GaugeImg);
    FIELD(m_IsUseFillAmount);
}

void UIGauge::Redraw(bool byFillAmount) {
    if (!Ref_GaugeImg || m_ValueMax <= 0) return;
    float rate = m_Value / m_ValueMax;
    if (byFillAmount) Ref_GaugeImg->FillAmount = rate;
    else Ref_GaugeImg->Place().SetLocalScale({rate, 1, 1});
}

void UIGauge::Init(float value, float value_max) {
    m_ValueMax = value_max;
    m_ValueResult = value;
    InitCommonValue();
    Redraw(false);
}
void UIGauge::Init(float value, float value_max, float change_sec) {
    if (value > value_max) Log::Warning("ゲージ値設定不正:", value, ">", value_max);
    m_ValueMax = value_max;
    m_Value = m_ValueResult = std::min(value, value_max);
    if (change_sec >= 0) m_ChangeTimeLen = change_sec;
    m_State = GAUGE_STATE::UPDATE;
}

void UIGauge::SetValue(float value, float change_sec) {
    if (m_ValueMax <= 0) return;
    m_ChangeTimeCur = 0;
    if (change_sec >= 0) m_ChangeTimeLen = change_sec;
    m_ValueResult = std::max(0.0f, value);
    m_ValueStart = m_Value;
    m_State = GAUGE_STATE::UPDATE;
    if (change_sec != 0) return;
    InitCommonValue();
    Redraw(false);
}
void UIGauge::SetGauge(float value) {
    if (m_ValueMax > 0) Init(value, m_ValueMax);
}
void UIGauge::InitCommonValue() {
    m_Value = m_ValueResult;
    m_State = GAUGE_STATE::IDLE;
}

void UIGauge::OnFrame() {
    if (m_State != GAUGE_STATE::UPDATE) return;
    m_ChangeTimeCur = std::min(m_ChangeTimeCur + engine::Time::DeltaTime(), std::max(0.0f, m_ChangeTimeLen));
    bool isOver = m_ChangeTimeCur >= m_ChangeTimeLen;
    if (isOver) m_State = GAUGE_STATE::STOP;
    float progress = isOver ? 1 : m_ChangeTimeCur / m_ChangeTimeLen;
    m_Value = m_ValueStart + (m_ValueResult - m_ValueStart) * progress;
    Redraw(m_IsUseFillAmount);
}

}  // namespace UICommon
