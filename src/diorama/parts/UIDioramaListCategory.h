// The frame of the parts lists: a tab for each kind of part, and where the list and its windows go. The shop's has the same.
#pragma once
#include "masterdata/enums/Diorama.h"
#include "ui/base/UITabBar.h"

namespace UICommon {
class UISearchTopBtn;
}

namespace OutGame {

ENUM(DioramaTab, None = -1, Character, Object, Base, Effect, PointLight, PostEffect, PlacementData, Return, Num)

class UIDioramaListCategory : public UICommon::UITabBar<DioramaTab> {
    COMPONENT(UIDioramaListCategory, UICommon::UITabBar<DioramaTab>)
    DioramaItemType GetSelectDioramaItemType() const;
    void SetSelectDioramaItemType(DioramaItemType type);
    void SetVisible(DioramaItemType type, bool isVisible);

    bool IsClick() override;
    void SetClickBtn(int index) override;

    engine::Ref<engine::SceneObject> m_ListAttachObj, m_WindowAttachObj;
    engine::Ref<engine::SceneObject> m_MenuTopObj;  // in the editor, in place of the header's buttons
    engine::Ref<UICommon::UISearchTopBtn> m_UISearchTopBtn;
};

}  // namespace OutGame
