// A small table of sprites by the value of an enumeration, filled from single files or from a sheet.
#pragma once
#include "assets/PrefabLoader.h"
#include "engine/OrderedMap.h"

namespace UICommon {

class SpriteTable : public engine::Object {
public:
    using SpriteRef = std::shared_ptr<engine::Sprite>;

    engine::Routine LoadAsyncAllSprite(std::string path);                        // the sprites named after the file
    engine::Routine LoadAsyncAllSprite(std::string path, std::string key_name);  // from the archives too; loads once in the table's life
    void AllLoadSprite(std::string_view path);
    void AllLoadSprite(std::string_view path, std::string_view key_name);  // those whose name contains the key join the pool
    int GetDictionaryCount() const { return m_HasDictionary ? static_cast<int>(m_SpritePack.Count()) : -1; }
    void Destroy();

    bool prop_IsLoaded() const { return m_IsLoaded; }  // a load has ended while there was an entry
    bool prop_IsDone() const { return m_IsDone; }      // a load has ended

protected:
    SpriteRef Find(int kind) const { return m_SpritePack.Get(kind); }
    void Load(int kind, std::string_view path);
    void Add(int kind, int ary_index);
    void Add(int kind, std::string_view sprite_name, bool is_full_match);
    bool IsRequested() const { return m_IsRequested; }

private:
    void Store(int kind, const SpriteRef& sprite);
    void Pool(const std::vector<SpriteRef>& sprites, std::string_view key_name);
    void Finish();
    OrderedMap<int, SpriteRef> m_SpritePack;
    std::vector<SpriteRef> m_PoolSpriteList;
    bool m_HasDictionary = false, m_HasPool = true, m_IsRequested = false, m_IsLoaded = false, m_IsDone = false;
};

template <class T>
class SpriteCtrl : public SpriteTable {
public:
    SpriteRef GetSprite(T kind) const { return Find(static_cast<int>(kind)); }
    void LoadSprite(T kind, std::string_view path) { Load(static_cast<int>(kind), path); }
    engine::Routine LoadAsyncSprite(T kind, std::string path) {
        if (!IsRequested()) LoadSprite(kind, path);
        co_return;
    }
    void AddDictionary(T kind, int ary_index) { Add(static_cast<int>(kind), ary_index); }
    void AddDictionary(T kind, std::string_view sprite_name, bool is_full_match) {
        Add(static_cast<int>(kind), sprite_name, is_full_match);
    }
};

}  // namespace UICommon
