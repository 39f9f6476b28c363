#include "market/KaijuMarks.h"

#include "core/CompatibilityName.h"
#include "core/Global.h"
#include "engine/AltText.h"
#include "masterdata/DBCharaParam.h"
#include "units/CharaData.h"

namespace KaijuMarket {

static void Set(const engine::Ref<engine::Image>& image, const std::shared_ptr<engine::Sprite>& sprite, const std::string& words) {
    if (!image) return;
    image->Sprite = sprite;
    engine::AltText::Set(image->Owner(), words);
}

void KaijuMarks::Show(const CharaData& kaiju, const engine::Ref<engine::Image>& rarity, const engine::Ref<engine::Image>& compatibility) {
    auto type = kaiju.BaseParam()->m_CompatibilityType;
    Set(rarity, m_RaritySpriteCtrl.Get(kaiju.Rarity()), Global::GetRarityStr(kaiju.Rarity()));
    Set(compatibility, m_ComparibilitySpriteCtrl.Get(type), CompatibilityName(type));
}

}  // namespace KaijuMarket
