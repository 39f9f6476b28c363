/*
 * Notes how each node of a hierarchy stands and writes that back on request. CreateList has to run
 * first, since the other methods go through the list it leaves and do nothing while it is empty.
 */
#include "units/NodeSettingList.h"

#include "engine/SceneObject.h"

void NodeSettingList::CreateList(const engine::Ref<engine::SceneObject>& root) {
    m_List.clear();
    std::vector<engine::Ref<engine::SceneObject>> left{root};
    while (!left.empty()) {
        auto node = left.back();
        left.pop_back();
        auto& place = node->Place();
        m_List.push_back({node, node->Parent(), node->ActiveSelf(), place.LocalPosition(), place.LocalScale(), place.LocalRotation()});
        // Pushed last to first, so that the stack gives them out first to last and a parent is
        // listed before its children.
        for (size_t i = node->ChildCount(); i-- > 0;) left.push_back(node->Child(i));
    }
}

// Nodes that have been destroyed since are passed over.
void NodeSettingList::Reset() {
    for (auto& node : m_List) {
        if (!node.m_GameObject) continue;
        // The local values below are relative to the parent, so the parent has to be back first.
        if (node.m_GameObject->Parent() != node.m_Parent) node.m_GameObject->SetParent(node.m_Parent);
        auto& place = node.m_GameObject->Place();
        place.SetLocalPosition(node.m_LocalPos);
        place.SetLocalScale(node.m_LocalScale);
        place.SetLocalRotation(node.m_LocalRot);
        node.m_GameObject->SetActive(node.m_IsVisible);
    }
}
void NodeSettingList::ResetVisible() {
    for (auto& node : m_List)
        if (node.m_GameObject) node.m_GameObject->SetActive(node.m_IsVisible);
}
void NodeSettingList::SetVisible(bool isVisible) {
    for (auto& node : m_List)
        if (node.m_GameObject) node.m_GameObject->SetActive(isVisible);
}
