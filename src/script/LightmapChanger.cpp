#include "script/LightmapChanger.h"

#include "engine/World.h"

namespace Misc {
namespace {

std::vector<LightmapChanger::Lightmap> s_Current;
const engine::ResetHook s_Reset([] { s_Current.clear(); });

}  // namespace

DESCRIBE(LightmapChanger) {
    FIELD(m_SetupOnAwake);
    FIELD(m_LightmapColor);
    FIELD(m_LightmapDir);
}

const std::vector<LightmapChanger::Lightmap>& LightmapChanger::Current() { return s_Current; }
void LightmapChanger::OnCreate() {
    if (m_SetupOnAwake) Setup();
}
void LightmapChanger::Setup() {
    if (!m_LightingDatas.empty()) return;
    for (size_t i = 0; i < m_LightmapColor.size(); ++i)
        m_LightingDatas.push_back({m_LightmapColor[i], i < m_LightmapDir.size() ? m_LightmapDir[i] : nullptr});
}
void LightmapChanger::Change() {
    if (!m_LightingDatas.empty()) s_Current = m_LightingDatas;
}

}  // namespace Misc
