#include "collection/dock/UIKaijuDock.h"

#include "core/GameUtil.h"
#include "masterdata/enums/ConstCategory.h"
#include "ui/base/Show.h"

using SCREEN_KIND = OutGameDef::SCREEN_KIND;

namespace OutGame {

DESCRIBE(UIKaijuDock) { FIELD(ref_BtnList).Entries<BTN_KIND>(); }

void UIKaijuDock::OnStart() {
    SetupButton();
    Show(GetBtnObj(Idx(BTN_KIND::EGG_EDIT)), GameUtil::I()->IsDevelopMode(false, ConstCategory::OpenEggEdit));
}

SCREEN_KIND UIKaijuDock::GetSelectScreen() {
    static constexpr SCREEN_KIND Screens[] = {SCREEN_KIND::KAIJU__LIST, SCREEN_KIND::KAIJU__ORGANAIZATION, SCREEN_KIND::KAIJU__LIBRARY_LIST,
                                              SCREEN_KIND::KAIJU__EDIT_EGG};
    auto button = ClickBtn<BTN_KIND>();
    return button == BTN_KIND::NONE ? SCREEN_KIND::NONE : Screens[Idx(button)];
}

void UIKaijuDock::SetBadge(BTN_KIND kind, const engine::Ref<engine::SceneObject>& badge) {
    auto object = GetBtnObj(Idx(kind));
    if (auto button = object ? object->Get<UICommon::UIOutGameBtn>() : nullptr) button->BadgeAttach(badge);
}

}  // namespace OutGame
