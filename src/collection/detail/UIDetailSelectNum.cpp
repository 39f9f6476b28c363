#include "collection/detail/UIDetailSelectNum.h"

#include "engine/AltText.h"
#include "engine/Widgets.h"
#include "ui/base/Show.h"

namespace UIDetail {

DESCRIBE(UIDetailSelectNum) {
    FIELD(m_BtnObj).Entries<ViewType>();
    FIELD(m_ScrollSnapSelector).None();
    METHOD(OnClickBtn).On("OnClick");
}

void UIDetailSelectNum::ChangeViewType(ViewType type) {
    m_ViewType = type;
    for (size_t i = 0; i < m_BtnObj.size(); ++i) Show(m_BtnObj[i], static_cast<int>(i) == Idx(type));
    if (auto button = Get<engine::Button>()) button->Interactable = type != ViewType::Disable;
    engine::AltText::SetState(Owner(), type == ViewType::On ? "on" : "");
}
void UIDetailSelectNum::OnClickBtn() {
    if (m_ViewType == ViewType::Disable || !m_ScrollSnapSelector) return;
    m_ScrollSnapSelector->hIndex = Index();
    m_ScrollSnapSelector->forcePositionUpdate = true;
}

}  // namespace UIDetail
