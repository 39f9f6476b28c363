// The picture book's first kaiju by itself. The panel's buttons lead to no screen, and can't be pressed.
#pragma once
#include "ui/base/UIOutGameBase.h"

namespace UICommon {
class UIKaijuProjection;
}

namespace OutGame {

class UIKaijuLibraryDetail : public UICommon::UIOutGameBase {
    COMPONENT(UIKaijuLibraryDetail, UICommon::UIOutGameBase)
    void OnStart() override;
    engine::Ref<UICommon::UIKaijuProjection> ref_KaijuProj;
};

}  // namespace OutGame
