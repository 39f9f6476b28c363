#include "ui/widgets/LinkText.h"

namespace UICommon {

DESCRIBE(LinkText) { d.Needs<engine::Label>(); }

void LinkText::AddLink(const std::string& part, std::function<void()> onClick) {
    auto label = Get<engine::Label>();
    if (!label || part.empty() || label->Text.find(part) == std::string::npos) return;
    auto link = engine::SceneObject::Make(part, &Owner());
    link->Add<engine::TouchArea>();
    link->Add<engine::Button>()->OnClick.Add(std::move(onClick));
    m_Links.push_back(link);
}
void LinkText::Clear() {
    for (auto& link : m_Links)
        if (link) link->Destroy();
    m_Links.clear();
}

}  // namespace UICommon
