#include "units/ModelBaseSetup.h"

#include "engine/Clock.h"
#include "units/ModelAnimations.h"
#include "units/Yuremono.h"

namespace ModelSetup {
namespace {

using Materials = std::vector<std::shared_ptr<engine::Material>>;

Materials Copies(const Materials& materials) {
    Materials copies;
    for (auto& m : materials) copies.push_back(m ? m->Copy() : nullptr);
    return copies;
}

}  // namespace

DESCRIBE(ModelBaseSetup) {
    FIELD(m_Default);
    FIELD(m_Equip);
    FIELD(m_SubMaterial);
    FIELD(m_FieldScale);
}

void ModelBaseSetup::OnCreate() {
    m_InitialScale = Place().LossyScale();
    m_InitialNodeSettingList.CreateList(&Owner());
    for (auto& renderer : Owner().GetAllBelow<engine::Renderer>(true)) {
        if (renderer->Materials.empty()) continue;
        m_InitialMaterialSettingList.push_back({renderer, renderer->Materials});
        renderer->Materials = Copies(renderer->Materials);  // what is changed here is this model's own
    }
    m_YuremonoList = Owner().GetAllBelow<Yuremono::YureManager>(true);
}

void ModelBaseSetup::OnFrame() {
    for (auto& anim : m_SimpleColorAnim) {
        anim.m_TimeCur = std::min(anim.m_TimeCur + engine::Time::DeltaTime(), anim.m_TimeLen);
        float rate = CommonUtil::GetSimpleEaseRate(anim.m_EaseMode, anim.m_TimeCur, anim.m_TimeLen);
        anim.m_TargetMaterial->SetColor(anim.m_ColorName, CommonUtil::MixColor(anim.m_ColorSrc, anim.m_ColorDst, rate));
    }
    std::erase_if(m_SimpleColorAnim, [](auto& anim) { return anim.m_TimeCur >= anim.m_TimeLen; });
}

// ---- Parts -----------------------------------------------------------------------------------

void ModelBaseSetup::SetMode(Mode mode) {
    SetInitialVisibility();
    if (mode == Mode::AllOn) return m_InitialNodeSettingList.SetVisible(true);
    if (mode != Mode::Default && mode != Mode::Equip) return;
    for (auto& part : (mode == Mode::Default ? m_Default : m_Equip).m_HideTarget)
        if (part) part->SetActive(false);
}
void ModelBaseSetup::ResetAll() {
    ResetNode();
    ResetMaterial();
    ResetYuremono();
    SetYuremonoEnable(true);
}
void ModelBaseSetup::ResetNode() {
    m_InitialNodeSettingList.Reset();
    SetMode(Mode::Default);
}
void ModelBaseSetup::ResetYuremono() {
    for (auto& manager : m_YuremonoList)
        if (manager) manager->ResetBone(false);
}
void ModelBaseSetup::SetYuremonoEnable(bool enable) {
    for (auto& manager : m_YuremonoList)
        if (manager) manager->SetEnable(enable);
    if (!enable) ResetYuremono();
}

// ---- Materials -------------------------------------------------------------------------------

bool ModelBaseSetup::IsMeant(const MaterialRef& material, const std::string& name) {
    return material && material->Name.find(name) != std::string::npos;
}
template <class F>
bool ModelBaseSetup::ForEachMaterial(const std::string& name, const F& f) {
    bool isFound = false;
    for (auto& setting : m_InitialMaterialSettingList) {
        if (!setting.m_Renderer) continue;
        for (auto& material : setting.m_Renderer->Materials) {
            if (!IsMeant(material, name)) continue;
            f(material);
            isFound = true;
        }
    }
    m_IsMaterialChanged |= isFound;
    return isFound;
}

void ModelBaseSetup::ResetMaterial() {
    if (!std::exchange(m_IsMaterialChanged, false)) return;
    for (auto& setting : m_InitialMaterialSettingList)
        if (setting.m_Renderer) setting.m_Renderer->Materials = Copies(setting.m_InitialMaterials);
    m_SimpleColorAnim.clear();
    if (auto uv = Get<UVAnimSimple>()) uv->Reset();
}

void ModelBaseSetup::SetMaterialColor(const engine::Color& col, const std::string& name, float changeTime, CommonUtil::SimpleEase easeMode,
                                      const std::string& colorName) {
    ForEachMaterial(name, [&](const MaterialRef& material) {
        auto now = material->GetColor(colorName);
        if (changeTime <= 0) material->SetColor(colorName, CommonUtil::MixColor(now, col, 1));
        else m_SimpleColorAnim.push_back({material, colorName, now, col, 0, changeTime, easeMode});
    });
}

void ModelBaseSetup::Replace(const std::string& dstName, const std::function<MaterialRef(const MaterialRef&)>& with) {
    if (!ForEachMaterial(dstName, [&](MaterialRef& material) { material = with(material); }))
        Log::Info("cannot found dst material [", dstName, "] in [", Owner().Name, "]");
}
void ModelBaseSetup::ChangeMaterial(const std::string& dstName, const std::string& srcName) {
    if (auto src = FindMaterial(srcName)) Replace(dstName, [&](auto&) { return src; });
}
void ModelBaseSetup::ChangeOtherMaterial(const std::string& dstName, const MaterialRef& src, bool useOldTex) {
    if (!src) return;
    Replace(dstName, [&](const MaterialRef& old) {
        auto copy = src->Copy();
        for (auto& [property, texture] : old->Textures)
            if (useOldTex && texture) copy->Textures[property] = texture;
        return copy;
    });
}
ModelBaseSetup::MaterialRef ModelBaseSetup::FindMaterial(const std::string& matName) const {
    for (auto& material : m_SubMaterial)
        if (IsMeant(material, matName)) return material;
    for (auto& setting : m_InitialMaterialSettingList)
        if (setting.m_Renderer)
            for (auto& material : setting.m_Renderer->Materials)
                if (IsMeant(material, matName)) return material;
    Log::Info("cannot found src material [", matName, "] in [", Owner().Name, "]");
    return {};
}

void ModelBaseSetup::SetShaderParam(const std::string& targetMatName, const std::string& paramName, float value) {
    ForEachMaterial(targetMatName, [&](const MaterialRef& material) { material->SetFloat(paramName, value); });
}
float ModelBaseSetup::GetShaderParam(const std::string& targetMatName, const std::string& paramName) const {
    for (auto& setting : m_InitialMaterialSettingList)
        if (setting.m_Renderer)
            for (auto& material : setting.m_Renderer->Materials)
                if (IsMeant(material, targetMatName)) return material->GetFloat(paramName);
    return 0;
}

}  // namespace ModelSetup
