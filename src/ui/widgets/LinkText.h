// Makes parts of a label's text touchable.
#pragma once
#include "engine/Graphics.h"
#include "engine/Widgets.h"

namespace UICommon {

class LinkText : public engine::Component {
    COMPONENT(LinkText, engine::Component)
    // Nothing unless the text holds it.
    void AddLink(const std::string& part, std::function<void()> onClick);
    void Clear();

private:
    std::vector<engine::Ref<engine::SceneObject>> m_Links;
};

}  // namespace UICommon
