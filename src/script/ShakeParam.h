// Shakes a camera by named curves: a wave for each axis that lasts some time, or until it is stopped.
#pragma once
#include "engine/Describe.h"
#include "engine/Math.h"

namespace Misc {

class ShakeParam : public engine::Component {
    COMPONENT(ShakeParam, engine::Component)
    struct Param {
        std::string m_Name;
        float m_Life = 0;         // seconds
        engine::Vector3 m_Range;  // how far
        engine::Vector3 m_Cycle;  // seconds there and back; 0: not along this axis
        engine::Vector3 m_Offset;
        FIELDS(m_Name, m_Life, m_Range, m_Cycle, m_Offset)
    };
    void StartShake(const std::string& name, bool isInfinite);
    void StopShake();
    const engine::Vector3& GetCurrentShake() const { return m_CurShake; }
    void OnFrame() override;

    std::vector<Param> m_Params;
    engine::Ref<ShakeParam> m_Reference;  // it shakes as that one does

private:
    const Param* m_CurParam = nullptr;
    engine::Vector3 m_CurShake;
    float m_Time = 0;
    bool m_IsInfinite = false;
};

}  // namespace Misc
