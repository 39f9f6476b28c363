// Stacks objects from the top and becomes as high as they are together.
#pragma once
#include "engine/Describe.h"

namespace UICommon {

class UIObjResizeContent : public engine::Component {
    COMPONENT(UIObjResizeContent, engine::Component)
    void AddObject(const engine::Ref<engine::SceneObject>& obj);  // becomes a child
    void RemoveObject(const engine::Ref<engine::SceneObject>& obj);
    void ClearObject() { m_PoolRectTf.clear(); }  // forgets them
    void ResetContentSize();

private:
    std::vector<engine::Ref<engine::SceneObject>> m_PoolRectTf;
};

}  // namespace UICommon
