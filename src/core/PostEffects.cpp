#include "core/PostEffects.h"

DESCRIBE(PostEffectBase) {
    FIELD(m_Material);
    FIELD(m_Image).On(".");
}
DESCRIBE(PostEffectPartialBase) { FIELD(m_PartialMaterial); }
DESCRIBE(Monochrome) {}
DESCRIBE(PartialGlow) {
    FIELD(m_Image).None();
    FIELD(compositeType);
    FIELD(threshold);
    FIELD(intensity);
    FIELD(attenuation);
    FIELD(divide);
    FIELD(iteration);
    FIELD(angleOfStreak);
    FIELD(numOfStreak);
    FIELD(color);
}

void Monochrome::OnCreate() {
    m_Image = Get<engine::Image>();
    if (m_Image) {
        m_Image->OwnMaterial();
        m_Material = m_Image->Material;
    }
    UpdateColor();
}
void Monochrome::SetAlpha(float alpha) {
    if (m_Image) m_Image->Color.a = alpha;
    UpdateColor();
}
void Monochrome::UpdateColor() {
    if (!m_Image || !m_Material || m_Image->Color == m_PrevColor) return;
    m_PrevColor = m_Image->Color;
    m_Material->Arrays["_ColorWeight"] = {m_PrevColor.r, m_PrevColor.g, m_PrevColor.b, m_PrevColor.a};
}

void PartialGlow::Init(const engine::Ref<engine::Camera>&, const std::shared_ptr<engine::RenderTexture>& rt, const MaterialRef& mat) {
    m_RenderTexture = rt;
    m_GlowMaterial = mat;
}
