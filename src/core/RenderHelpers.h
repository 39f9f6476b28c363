// Small components on templates: a model drawn into the UI, a blur, a billboard that blurs what lies behind it,
// a 2D effect turned by chance.
#pragma once
#include "engine/Graphics.h"
#include "engine/Scene3D.h"

class RenderTarget : public engine::Component {
    COMPONENT(RenderTarget, engine::Component)
    // Makes the texture once, by the graphic quality; later calls only bind it.
    void SetupDefault(const engine::Ref<engine::Camera>& camera, const engine::Ref<engine::RawImage>& image);
    const std::shared_ptr<engine::RenderTexture>& TargetTexture() const { return m_Texture; }
    // Moves all below the target onto one layer, and points its cameras and lights at that alone.
    static void SetLayer(const engine::Ref<engine::SceneObject>& target, const std::string& layerName);

private:
    std::shared_ptr<engine::RenderTexture> m_Texture;
};

class GaussianBlur : public engine::Component {
    COMPONENT(GaussianBlur, engine::Component)
    static constexpr int SAMPLE_MIN = 2, SAMPLE_MAX = 8;
    void SetSampleOffset(float v) { m_SampleOffset = v; }
    void SetSampleCount(int v) { m_SampleCount = std::clamp(v, SAMPLE_MIN, SAMPLE_MAX); }
    void SetBlurPow(float v) { m_BlurPow = v; }
    void OnStart() override;
    void OnFrame() override;
    float m_SampleOffset = 0.003f, m_BlurPow = 100;
    int m_SampleCount = 4;

private:
    engine::Ref<engine::Graphic> m_Image;
    std::vector<float> m_SampleWeights;
};

class SimpleDOFBillboard : public engine::Component {
    COMPONENT(SimpleDOFBillboard, engine::Component)
    void SetDepth(float v) { m_Depth = v; }
    float GetDepth() const { return m_Depth; }
    void SetPower(float v);
    float GetPower() const { return m_Material ? m_Material->GetFloat("_Blur") : 0; }
    void OnFrame() override;
    std::shared_ptr<engine::Material> m_Material;
    float m_Depth = 6, m_DepthMin = 0.5f;
};

namespace Effect2DComponent {

class RandomEffectRotation_Z : public engine::Component {
    COMPONENT(RandomEffectRotation_Z, engine::Component)
    MEMBER_ENUM(PROCESS_TYPE, OneShot = 0, Update)
    void OnStart() override;
    void OnFrame() override;
    float Min_Z = 0, Max_Z = 360, ChangeValue = 0;  // degrees; added in every frame
    PROCESS_TYPE m_Process = PROCESS_TYPE::OneShot;

private:
    engine::Vector3 m_Rotation;
};

}  // namespace Effect2DComponent
