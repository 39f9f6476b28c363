// What a scene's light set-up brings along: its light maps, probes and surroundings take the place of those that were there.
#pragma once
#include "engine/Assets.h"
#include "engine/Describe.h"

namespace Misc {

class LightmapChanger : public engine::Component {
    COMPONENT(LightmapChanger, engine::Component)
    using TextureRef = std::shared_ptr<engine::Texture>;
    struct Lightmap {
        TextureRef color, direction;
    };
    void Setup();  // puts the pairs together, once
    void Change();
    static const std::vector<Lightmap>& Current();  // of the scene
    void OnCreate() override;

    bool m_SetupOnAwake = true;
    std::vector<TextureRef> m_LightmapColor, m_LightmapDir;  // by position

private:
    std::vector<Lightmap> m_LightingDatas;
};

}  // namespace Misc
