// The frame of the shop that opens over other screens: a list of goods, and the legal notices.
#pragma once
#include "ui/base/UIWindowBase.h"

namespace UICommon {
class UITextCtrl;
}

namespace OutGame {

class UIShopPopupWindow : public UICommon::UIWindowBase {
    COMPONENT(UIShopPopupWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, RETURN, SPECIAL_TRANSACTION, FOUD_SETTLEMENT, NUM)
    engine::Ref<UICommon::UITextCtrl> m_Title, m_AddText;
    engine::Ref<engine::SceneObject> m_ScrollViewParent, m_WindowParent;  // where the goods and their questions lie
};

}  // namespace OutGame
