#include "collection/dock/UIKaijuDock.h"

#include "core/ByName.h"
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
    static constexpr ByName<BTN_KIND, SCREEN_KIND> Screens = {{BTN_KIND::KAIJU_LIST, SCREEN_KIND::KAIJU__LIST},
                                                              {BTN_KIND::ORGANAIZATION, SCREEN_KIND::KAIJU__ORGANAIZATION},
                                                              {BTN_KIND::LIBRARY, SCREEN_KIND::KAIJU__LIBRARY_LIST},
                                                              {BTN_KIND::EGG_EDIT, SCREEN_KIND::KAIJU__EDIT_EGG}};
    return Screens.Get(ClickBtn<BTN_KIND>(), SCREEN_KIND::NONE);
}

void UIKaijuDock::SetBadge(BTN_KIND kind, const engine::Ref<engine::SceneObject>& badge) {
    auto object = GetBtnObj(Idx(kind));
    if (auto button = object ? object->Get<UICommon::UIOutGameBtn>() : nullptr) button->BadgeAttach(badge);
}

}  // namespace OutGame
