// The place on a chart where the chosen kaiju stands.
#pragma once
#include "collection/preview/UIKaijuProjection.h"
#include "units/CharaData.h"

namespace OutGame {

class UILaboBaseSlot : public engine::Component {
    COMPONENT(UILaboBaseSlot, engine::Component)
    void SetupSlot(const Shared<CharaData>& kaiju);  // none: empty
    bool IsCharaLoeaded() const;
    void DispChara(bool isShown);
    void DispCharaBaseStcl(bool isShown);
    void SetCameraPos(const engine::Vector3& pos);
    void OnCreate() override;

    engine::Ref<engine::SceneObject> EMPTY;
    engine::Ref<UICommon::UIKaijuProjection> KAIJU;
    engine::Ref<engine::SceneObject> ref_StencilObj;
};

}  // namespace OutGame
