#include "market/UIKaijuMarketCommonWindow.h"

#include "engine/TextUtil.h"
#include "engine/Widgets.h"
#include "market/bid/UIQuickBidBonusIcon.h"
#include "system/SystemScreen.h"

namespace UIKaijuMarket {

DESCRIBE(UIKaijuMarketCommonWindow) {
    FIELD(m_MainText).Text("[n]");
    FIELD(m_SubText).Text("[n]");
    FIELD(m_QuickBidBonusIcon).Hidden();
    FIELD(ref_BtnList).Entries<BtnKind>();
    FIELD(m_BtnKind);
    FIELD(m_TutorialCursorObj).None();
}

void UIKaijuMarketCommonWindow::OnCreate() {
    Base::OnCreate();
    for (int i = 0; i < Idx(BtnKind::Num); ++i)
        SetBtnActive(i, std::find(m_BtnKind.begin(), m_BtnKind.end(), static_cast<BtnKind>(i)) != m_BtnKind.end());
}

static void Fill(const engine::Ref<engine::Label>& label, const std::string& str) {
    if (!label) return;
    bool hasPlace = label->Text.find("[n]") != std::string::npos;
    label->Text = hasPlace ? engine::ReplaceAll(label->Text, "[n]", str) : str;
}
void UIKaijuMarketCommonWindow::ChangeMainText(const std::string& str) { Fill(m_MainText, str); }
void UIKaijuMarketCommonWindow::ChangeSubText(const std::string& str) { Fill(m_SubText, str); }

void UIKaijuMarketCommonWindow::VisibleMainText(bool isVisible) { Show(m_MainText, isVisible); }
void UIKaijuMarketCommonWindow::VisibleQuickBidBonusIcon(bool isVisible) { Show(m_QuickBidBonusIcon, isVisible); }
bool UIKaijuMarketCommonWindow::IsClickQuickBidBonus() const {
    return m_QuickBidBonusIcon && m_QuickBidBonusIcon->IsTrigBtn(UIQuickBidBonusIcon::BtnType::Detail);
}
const engine::Ref<engine::SceneObject>& UIKaijuMarketCommonWindow::TutorialCursorObj() const {
    if (!m_TutorialCursorObj) Log::Error("カーソルアタッチ用オブジェクトが設定されていない");
    return m_TutorialCursorObj;
}

int UIKaijuMarketCommonWindow::GetClickBtnIndex() {
    if (!SystemScreen::I()->IsBackKeyWithoutTutorial()) return m_SelectBtn;
    for (auto denial : {BtnKind::No, BtnKind::Cancel})
        if (std::find(m_BtnKind.begin(), m_BtnKind.end(), denial) != m_BtnKind.end()) return Idx(denial);
    return m_BtnKind.empty() ? -1 : Idx(m_BtnKind[0]);
}

}  // namespace UIKaijuMarket
