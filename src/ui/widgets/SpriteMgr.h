// The process's sprites by path. Whoever asks for one gives it back when it is done:
//
//     co_await SpriteMgr::I()->LoadAsync(path);
//     image->Sprite = SpriteMgr::I()->GetSprite(path);
//     ...
//     SpriteMgr::I()->Unload(path);
#pragma once
#include <map>

#include "assets/PrefabLoader.h"
#include "core/SingletonMonoBehaviour.h"

namespace UICommon {

class SpriteMgr : public SingletonMonoBehaviour<SpriteMgr> {
    COMPONENT(SpriteMgr, engine::Component)
    using SpriteRef = std::shared_ptr<engine::Sprite>;

    engine::Routine LoadAsync(std::string path);  // ends at once for what is there, and without a sprite for what is nowhere
    void Load(const std::string& path) { LoadInternal(path); }
    SpriteRef GetSprite(const std::string& path) const;
    void Unload(const std::string& path);

private:
    struct Unit {
        std::shared_ptr<PrefabLoader> m_Loader;  // none for a built-in sprite
        SpriteRef m_Sprite;
        int m_RefCount = 0;
        bool IsDone();
    };
    std::shared_ptr<Unit> LoadInternal(const std::string& path);
    std::map<std::string, std::shared_ptr<Unit>> m_Units;
};

}  // namespace UICommon
