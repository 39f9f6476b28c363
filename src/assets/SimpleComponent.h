// Holds one instance of a loaded template and its controller component: every screen part, window and
// popup lives in one. The instance is made inactive; only Dispose destroys it, dropping the holder does not.
#pragma once
#include "assets/PrefabLoader.h"

class SimpleComponentBase : public LoadObjBase {
public:
    void LoadAsync(std::string_view resourcePath, engine::Ref<engine::SceneObject> parent = {}) override;
    // Copies what the caller already has; done when the call returns.
    void LoadFromData(const engine::Ref<engine::SceneObject>& res, const engine::Ref<engine::SceneObject>& parent = {});
    bool IsDone() override;  // the question that first sees the load end instantiates the template
    bool IsLoaded() override { return IsDone() && HasCtrl(); }

    const engine::Ref<engine::SceneObject>& Inst() const { return m_Inst; }
    void SetActive(bool isActive);
    bool IsActive() const { return m_Inst && m_Inst->ActiveSelf(); }
    int GetSiblingIndex() const { return m_Inst ? m_Inst->SiblingIndex() : 0; }
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }
    void Dispose();

protected:
    virtual bool HasCtrl() const = 0;
    virtual void FindCtrl(engine::SceneObject* inst) = 0;  // none: forget it

private:
    void Instantiate(const engine::Ref<engine::SceneObject>& source);
    engine::Ref<engine::SceneObject> m_Inst, m_Parent;
    std::shared_ptr<PrefabLoader> m_Loader;
    bool m_IsDone = false;
};

template <class T>
class SimpleComponent : public SimpleComponentBase {
public:
    static std::shared_ptr<SimpleComponent> Make() { return std::make_shared<SimpleComponent>(); }
    const engine::Ref<T>& Ctrl() const { return m_Ctrl; }

protected:
    bool HasCtrl() const override { return bool(m_Ctrl); }
    void FindCtrl(engine::SceneObject* inst) override {
        if constexpr (std::is_same_v<T, engine::SceneObject>) m_Ctrl = inst;
        else m_Ctrl = inst ? inst->Get<T>() : engine::Ref<T>();
    }

private:
    engine::Ref<T> m_Ctrl;
};
