// A manager that is a component: made on first use on a scene object of its own that survives scene
// changes, and reached as T::I(). Should it be destroyed, the next use makes it anew.
#pragma once
#include "engine/Describe.h"

template <class T>
class SingletonMonoBehaviour : public engine::Component {
public:
    static T* I() {
        if (!s_Instance) Create();
        return s_Instance.Get();
    }
    // Whether it has been made: for those who would only tell it something.
    static bool Exists() { return bool(s_Instance); }

private:
    static void Create() {
        std::string name = engine::TypeName(typeid(T));
        for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, ".");
        auto object = engine::SceneObject::Make(name);
        // Its creation hook may ask for I() already.
        object->SetActive(false);
        s_Instance = object->template Add<T>();
        object->Persist();
        object->SetActive(true);
        if (!s_Instance) Log::Info(name, "is nothing");
    }
    static inline engine::Ref<T> s_Instance;
};
