// The pictures of a kaiju's rarity and type, for the tags and for the bid screen.
#pragma once
#include "engine/Graphics.h"
#include "masterdata/enums/Chara.h"
#include "ui/widgets/SpriteSet.h"

class CharaData;

namespace KaijuMarket {

class KaijuMarks {
public:
    void Show(const CharaData& kaiju, const engine::Ref<engine::Image>& rarity, const engine::Ref<engine::Image>& compatibility);

private:
    UICommon::SpriteSet<Rarity> m_RaritySpriteCtrl{
        "UI/KaijuMarket/DisplayTag/Materials/img_ui_KaijuMarket_Rare_00",
        {"img_ui_KaijuMarket_Rare_00_0", "img_ui_KaijuMarket_Rare_00_0", "img_ui_KaijuMarket_Rare_00_1", "img_ui_KaijuMarket_Rare_00_2",
         "img_ui_KaijuMarket_Rare_00_3", "img_ui_KaijuMarket_Rare_00_4", "img_ui_KaijuMarket_Rare_00_5"}};
    UICommon::SpriteSet<CompatibilityType> m_ComparibilitySpriteCtrl{
        {"", "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_001",
         "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_002",
         "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_003",
         "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_005"}};
};

}  // namespace KaijuMarket
