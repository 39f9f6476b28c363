// Effects over the whole picture: a grey filter whose strength is the colour of an image, and a glow for one layer of the scene.
// Nothing is drawn here; what a shader would get is kept with the material.
#pragma once
#include "engine/Graphics.h"
#include "engine/Scene3D.h"

class PostEffectBase : public engine::Component {
    COMPONENT(PostEffectBase, engine::Component)
    using MaterialRef = std::shared_ptr<engine::Material>;
    const MaterialRef& GetMaterial() const { return m_Material; }
    const engine::Ref<engine::Image>& GetImage() const { return m_Image; }
    MaterialRef m_Material;
    engine::Ref<engine::Image> m_Image;  // shows it, if any
};

// Works on a picture of a part of the scene alone.
class PostEffectPartialBase : public PostEffectBase {
    COMPONENT(PostEffectPartialBase, PostEffectBase)
    virtual void Init(const engine::Ref<engine::Camera>&, const std::shared_ptr<engine::RenderTexture>&, const MaterialRef&) {}
    const MaterialRef& GetPartialMaterial() const { return m_PartialMaterial; }
    MaterialRef m_PartialMaterial;
};

class Monochrome : public PostEffectBase {
    COMPONENT(Monochrome, PostEffectBase)
    void SetAlpha(float alpha);
    void OnCreate() override;
    void OnFrame() override { UpdateColor(); }

private:
    void UpdateColor();
    engine::Color m_PrevColor{0, 0, 0, 1};
};

class PartialGlow : public PostEffectPartialBase {
    COMPONENT(PartialGlow, PostEffectPartialBase)
    MEMBER_ENUM(CompositeType, COMPOSITE_TYPE_ADDITIVE = 0, COMPOSITE_TYPE_SCREEN, COMPOSITE_TYPE_COLORED_ADDITIVE,
                COMPOSITE_TYPE_COLORED_SCREEN, COMPOSITE_TYPE_DEBUG)
    void Init(const engine::Ref<engine::Camera>& camera, const std::shared_ptr<engine::RenderTexture>& rt, const MaterialRef& mat) override;
    const std::shared_ptr<engine::RenderTexture>& Picture() const { return m_RenderTexture; }

    CompositeType compositeType = CompositeType::COMPOSITE_TYPE_ADDITIVE;
    float threshold = 1, intensity = 1, attenuation = 1;  // brightness that glows, strength, fall-off along a streak
    int divide = 3, iteration = 5;                        // how much smaller it is worked on, passes for each streak
    float angleOfStreak = 0;                              // degrees
    int numOfStreak = 4;
    engine::Color color;  // of the coloured kinds

private:
    std::shared_ptr<engine::RenderTexture> m_RenderTexture;
    MaterialRef m_GlowMaterial;
};
