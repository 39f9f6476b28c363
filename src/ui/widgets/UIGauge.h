// A bar that shows a value against a maximum, and moves to new ones.
#pragma once
#include "engine/Graphics.h"

namespace UICommon {

class UIGauge : public engine::Component {
    COMPONENT(UIGauge, engine::Component)
    MEMBER_ENUM(GAUGE_STATE, NONE = -1, IDLE, UPDATE, STOP, NUM)

    void Init(float value, float value_max);                    // at once
    void Init(float value, float value_max, float change_sec);  // grows to it
    void SetValue(float value, float change_sec);               // 0: at once, below 0: in the time of the last change
    void SetGauge(float value);
    float GetCrntValue() const { return m_ValueResult; }  // the one it moves to
    void InitCommonValue();
    void OnFrame() override;

    engine::Ref<engine::Image> Ref_GaugeImg;
    bool m_IsUseFillAmount = false;  // instead of the image's width

private:
    void Redraw(bool byFillAmount);
    float m_ValueResult = 0, m_Value = 0, m_ValueStart = 0, m_ValueMax = 0;
    float m_ChangeTimeCur = 0, m_ChangeTimeLen = 0.1f;
    GAUGE_STATE m_State = GAUGE_STATE::NONE;
};

}  // namespace UICommon
