#include "assets/PrefabLoader.h"
#include "diorama/edit/DioramaEditObject.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "script/CommandScriptCtrl.h"
#include "units/ModelAnimations.h"
#include "units/ModelBaseSetup.h"

using CommandScript::CommandScriptCtrl;
using engine::Animator;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using ModelSetup::DioramaDefaultAnim;
using ModelSetup::ModelBaseSetup;

namespace {

// What moves by itself would spoil a pose.
void DisableExtraEffects(SceneObject& model) {
    if (auto setup = model.GetBelow<ModelBaseSetup>(true)) setup->SetYuremonoEnable(false);
    for (auto& anim : model.GetAllBelow<ModelSetup::UVAnimSimple>(true)) anim->SetEnabled(false);
    for (auto& bones : model.GetAllBelow<ModelSetup::BoneModifier>(true)) bones->SetEnabled(false);
}

// The one that every kaiju has, by the code in its model's path; empty: there is no code.
std::string DefaultMotion(const std::string& path) {
    constexpr std::string_view prefix = "pfb_chr_";
    constexpr size_t codeSize = 13;
    size_t at = path.find(prefix);
    if (at == path.npos || path.size() < at + prefix.size() + codeSize) return {};
    auto code = path.substr(at + prefix.size(), codeSize);
    return Str("Character/", code, "/Dio/Mot/pfb_mot_", code, "_DIO00_00");
}

}  // namespace

engine::Routine DioramaEditFigure::LoadAsync(std::string path, Ref<SceneObject> parent) {
    co_await DioramaEditObjectBase::LoadAsync(path, parent);
    if (!m_Obj) co_return;
    if (auto setup = m_Obj->Get<ModelBaseSetup>()) {
        float scale = setup->FieldScale();
        m_Obj->Place().SetLocalScale({scale, scale, scale});
    }
    DisableExtraEffects(*m_Obj);
    if (m_PoseList.empty()) {
        auto motion = DefaultMotion(path);
        if (!motion.empty()) m_Mot = co_await LoadMotion(motion);
        SetAnim("IDL00");
        co_return;
    }
    for (auto& pose : m_PoseList) co_await LoadPose(pose);
    SetAnim(m_PoseList.front());
}
void DioramaEditFigure::Destroy() {
    DioramaEditObjectBase::Destroy();
    for (auto& data : m_PoseData)
        if (data.m_MotObj) data.m_MotObj->DestroyNow();
    m_PoseData.clear();
}

engine::Routine DioramaEditFigure::LoadPose(Row<DB::DBDioramaItem> poseItem) {
    if (std::ranges::none_of(m_PoseData, [&](auto& data) { return data.m_Path == poseItem->m_PrefabPath; }))
        static_cast<void>(co_await LoadMotion(poseItem->m_PrefabPath));
}
engine::Wait<Ref<SceneObject>> DioramaEditFigure::LoadMotion(std::string path) {
    PrefabLoader loader;
    loader.LoadAsync(path);
    co_await loader.WaitAsync();
    auto prefab = loader.GetPrefabObject();
    auto motion = prefab ? engine::Instantiate(prefab->Root, {}) : Ref<SceneObject>();
    if (!motion) co_return {};
    m_PoseData.push_back({path, motion});
    if (auto script = motion->Get<CommandScriptCtrl>()) {
        script->SetOwner(m_Obj);
        co_await script->PreloadAsync();
    }
    co_return motion;
}
engine::Wait<bool> DioramaEditFigure::ChangeMotion(std::string path) {
    auto motion = co_await LoadMotion(path);
    if (!motion) co_return false;
    if (auto script = Script()) script->Stop();
    m_Mot = motion;
    co_return true;
}
Ref<CommandScriptCtrl> DioramaEditFigure::Script() const { return m_Mot ? m_Mot->Get<CommandScriptCtrl>() : Ref<CommandScriptCtrl>(); }

void DioramaEditFigure::SetAnim(Row<DB::DBDioramaItem> poseItem) {
    if (auto script = Script()) script->Stop();
    m_CurrentPoseItem = poseItem;
    if (!poseItem) return;
    auto data = std::ranges::find(m_PoseData, poseItem->m_PrefabPath, &PoseData::m_Path);
    if (data == m_PoseData.end()) Log::Warning("not found:", poseItem->m_Name, "/", poseItem->m_PrefabPath);
    else m_Mot = data->m_MotObj;
    SetAnim(poseItem->m_VariableValue);
    m_PoseId = poseItem->m_Id;
}

void DioramaEditFigure::SetAnim(const std::string& animName) {
    if (!m_Obj) return;
    if (auto setup = m_Obj->Get<ModelBaseSetup>()) {
        setup->SetMode(ModelBaseSetup::Mode::Initial);
        setup->ResetMaterial();
    }
    auto animator = m_Obj->Get<Animator>();
    auto anim = m_Mot ? m_Mot->Get<DioramaDefaultAnim>() : Ref<DioramaDefaultAnim>();
    if (animator && anim && anim->m_Anim) {
        animator->Controller = anim->m_Anim;
        animator->Play(animName);
    }
    if (auto script = Script()) script->Play(animName, true);
    // What the script made has a layer of its own: a page's camera would miss it.
    int layer = m_Obj->Layer;
    for (auto& component : m_Obj->GetAllBelow<engine::Component>(true)) component->Owner().Layer = layer;
}
