// The shop's windows: whether to buy, what is lacking, a new lineup, and what a recovery brings.
#pragma once
#include "shop/ShopGoodsCellData.h"
#include "shop/rules/Recovery.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/RewardSlot.h"

namespace OutGame {

class UIShopBuyCheckDialog : public UICommon::UIWindowBase {
    COMPONENT(UIShopBuyCheckDialog, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, NUM)
    void SetDispData(const std::string& title, const ShopGoodsCellData& goods);

    engine::Ref<UICommon::UITextCtrl> m_Title, m_ItemName;
    engine::Ref<UICommon::UIItemBoard> m_Cost, m_HaveNum;
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;
    engine::Ref<engine::SceneObject> m_IconParent;

private:
    UICommon::RewardSlot m_Icon;
};

class UIShopLackDialog : public UICommon::UIWindowBase {
    COMPONENT(UIShopLackDialog, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)
    void SetDispData(const UICommon::UIItemBoard::DispData& cost);

    engine::Ref<UICommon::UITextCtrl> m_MainText;
    engine::Ref<UICommon::UIItemBoard> m_HaveNum;
};

class UIShopListCheckWindow : public UICommon::UIWindowBase {
    COMPONENT(UIShopListCheckWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, NUM)
    void SetDispData(u64 gold, u64 cost);

    engine::Ref<UICommon::UITextCtrl> m_MainText, m_GoldBefore, m_GoldAfter;
};

class UIShopOtherCheckWindow : public UICommon::UIWindowBase {
    COMPONENT(UIShopOtherCheckWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, NUM)
    void SetDispData(const Shop::Raise& raise, const UICommon::UIItemBoard::DispData& cost, u64 dnaRecoveriesLeft);

    engine::Ref<UICommon::UITextCtrl> m_TitleText, m_MainText, m_VariableName, m_Before, m_After, m_TodayRemainNum;
    engine::Ref<UICommon::UIItemBoard> m_HaveNumBefore, m_HaveNumAfter;
};

class UIShopOtherResultWindow : public UICommon::UIWindowBase {
    COMPONENT(UIShopOtherResultWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)
    void SetDispData(Shop::Param param, u64 before);

    engine::Ref<UICommon::UITextCtrl> m_MainText, m_VariableName, m_Before, m_After;
};

}  // namespace OutGame
