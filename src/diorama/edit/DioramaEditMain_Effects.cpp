#include "core/PostEffects.h"
#include "core/RenderHelpers.h"
#include "diorama/edit/DioramaEditMain.h"

using engine::Color;
using engine::Light;
using engine::Material;
using engine::Ref;
using engine::SceneObject;

namespace {

using Panel = UIDioramaEdit::Panel;

constexpr auto ScreenEffects = {Panel::MONOCHROME, Panel::DOF, Panel::FOG};
DioramaPostEffectType TypeOf(Panel panel) { return static_cast<DioramaPostEffectType>(Idx(panel)); }

// What a slider at its end means.
constexpr float LightMax = 10, DistanceMax = 20, BlurMax = 100;

// What a panel's sliders move, in their order: to be read, or set.
template <class F>
void ForEachValue(Panel panel, const Ref<SceneObject>& effect, bool isSet, const F& value) {
    auto color = [&](Color& c) { value(c.r, 1), value(c.g, 1), value(c.b, 1); };
    if (auto light = panel == Panel::LIGHT ? effect->GetBelow<Light>(true) : nullptr) {
        color(light->LightColor);
        value(light->Range, LightMax);
        value(light->Intensity, LightMax);
        auto marker = effect->GetBelow<engine::Renderer>(true);
        if (isSet && marker) marker->OwnMaterial().SetColor("_Color", light->LightColor);
    } else if (auto mono = effect->GetBelow<Monochrome>(true); mono && mono->GetMaterial()) {
        auto& arrays = mono->GetMaterial()->Arrays;
        auto weights = arrays.contains("_ColorWeight") ? arrays.at("_ColorWeight") : std::vector<float>();
        weights.resize(3);
        Color balance = mono->GetMaterial()->GetColor("_GrayBalance");
        for (float& weight : weights) value(weight, 1);
        color(balance);
        if (!isSet) return;
        auto& material = Material::Own(mono->m_Material, *mono);
        material.Arrays["_ColorWeight"] = {weights[0], weights[1], weights[2], 1};
        material.SetColor("_GrayBalance", balance);
    } else if (auto blur = effect->GetBelow<SimpleDOFBillboard>(true)) {
        float depth = blur->GetDepth(), power = blur->GetPower();
        value(depth, DistanceMax);
        value(power, BlurMax);
        if (!isSet) return;
        blur->SetDepth(depth);
        blur->SetPower(power);
    } else if (panel == Panel::FOG) {
        auto& fog = engine::RenderSettings::I();
        color(fog.FogColor);
        value(fog.FogStart, DistanceMax);
        value(fog.FogEnd, DistanceMax);
    }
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

Ref<SceneObject> DioramaEditMain::ObjectOf(Panel panel) const {
    auto part = panel == Panel::LIGHT ? Selected() : EffectOf(panel);
    return part ? part->m_Obj : Ref<SceneObject>();
}
std::vector<float> DioramaEditMain::ValuesOf(Panel panel) const {
    std::vector<float> values;
    if (auto effect = ObjectOf(panel)) ForEachValue(panel, effect, false, [&](float value, float max) { values.push_back(value / max); });
    return values;
}
void DioramaEditMain::Apply(Panel panel, const std::vector<float>& values) {
    size_t i = 0;
    if (auto effect = ObjectOf(panel)) ForEachValue(panel, effect, true, [&](float& value, float max) { value = values[i++] * max; });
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
