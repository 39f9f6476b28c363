#include "ui/widgets/UIBadge.h"

#include "engine/Template.h"
#include "ui/base/Show.h"
#include "ui/lists/Stencil.h"

namespace UICommon {

// ---- UIBadge

DESCRIBE(UIBadge) {
    FIELD(ref_Text).Text("NEW");
    FIELD(ref_ImageList);
}

void UIBadge::SetText(const std::string& text) { Write(ref_Text, text); }
void UIBadge::SetCount(int count, int max) { SetText(count > max ? std::to_string(max) + "+" : std::to_string(count)); }
void UIBadge::ChangeStencilIndex(int index) {
    for (auto& image : ref_ImageList)
        if (image) SetStencilIndex(*image, index);
}

// ---- UIBadgePreset

DESCRIBE(UIBadgePreset) {
    FIELD(m_IconPrefabNrml).Entries<BADGE_TYPE>().Each<UIBadge>().Template();
    FIELD(m_IconPrefabStcl).Entries<BADGE_TYPE>().Each<UIBadge>().Template();
}

UIBadgePreset::ObjRef UIBadgePreset::Make(BADGE_TYPE type, const ObjRef& parent, int count, int stcl_idx) const {
    return MakeSetup(type, parent, count, OutGameDef::BADGE_NUMBER_DEFAULT_MAX, stcl_idx);
}
UIBadgePreset::ObjRef UIBadgePreset::MakeSetup(BADGE_TYPE type, const ObjRef& parent, int count, int max, int stcl_idx) const {
    if (type <= BADGE_TYPE::NONE || type >= BADGE_TYPE::NUM) return {};
    auto obj = engine::Instantiate((stcl_idx < 1 ? m_IconPrefabNrml : m_IconPrefabStcl)[static_cast<size_t>(Idx(type))], parent);
    auto badge = obj ? obj->Get<UIBadge>() : engine::Ref<UIBadge>();
    if (badge && type == BADGE_TYPE::COUNT) badge->SetCount(count, max);
    if (badge && stcl_idx > 0) badge->ChangeStencilIndex(stcl_idx);
    return obj;
}

}  // namespace UICommon
