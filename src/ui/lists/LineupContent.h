// Lays objects out in rows of a fixed number, each in the middle of its cell.
#pragma once
#include "engine/Describe.h"

namespace UICommon {

class LineupContent : public engine::Component {
    COMPONENT(LineupContent, engine::Component)
    void Init();
    void Init(int wrap_count);
    void AddObject(const engine::Ref<engine::SceneObject>& obj);  // stays where it is in the tree
    void RemoveObject(const engine::Ref<engine::SceneObject>& obj);
    void Clear();      // forgets them
    void ResetSort();  // lays them out
    void OnCreate() override;

    Prop<int> prop_WrapCount{1};   // in a row
    bool IsResizeContent = false;  // its height becomes that of the rows
    float Spacing = 0;

private:
    std::vector<engine::Ref<engine::SceneObject>> m_PoolObjRtf;
};

}  // namespace UICommon
