#include "script/CommandScriptModelObj.h"

#include "engine/Animator.h"
#include "script/CommandScriptCtrl.h"
#include "units/KaijuModel.h"
#include "units/ModelAnimations.h"
#include "units/ModelBaseSetup.h"

using ModelSetup::ModelBaseSetup;

namespace CommandScript {

// ---- Any model -------------------------------------------------------------------------------------

engine::Ref<ModelBaseSetup> CommandScriptModelObj::GetModelBaseSetup() const {
    return m_Target ? m_Target->Get<ModelBaseSetup>() : nullptr;
}

void CommandScriptModelObj::Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) {
    if (obj && !obj->Get<ModelBaseSetup>()) obj->Add<ModelBaseSetup>();
    ICommandScriptObjBase::Setup(ctrl, obj);
}
void CommandScriptModelObj::OnStart() {
    if (auto model = GetModelBaseSetup()) model->ResetAll();
    if (m_Target) m_Target->SetActive(false);
}
void CommandScriptModelObj::OnUpdate() {
    ICommandScriptObjBase::OnUpdate();
    auto model = GetModelBaseSetup();
    if (!model) return;
    for (auto& [material, values] : m_ShaderParams)
        for (auto& [name, value] : values->GetValues()) model->SetShaderParam(material, name, value.GetCurrent());
}
void CommandScriptModelObj::SetPos(const Param::SetPos& param) {
    ICommandScriptObjBase::SetPos(param);
    if (auto model = GetModelBaseSetup()) model->ResetYuremono();
}
void CommandScriptModelObj::SetupModel(const Param::SetupModel& param) {
    auto model = GetModelBaseSetup();
    if (!model) return;
    if (param.Mode == SetupModelMode::DEFAULT) model->SetMode(ModelBaseSetup::Mode::Default);
    else if (param.Mode == SetupModelMode::EQUIP) model->SetMode(ModelBaseSetup::Mode::Equip);
    else Log::Info("invalid SetupModelMode [", Idx(param.Mode), "]");
}

// ---- Materials -------------------------------------------------------------------------------------

// A material's name, and perhaps which of its colours: "skin<_RimColor>".
void CommandScriptModelObj::SetMaterialColor(const Param::SetMaterialColor& param) {
    auto model = GetModelBaseSetup();
    if (!model) return;
    std::string name = GetString(param.MatrialName), color = ModelBaseSetup::DEFAULT_COLOR_NAME;
    size_t open = name.find('<'), close = name.find('>');
    if (open != name.npos && close != name.npos && close > open) {
        color = name.substr(open + 1, close - open - 1);
        name.resize(open);
    } else if (open != name.npos) {
        Log::Error("Invalid MaterialName:", name);
    }
    model->SetMaterialColor({param.Red, param.Green, param.Blue, param.Alpha}, name, param.Frame.Seconds(), param.EaseMode, color);
}
void CommandScriptModelObj::ChangeMaterial(const Param::ChangeMaterial& param) {
    if (auto model = GetModelBaseSetup()) model->ChangeMaterial(GetString(param.DstName), GetString(param.SrcName));
}
void CommandScriptModelObj::ChangeOtherMaterial(const Param::ChangeOtherMaterial& param) {
    auto* other = dynamic_cast<CommandScriptModelObj*>(m_Ctrl->FindObject(param.SrcObj));
    auto model = GetModelBaseSetup(), source = other ? other->GetModelBaseSetup() : nullptr;
    if (model && source) model->ChangeOtherMaterial(GetString(param.DstName), source->FindMaterial(GetString(param.SrcName)), true);
}
void CommandScriptModelObj::ResetMaterial(const Param::ResetMaterial&) {
    if (auto model = GetModelBaseSetup()) model->ResetMaterial();
}
void CommandScriptModelObj::SetYuremonoEnable(const Param::SetYuremonoEnable& param) {
    if (auto model = GetModelBaseSetup()) model->SetYuremonoEnable(bool(param.IsEnable));
}
void CommandScriptModelObj::SetUVAnimIndex(const Param::SetUVAnimIndex& param) {
    if (auto uv = m_Target ? m_Target->GetBelow<ModelSetup::UVAnimSimple>() : nullptr) uv->SetIndex(param.ParamNo, param.Index);
}
void CommandScriptModelObj::SetShaderParam(const Param::SetShaderParam& param) {
    auto model = GetModelBaseSetup();
    if (!model) return;
    std::string material = GetString(param.MatrialName), name = GetString(param.ParamName);
    auto& values = m_ShaderParams[material];
    if (!values) AddUpdater(values = std::make_shared<CommonUpdater::ChangeValues>());
    values->Add(name, model->GetShaderParam(material, name), param.Value, param.Frame.Seconds(), param.EaseMode);
}

// ---- Kaiju -----------------------------------------------------------------------------------------

void CommandScriptCharaModelObj::Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) {
    Prepare(ctrl);
    m_Target = obj;
    m_Kaiju = obj ? obj->Get<KaijuModel>() : nullptr;
    if (obj && !m_Kaiju) m_Kaiju = obj->Add<KaijuModel>();
}
void CommandScriptActorModelObj::Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) {
    Prepare(ctrl);
    m_Target = obj;
    m_Kaiju = obj ? obj->Get<KaijuModel>() : nullptr;
    if (obj && !m_Kaiju) m_Kaiju = obj->GetBelow<KaijuModel>();
}
void CommandScriptCopyModelObj::OnDestroy() {
    m_Kaiju = nullptr;
    if (m_Target) m_Target->Destroy();
    m_Target = nullptr;
}
void CommandScriptOwnerModelObj::Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) {
    ctrl.EnableSceneCamera(false);
    Prepare(ctrl);
    m_Target = obj;
}

void CommandScriptCharaModelObj::SetVisible(const Param::SetVisible& param) {
    ICommandScriptObjBase::SetVisible(param);
    if (m_Kaiju) m_Kaiju->SetMarkerVisible(false);
}
void CommandScriptCharaModelObj::PlayState(TextAt name) {
    auto animator = FindAnimator(name);
    if (!animator) return;
    animator->Play(GetString(name));
    if (m_Kaiju && m_Kaiju->ModelBaseSetup()) m_Kaiju->Place().SetLocalScale(m_Kaiju->ModelBaseSetup()->InitialScale());
}
void CommandScriptCharaModelObj::PlayDefaultAnim(const Param::PlayDefaultAnim& param) {
    if (m_Target && m_Kaiju) m_Kaiju->ChangeAnimController({});
    PlayState(param.DefAnimName);
}
void CommandScriptCharaModelObj::PlayNamedAnim(const Param::PlayNamedAnim& param) {
    if (m_Target && m_Kaiju && m_Ctrl->PlayerAnim()) m_Kaiju->ChangeAnimController(m_Ctrl->PlayerAnim());
    PlayState(param.AnimName);
}
void CommandScriptCharaModelObj::PlayUniqueSE(const Param::PlayUniqueSE& param) {
    if (m_Kaiju) m_Kaiju->PlaySE(static_cast<KaijuModel::UniqueSE>(param.SoundID));
}
void CommandScriptCharaModelObj::StopUniqueSE(const Param::StopUniqueSE& param) {
    if (m_Kaiju) m_Kaiju->StopSE(static_cast<KaijuModel::UniqueSE>(param.SoundID), param.FadeTime);
}

}  // namespace CommandScript
