#include "core/PostEffects.h"
#include "core/RenderHelpers.h"
#include "diorama/edit/DioramaEditMain.h"
#include "engine/TextUtil.h"

using engine::Color;
using engine::Light;
using engine::Material;
using engine::Ref;
using engine::RenderSettings;

namespace {

using Panel = UIDioramaEdit::Panel;

constexpr auto ScreenEffects = {Panel::MONOCHROME, Panel::DOF, Panel::FOG};
DioramaPostEffectType TypeOf(Panel panel) { return static_cast<DioramaPostEffectType>(Idx(panel)); }

// What a slider at its end means.
constexpr float LightMax = 10, DistanceMax = 20, BlurMax = 100;

template <class T>
Ref<T> Below(const std::shared_ptr<DioramaEditObjectBase>& part) {
    return part && part->m_Obj ? part->m_Obj->GetBelow<T>(true) : Ref<T>();
}

}  // namespace

UIDioramaEdit::Panel DioramaEditMain::PanelOf(const Row<DB::DBDioramaItem>& item) {
    if (!item) return Panel::NONE;
    if (item->m_Type == DioramaItemType::PointLight) return Panel::LIGHT;
    int type = item->m_Type == DioramaItemType::PostEffect ? engine::ParseNumber<int>(item->m_VariableValue).value_or(0) : 0;
    return type > 0 && type < Idx(Panel::NUM) ? static_cast<Panel>(type) : Panel::NONE;
}
DioramaEditMain::Part DioramaEditMain::EffectOf(Panel panel) const {
    for (auto& effect : ListOf(CATEGORY::POSTEFFECT))
        if (PanelOf(effect) == panel) return effect;
    return nullptr;
}

std::vector<float> DioramaEditMain::ValuesOf(Panel panel) const {
    auto part = panel == Panel::LIGHT ? Selected() : EffectOf(panel);
    if (auto light = panel == Panel::LIGHT ? Below<Light>(part) : nullptr) {
        auto& color = light->LightColor;
        return {color.r, color.g, color.b, light->Range / LightMax, light->Intensity / LightMax};
    }
    if (auto mono = Below<Monochrome>(part); mono && mono->GetMaterial()) {
        auto& material = *mono->GetMaterial();
        auto found = material.Arrays.find("_ColorWeight");
        Color weight;
        if (found != material.Arrays.end() && found->second.size() >= 3) weight = {found->second[0], found->second[1], found->second[2]};
        Color balance = material.GetColor("_GrayBalance");
        return {weight.r, weight.g, weight.b, balance.r, balance.g, balance.b};
    }
    if (auto blur = Below<SimpleDOFBillboard>(part)) return {blur->GetDepth() / DistanceMax, blur->GetPower() / BlurMax};
    if (panel != Panel::FOG || !part) return {};
    auto& fog = RenderSettings::I();
    return {fog.FogColor.r, fog.FogColor.g, fog.FogColor.b, fog.FogStart / DistanceMax, fog.FogEnd / DistanceMax};
}

void DioramaEditMain::Apply(Panel panel, const std::vector<float>& values) {
    auto part = panel == Panel::LIGHT ? Selected() : EffectOf(panel);
    if (auto light = panel == Panel::LIGHT ? Below<Light>(part) : nullptr) {
        light->LightColor = {values[0], values[1], values[2], light->LightColor.a};
        light->Range = values[3] * LightMax;
        light->Intensity = values[4] * LightMax;
        if (auto marker = Below<engine::Renderer>(part)) marker->OwnMaterial().SetColor("_Color", light->LightColor);
    } else if (auto mono = Below<Monochrome>(part); mono && mono->GetMaterial()) {
        auto& material = Material::Own(mono->m_Material, *mono);
        material.Arrays["_ColorWeight"] = {values[0], values[1], values[2], 1};
        material.SetColor("_GrayBalance", {values[3], values[4], values[5]});
    } else if (auto blur = Below<SimpleDOFBillboard>(part)) {
        blur->SetDepth(values[0] * DistanceMax);
        blur->SetPower(values[1] * BlurMax);
    } else if (panel == Panel::FOG && part) {
        auto& fog = RenderSettings::I();
        fog.FogColor = {values[0], values[1], values[2]};
        fog.FogStart = values[3] * DistanceMax;
        fog.FogEnd = values[4] * DistanceMax;
    }
}

void DioramaEditMain::OpenPanel(Panel panel) {
    m_Panel = panel;
    if (panel != Panel::NONE) m_UIEdit->Ctrl()->SetValues(panel, ValuesOf(panel));
}
void DioramaEditMain::PressEffect(Panel panel) {
    if (m_Panel == panel) return OpenPanel(Panel::NONE);
    m_CurSelection = EffectOf(panel);
    if (m_ControlMode == CONTROL_MODE::ALLOCATION) SwitchCollider(Selected(), !Locked());
    OpenPanel(panel);
}

void DioramaEditMain::AddPostEffects(Diorama::CameraData& camera, const Diorama::CameraData& before) const {
    camera.m_PostEffectType = 0;
    camera.m_PostEffectParamList = List<int>::Empty();
    for (auto panel : ScreenEffects) {
        auto params = Diorama::ToParams(TypeOf(panel), ValuesOf(panel));
        // One that isn't there, but perhaps should be, keeps what was saved of it.
        if (params.empty() && (EffectOf(panel) || !m_UnknownList.empty())) params = Diorama::GetPostEffectParam(before, TypeOf(panel));
        if (params.empty()) continue;
        camera.m_PostEffectType |= Diorama::GetPostEffectFlag(TypeOf(panel));
        for (int param : params) camera.m_PostEffectParamList.push_back(param);
    }
}
void DioramaEditMain::ShowPostEffects(const Diorama::CameraData& camera, bool withColors) {
    for (auto panel : ScreenEffects) {
        auto values = ValuesOf(panel);
        auto saved = Diorama::ToSliders(TypeOf(panel), Diorama::GetPostEffectParam(camera, TypeOf(panel)));
        if (saved.empty() || saved.size() != values.size()) continue;
        int first = withColors ? 0 : Diorama::ParamsOf(TypeOf(panel)).colors * 3;
        std::copy(saved.begin() + first, saved.end(), values.begin() + first);
        Apply(panel, values);
        if (m_Panel == panel) OpenPanel(panel);
    }
}
