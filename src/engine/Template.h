// Templates: object trees outside the scene from which instances are copied.
#pragma once
#include <string_view>
#include <vector>

#include "engine/SceneObject.h"

namespace engine {

// A copy of a template or a live object with its subtree: what a template can set, no listeners added
// in code, no routines. References inside it point into the copy, references to the outside stay. Its
// creation and enable hooks run before the call returns. Named after the source, followed by "(Clone)".
Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, const Ref<SceneObject>& parent = {});
template <class T>
Ref<T> Instantiate(const Ref<T>& source, const Ref<SceneObject>& parent = {}) {
    if (!source) return {};
    auto copy = Instantiate(Ref<SceneObject>(&source->Owner()), parent);
    return copy ? copy->template Get<T>() : Ref<T>();
}

// Builds a template from the descriptions of the classes on its root. Where several classes stand on
// one root, fields of one name share a part, which reports to all of them.
Ref<SceneObject> BuildTemplate(std::string_view name, const std::vector<const ClassInfo*>& classes);

// Adds a component to an object of a template or the scene, with what it needs and the parts of its fields.
Ref<Component> AddWithParts(SceneObject& object, const ClassInfo& type);

// Makes each part as large as a line of text and what lies in it, and a scroll view as several of its cells.
void SizeParts(SceneObject& root);

}  // namespace engine
