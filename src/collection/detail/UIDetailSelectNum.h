// The button that leads to one page of a team's status pages.
#pragma once
#include "engine/Describe.h"
#include "ui/lists/ScrollSnapSelector.h"

namespace UIDetail {

class UIDetailSelectNum : public engine::Component {
    COMPONENT(UIDetailSelectNum, engine::Component)
    MEMBER_ENUM(ViewType, On = 0, Off, Disable, Num)
    Prop<int> Index;  // of its page
    void ChangeViewType(ViewType type);
    void OnClickBtn();
    List<engine::Ref<engine::SceneObject>> m_BtnObj;  // by ViewType
    engine::Ref<ScrollSnapSelector> m_ScrollSnapSelector;

private:
    ViewType m_ViewType = ViewType::Off;
};

}  // namespace UIDetail
