// What screens do to their parts. One that the template lacks is skipped.
#pragma once
#include "engine/SceneObject.h"

// Shows or hides an object, or the one that a component stands on.
template <class T>
void Show(const engine::Ref<T>& part, bool isShown) {
    if (!part) return;
    if constexpr (std::is_same_v<T, engine::SceneObject>) part->SetActive(isShown);
    else part->Owner().SetActive(isShown);
}
// Gives a label, or a control with one, a text or a number.
template <class T, class Value>
void Write(const engine::Ref<T>& label, const Value& value) {
    if (!label) return;
    if constexpr (requires { label->SetText(Str(value)); }) label->SetText(Str(value));
    else label->Text = Str(value);
}
