#include "collection/library/UIKaijuLibraryDetail.h"

#include "collection/preview/UIKaijuProjection.h"
#include "masterdata/GameDataMgr.h"

namespace OutGame {

DESCRIBE(UIKaijuLibraryDetail) { FIELD(ref_KaijuProj); }

void UIKaijuLibraryDetail::OnStart() {
    SetupButton();
    for (auto& object : ref_BtnList)
        if (object) object->Get<UICommon::UIOutGameBtnBase>()->SetEnable(false);
    ref_KaijuProj->Init(GameDataMgr::I()->GetDBCharaParam(1));
}

}  // namespace OutGame
