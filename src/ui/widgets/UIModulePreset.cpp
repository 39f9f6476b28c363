#include "ui/widgets/UIModulePreset.h"

#include "engine/Template.h"
#include "ui/widgets/UIBadge.h"
#include "ui/widgets/UIBalloonText.h"

namespace UICommon {

DESCRIBE(UIModulePreset) {
    FIELD(tmpl_Balloons).Entries<BALLOON>();
    FIELD(tmpl_Badge);
}

engine::Ref<UIBalloonText> UIModulePreset::MakeBalloon(const User::EventData& data, const Object& parent, BALLOON type) const {
    if (type != BALLOON::UP && type != BALLOON::DOWN) return {};
    auto balloon = engine::Instantiate(tmpl_Balloons[static_cast<size_t>(type)], parent);
    if (balloon) balloon->SetUserEventData(data);
    return balloon;
}

}  // namespace UICommon
