// How a hierarchy of objects stood when it was recorded, to put it back.
#pragma once
#include <vector>

#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {
class SceneObject;
}

class NodeSettingList {
public:
    void CreateList(const engine::Ref<engine::SceneObject>& root);
    void Reset();         // parents, places and activity
    void ResetVisible();  // activity alone
    void SetVisible(bool isVisible);

private:
    struct NodeSetting {
        engine::Ref<engine::SceneObject> m_GameObject, m_Parent;
        bool m_IsVisible;
        engine::Vector3 m_LocalPos, m_LocalScale;
        engine::Quaternion m_LocalRot;
    };
    std::vector<NodeSetting> m_List;
};
