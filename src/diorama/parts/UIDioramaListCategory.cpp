#include "diorama/parts/UIDioramaListCategory.h"

#include "system/SystemSE.h"
#include "system/SystemScreen.h"
#include "ui/search/UISearchTopBtn.h"
#include "ui/widgets/UISwitchObjButton.h"

namespace OutGame {
namespace {

constexpr DioramaItemType TabTypes[] = {  // by DioramaTab
    DioramaItemType::Character,  DioramaItemType::Object,     DioramaItemType::Base,         DioramaItemType::Effect,
    DioramaItemType::PointLight, DioramaItemType::PostEffect, DioramaItemType::PlacementData};

DioramaTab TabOf(DioramaItemType type) {
    auto found = std::ranges::find(TabTypes, type);
    return found == std::end(TabTypes) ? DioramaTab::None : static_cast<DioramaTab>(found - std::begin(TabTypes));
}

}  // namespace

DESCRIBE(UIDioramaListCategory) {
    FIELD(m_MenuTopObj);
    FIELD(m_UISearchTopBtn).Inside("m_MenuTopObj");
    FIELD(ref_BtnList)
        .Entries<DioramaTab>()
        .Bare()
        .With<UICommon::UISwitchObjButton>({"Character", "Object", "Base", "Effect", "PointLight", "PostEffect", "PlacementData"})
        .With<UICommon::UIOutGameBtn>({"Return"});
    FIELD(m_ListAttachObj);
    FIELD(m_WindowAttachObj);
}

DioramaItemType UIDioramaListCategory::GetSelectDioramaItemType() const { return TabTypes[m_Tab]; }
void UIDioramaListCategory::SetSelectDioramaItemType(DioramaItemType type) { SetSeletTab(TabOf(type)); }
void UIDioramaListCategory::SetVisible(DioramaItemType type, bool isVisible) { SetTabDisp(TabOf(type), isVisible); }

bool UIDioramaListCategory::IsClick() {
    if (SystemScreen::I()->IsBackKeyWithoutTutorial()) m_ClickBtn = Idx(DioramaTab::Return);
    return Base::IsClick();
}
void UIDioramaListCategory::SetClickBtn(int index) {
    int before = m_Tab;
    Base::SetClickBtn(index);
    if (m_Tab != before) PlaySE(SYSTEM_SE::SELECT);
}

}  // namespace OutGame
