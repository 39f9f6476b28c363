#include "assets/SimpleComponent.h"

#include "engine/Template.h"

void SimpleComponentBase::LoadAsync(std::string_view resourcePath, engine::Ref<engine::SceneObject> parent) {
    if (IsLoaded()) Dispose();
    m_IsDone = false;
    m_Loader = std::make_shared<PrefabLoader>();
    m_Loader->LoadAsync(resourcePath);
    m_Parent = parent;
}

void SimpleComponentBase::LoadFromData(const engine::Ref<engine::SceneObject>& res, const engine::Ref<engine::SceneObject>& parent) {
    if (IsLoaded()) Dispose();
    m_Parent = parent;
    m_Loader = nullptr;
    m_IsDone = true;
    if (!res) return;
    Instantiate(res);
    if (!m_Inst) Log::Info("<color=red>[SimpleComponent] Failed to load from data</color>");
}

bool SimpleComponentBase::IsDone() {
    if (m_IsDone) return true;
    if (!m_Loader || !m_Loader->IsDone()) return false;
    auto loader = std::exchange(m_Loader, nullptr);
    m_IsDone = true;
    if (HasCtrl()) return true;
    if (auto asset = loader->GetPrefabObject()) Instantiate(asset->Root);
    else Log::Info("<color=red>[SimpleComponent] Failed to load [", loader->Path(), "]</color>");
    return true;
}

void SimpleComponentBase::Instantiate(const engine::Ref<engine::SceneObject>& source) {
    m_Inst = engine::Instantiate(source, m_Parent);
    if (!m_Inst) return;
    m_Inst->SetActive(false);
    FindCtrl(m_Inst.Get());
}

void SimpleComponentBase::SetActive(bool isActive) {
    if (m_Inst) m_Inst->SetActive(isActive);
}
void SimpleComponentBase::SetSiblingIndex(int index) {
    if (m_Inst) m_Inst->SetSiblingIndex(index);
}
void SimpleComponentBase::Dispose() {
    FindCtrl(nullptr);
    if (m_Inst) m_Inst->Destroy();
    m_Inst = nullptr;
}
