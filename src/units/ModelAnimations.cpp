#include "units/ModelAnimations.h"

#include "engine/Clock.h"

namespace ModelSetup {

DESCRIBE(UVAnimSimple) { FIELD(m_Param); }
DESCRIBE(BoneModifier) { FIELD(m_Param); }
DESCRIBE(StageModelColor) {
    FIELD(m_Mode);
    FIELD(m_ColorTag);
    FIELD(m_Color);
}
DESCRIBE(DioramaDefaultAnim) { FIELD(m_Anim); }

// ---- Textures --------------------------------------------------------------------------------

void UVAnimSimple::OnStart() {
    m_IsValid = true;
    Reset();
}
std::string UVAnimSimple::WhatIsWrong(Param& param) const {
    if (!param.m_Material) return "Material is not assigned. [" + Owner().Name + "]";
    if (param.m_Type == Type::Tile && (param.m_FPS == 0 || param.m_NumU < 1 || param.m_NumV < 1))
        return "Tile parameter is not valid. [" + Owner().Name + "]";
    param.m_Target = FindMaterial(param.m_Material->Name);
    return param.m_Target ? "" : "Material is not found. [" + Owner().Name + "][" + param.m_Material->Name + "]";
}
void UVAnimSimple::Reset() {
    m_ElapsedTime = 0;
    for (auto& param : m_Param) {
        auto wrong = WhatIsWrong(param);
        if (wrong.empty()) continue;
        Log::Warning("[UVAnimSimple] ", wrong);
        m_IsValid = false;
        return;
    }
}
std::shared_ptr<engine::Material> UVAnimSimple::FindMaterial(const std::string& matName) const {
    for (auto& renderer : Owner().GetAllBelow<engine::Renderer>(true))
        for (auto& material : renderer->Materials)
            if (material && material->Name.find(matName) != std::string::npos) return material;
    return {};
}

void UVAnimSimple::SetOffset(Param& param, const engine::Vector2& offset) { param.m_Target->Offsets["_MainTex"] = param.m_Offset = offset; }
void UVAnimSimple::ShowTile(Param& param, int index) {
    int tiles = param.m_NumU * param.m_NumV, tile = (index % tiles + tiles) % tiles;
    float u = static_cast<float>(param.m_NumU), v = static_cast<float>(param.m_NumV);
    SetOffset(param, {static_cast<float>(tile % param.m_NumU) / u, 1 - 1 / v - static_cast<float>(tile / param.m_NumU) / v});
}
void UVAnimSimple::OnFrame() {
    if (!m_IsValid) return;
    for (auto& param : m_Param) {
        if (param.m_Type == Type::Tile) ShowTile(param, ToInt(m_ElapsedTime * param.m_FPS));
        else SetOffset(param, param.m_Speed * m_ElapsedTime);
    }
    m_ElapsedTime += engine::Time::DeltaTime();
}
void UVAnimSimple::SetIndex(int paramNo, int index) {
    if (!std::exchange(m_IsValid, true)) Reset();
    if (!m_IsValid) return;
    for (int i = 0; i < static_cast<int>(m_Param.size()); ++i) {
        if (paramNo >= 0 && paramNo != i) continue;
        auto& param = m_Param[static_cast<size_t>(i)];
        if (param.m_Type == Type::Tile) ShowTile(param, index + param.m_NumU * (param.m_NumV - 1));
        else Log::Error("Invalid UVAnim SetIndex:", paramNo, "/", param.m_Type);
    }
}

// ---- Bones and colours -----------------------------------------------------------------------

void BoneModifier::OnLateFrame() {
    for (auto& param : m_Param)
        if (param.m_Node)
            param.m_Node->Place().SetLocalRotation(param.m_Node->Place().LocalRotation() *
                                                   engine::Quaternion::Euler(param.m_RotSpeed * engine::Time::DeltaTime()));
}

void StageModelColor::OnCreate() {
    if (m_Targets.empty())
        for (auto& renderer : Owner().GetAllBelow<engine::Renderer>(true)) {
            if (&renderer->Owner() != &Owner() && renderer->Get<StageModelColor>()) continue;
            for (auto& material : renderer->Materials) {
                if (!material || !material->Has(m_ColorTag)) continue;
                material = material->Copy();
                m_Targets.emplace_back(material, material->GetColor(m_ColorTag));
            }
        }
    UpdateColor();
}
void StageModelColor::UpdateColor() {
    for (auto& [material, own] : m_Targets) {
        auto& c = m_Color;
        if (m_Mode == MODE::Ignore) material->SetColor(m_ColorTag, own);
        else if (m_Mode == MODE::Direct) material->SetColor(m_ColorTag, c);
        else if (m_Mode == MODE::Multiply) material->SetColor(m_ColorTag, {c.r * own.r, c.g * own.g, c.b * own.b, c.a * own.a});
        else if (m_Mode == MODE::Add) material->SetColor(m_ColorTag, {c.r + own.r, c.g + own.g, c.b + own.b, c.a + own.a});
    }
}

}  // namespace ModelSetup
