// ... and out of the white steps a new kaiju.
#pragma once
#include "assets/SimpleComponent.h"
#include "labo/parts/UILaboPerformance.h"
#include "units/CharaData.h"

namespace UICommon {
class UICharaGet;
}

namespace OutGame {

class UILaboPerformanceCharaGet : public UILaboPerformance {
    COMPONENT(UILaboPerformanceCharaGet, UILaboPerformance)
    UILaboPerformanceCharaGet();
    engine::Routine Perform(engine::Vector3 base, Shared<CharaData> kaiju);
    void OnDestroy() override;

private:
    std::shared_ptr<SimpleComponent<UICommon::UICharaGet>> m_CharaGet;
};

}  // namespace OutGame
