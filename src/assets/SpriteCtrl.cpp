#include "assets/SpriteCtrl.h"

#include "engine/Resources.h"

using engine::Resources;
using engine::Routine;
using engine::Sprite;

namespace UICommon {
namespace {
std::string FileName(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }
}  // namespace

void SpriteTable::Finish() {
    m_IsDone = true;
    m_IsLoaded |= m_HasDictionary;
}

void SpriteTable::Load(int kind, std::string_view path) {
    m_IsRequested = true;
    if (auto sprite = Resources::Load<Sprite>(path)) {
        m_HasPool = true;
        m_PoolSpriteList.push_back(sprite);
        Store(kind, sprite);
    }
    Finish();
}

void SpriteTable::Pool(const std::vector<SpriteRef>& sprites, std::string_view key_name) {
    for (auto& s : sprites)
        if (s->Name.find(key_name) != std::string::npos) m_PoolSpriteList.push_back(s);
}

void SpriteTable::AllLoadSprite(std::string_view path) { AllLoadSprite(path, FileName(path)); }
void SpriteTable::AllLoadSprite(std::string_view path, std::string_view key_name) {
    m_IsRequested = m_HasPool = true;
    Pool(Resources::LoadAll<Sprite>(path), key_name);
    Finish();
}

Routine SpriteTable::LoadAsyncAllSprite(std::string path) {
    if (m_IsLoaded && m_IsDone) co_return;
    co_await LoadAsyncAllSprite(path, FileName(path));
}
Routine SpriteTable::LoadAsyncAllSprite(std::string path, std::string key_name) {
    if (m_IsRequested) co_return;
    m_IsRequested = m_HasPool = true;
    auto sprites = Resources::LoadAll<Sprite>(path);
    if (sprites.empty()) {
        PrefabLoader loader;
        co_await loader.LoadAsyncWait(path);
        sprites = loader.LoadAssets<Sprite>(path);
    }
    Pool(sprites, key_name);
    Finish();
}

void SpriteTable::Store(int kind, const SpriteRef& sprite) {
    m_HasDictionary = true;
    if (!m_SpritePack.Add(kind, sprite)) Log::Error("a sprite table has an entry for ", kind, " already");
}
void SpriteTable::Add(int kind, int ary_index) {
    if (!m_HasPool) return;
    m_HasDictionary = true;
    if (ary_index >= 0 && ary_index < static_cast<int>(m_PoolSpriteList.size()))
        Store(kind, m_PoolSpriteList[static_cast<size_t>(ary_index)]);
}
void SpriteTable::Add(int kind, std::string_view sprite_name, bool is_full_match) {
    if (!m_HasPool) return;
    m_HasDictionary = true;
    for (auto& s : m_PoolSpriteList) {
        if (is_full_match ? s->Name != sprite_name : s->Name.find(sprite_name) == std::string::npos) continue;
        Store(kind, s);
        return;
    }
}

void SpriteTable::Destroy() {
    m_SpritePack.Clear();
    m_PoolSpriteList.clear();
    m_HasDictionary = m_HasPool = false;
}

}  // namespace UICommon
