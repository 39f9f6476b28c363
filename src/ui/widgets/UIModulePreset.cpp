#include "ui/widgets/UIModulePreset.h"

#include "engine/Template.h"
#include "ui/widgets/UIBadge.h"
#include "ui/widgets/UIBalloonText.h"

namespace UICommon {

DESCRIBE(UIModulePreset) {
    FIELD(tmpl_Balloons).Entries<BALLOON>();
    FIELD(tmpl_Badge);
}

UIModulePreset::Object UIModulePreset::CountBadge(u64 count, int max) const {
    return count && tmpl_Badge ? tmpl_Badge->MakeSetup(OutGameDef::BADGE_TYPE::COUNT, {}, LowInt(count), max, 0) : nullptr;
}
engine::Ref<UIBalloonText> UIModulePreset::MakeBalloon(const User::EventData& data, const Object& parent, BALLOON type) const {
    if (type != BALLOON::UP && type != BALLOON::DOWN) return {};
    auto balloon = engine::Instantiate(tmpl_Balloons[static_cast<size_t>(type)], parent);
    if (balloon) balloon->SetUserEventData(data);
    return balloon;
}

}  // namespace UICommon
