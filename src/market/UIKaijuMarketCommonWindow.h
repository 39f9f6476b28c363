// A popup of the market. All are made of this one: a template says which of the buttons it has.
#pragma once
#include "ui/base/UIWindowBase.h"

namespace UIKaijuMarket {

class UIQuickBidBonusIcon;

class UIKaijuMarketCommonWindow : public UICommon::UIWindowBase {
    COMPONENT(UIKaijuMarketCommonWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BtnKind, Yes = 0, No, Ok, Caution, Back, Bid, Market, PresentBox, Close, History, Law, Cancel, Num)

    // A text fills the places "[n]" in what the template says, or replaces it when there is none.
    void ChangeMainText(const std::string& str);
    void ChangeSubText(const std::string& str);
    void VisibleMainText(bool isVisible);
    void VisibleQuickBidBonusIcon(bool isVisible);
    bool IsClickQuickBidBonus() const;
    const engine::Ref<engine::SceneObject>& TutorialCursorObj() const;
    int GetClickBtnIndex() override;  // the back key denies, or presses the only button
    void OnCreate() override;

    List<BtnKind> m_BtnKind;  // the buttons that it has
    engine::Ref<engine::Label> m_MainText, m_SubText;
    engine::Ref<engine::SceneObject> m_TutorialCursorObj;  // the button that the tutorial points at
    engine::Ref<UIQuickBidBonusIcon> m_QuickBidBonusIcon;
};

}  // namespace UIKaijuMarket
