#include "ui/lists/UIObjResizeContent.h"

using engine::Ref;
using engine::SceneObject;

namespace UICommon {

DESCRIBE(UIObjResizeContent) {}

void UIObjResizeContent::AddObject(const Ref<SceneObject>& obj) {
    if (!obj || !obj->Place().HasRect()) return;
    obj->SetParent(&Owner());
    engine::Vector2 size = obj->Place().Size();
    auto& parts = obj->Place().Parts();
    parts.AnchorMin.y = parts.AnchorMax.y = parts.Pivot.y = 1;  // hangs from the top
    obj->Place().SetSize(size);
    m_PoolRectTf.push_back(obj);
}
void UIObjResizeContent::RemoveObject(const Ref<SceneObject>& obj) {
    auto it = std::find(m_PoolRectTf.begin(), m_PoolRectTf.end(), obj);
    if (obj && it != m_PoolRectTf.end()) m_PoolRectTf.erase(it);
}
void UIObjResizeContent::ResetContentSize() {
    std::erase(m_PoolRectTf, nullptr);  // destroyed since
    float height = 0;
    for (auto& obj : m_PoolRectTf) {
        obj->Place().Parts().AnchoredPosition = {0, -height};
        height += obj->Place().Size().y;
    }
    Place().SetHeight(height);
}

}  // namespace UICommon
