#include "market/guide/UIKaijuMarketPlayGuide.h"

#include "ui/lists/UIObjResizeContent.h"
#include "ui/widgets/UISwitchObjButton.h"

namespace UIKaijuMarket {

DESCRIBE(UIKaijuMarketPlayGuideTop) { FIELD(ref_BtnList).Entries<BtnKind>(); }
DESCRIBE(UIKaijuMarketEasyGuide) {
    FIELD(ref_BtnList).Entries<GuideKind>().Only<UICommon::UISwitchObjButton>();
    FIELD(m_ResizeContent);
    FIELD(m_GuideObj).Each<engine::Label>();
}

void UIKaijuMarketEasyGuide::OnFrame() {
    Base::OnFrame();
    if (!IsClick()) return;
    PlaySE(SYSTEM_SE::SELECT);
    OpneGuide(GetSeletTab());
}
void UIKaijuMarketEasyGuide::OpneGuide(GuideKind kind) {
    SetSeletTab(kind);
    for (size_t i = 0; i < m_GuideObj.size(); ++i) Show(m_GuideObj[i], i == static_cast<size_t>(Idx(kind)));
    m_ResizeContent->ClearObject();
    m_ResizeContent->AddObject(m_GuideObj[static_cast<size_t>(Idx(kind))]);
    m_ResizeContent->ResetContentSize();
    m_ResizeContent->Place().SetLocalPosition({});
}

}  // namespace UIKaijuMarket
