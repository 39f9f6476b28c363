// What a picture shows, in words: for whoever plays without a screen.
#pragma once
#include <string>

#include "engine/SceneObject.h"

namespace engine {

class AltText : public Component {
    COMPONENT(AltText, Component)
    std::string Text;

    static void Set(SceneObject& picture, const std::string& text) {
        auto alt = picture.Get<AltText>();
        if (!alt && !text.empty()) alt = picture.Add<AltText>();
        if (alt) alt->Text = text;
    }
};

}  // namespace engine
