#include "script/ShakeParam.h"

#include "engine/Clock.h"

namespace Misc {

DESCRIBE(ShakeParam) {
    FIELD(m_Params);
    FIELD(m_Reference).None();
}

void ShakeParam::StartShake(const std::string& name, bool isInfinite) {
    auto it = std::ranges::find(m_Params, name, &Param::m_Name);
    m_CurParam = it == m_Params.end() ? nullptr : &*it;
    m_Time = 0;
    m_IsInfinite = isInfinite;
}
void ShakeParam::StopShake() {
    m_CurParam = nullptr;
    m_CurShake = {};
}

void ShakeParam::OnFrame() {
    if (m_Reference) return void(m_CurShake = m_Reference->GetCurrentShake());
    if (!m_CurParam) return;
    auto wave = [this](float cycle, float range, float offset) {
        return cycle > 0 ? std::cos(m_Time * engine::Pi * 2 / cycle) * range + offset : 0;
    };
    auto& p = *m_CurParam;
    m_CurShake = {wave(p.m_Cycle.x, p.m_Range.x, p.m_Offset.x), wave(p.m_Cycle.y, p.m_Range.y, p.m_Offset.y),
                  wave(p.m_Cycle.z, p.m_Range.z, p.m_Offset.z)};
    m_Time += engine::Time::DeltaTime();
    if (!m_IsInfinite && m_Time >= p.m_Life) StopShake();
}

}  // namespace Misc
