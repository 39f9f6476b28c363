// A bar that follows a value: a loss leaves a trail, a gain shows first how far it will grow. And the row of a unit's ailments.
#pragma once
#include "core/enums/StatusAilment.h"
#include "engine/Graphics.h"

namespace UIBattle {

class UIBattleGauge : public engine::Component {
    COMPONENT(UIBattleGauge, engine::Component)
    void Init(float value, float max);      // at once
    void SetValue(float value, float max);  // grows or shrinks to it; max: at or below 0 it stays
    void SetGauge(float value, float max);  // at once; nothing without a maximum
    float GetCrntValue() const { return m_Value_Crnt; }
    void SetChangeColor(const engine::Color& color);
    void SetGaugeChangeSec(float sec);  // how much of the way it goes in a frame
    void OnFrame() override;

    List<engine::Ref<engine::Image>> Ref_GaugeImageList;  // the bar, and its trail

private:
    void Draw();
    static constexpr float DEF_AVERAGE_CHANGE_FRAME = 0.1f;
    float m_Value_Crnt = 0, m_Value_Prev = 0, m_Value_Max = 0;  // the target, and what is shown
    float m_Value_Change = 0, m_Average_Change_Frame = DEF_AVERAGE_CHANGE_FRAME;
};

class AilmentCtrl : public engine::Component {
    COMPONENT(AilmentCtrl, engine::Component)
    void SetDisp(const std::vector<StatusAilment>& ailments);  // in the order in which they came

private:
    struct AilmentData {
        StatusAilment m_AilmentType;
        engine::Ref<engine::SceneObject> m_InstObj;
    };
    std::vector<AilmentData> m_AilmentDataList;
};

}  // namespace UIBattle
