#include "ui/widgets/SpriteMgr.h"

namespace UICommon {

DESCRIBE(SpriteMgr) {}

bool SpriteMgr::Unit::IsDone() {
    if (m_Sprite || !m_Loader) return true;
    if (!m_Loader->IsDone()) return false;
    m_Sprite = m_Loader->GetAsset<engine::Sprite>();
    return true;
}

std::shared_ptr<SpriteMgr::Unit> SpriteMgr::LoadInternal(const std::string& path) {
    auto& unit = m_Units[path];
    if (!unit) {
        unit = std::make_shared<Unit>();
        unit->m_Sprite = engine::Resources::Load<engine::Sprite>(path);
        if (!unit->m_Sprite) {
            unit->m_Loader = std::make_shared<PrefabLoader>();
            unit->m_Loader->LoadAsync(path);
        }
    }
    ++unit->m_RefCount;
    return unit;
}

engine::Routine SpriteMgr::LoadAsync(std::string path) {
    auto unit = LoadInternal(path);
    while (!unit->IsDone()) co_await engine::NextFrame();
}

SpriteMgr::SpriteRef SpriteMgr::GetSprite(const std::string& path) const {
    auto it = m_Units.find(path);
    if (it == m_Units.end()) {
        Log::Error("Invalid Get Sprite:", path);
        return {};
    }
    it->second->IsDone();
    return it->second->m_Sprite;
}

void SpriteMgr::Unload(const std::string& path) {
    auto it = m_Units.find(path);
    if (it == m_Units.end()) return Log::Error("Invalid Unload Sprite:", path);
    if (--it->second->m_RefCount > 0) return;
    m_Units.erase(it);
    Log::Info("<color=yellow>Sprite Unload:</color>", path);
}

}  // namespace UICommon
