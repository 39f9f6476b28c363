#include "quest/widgets/UIQuestEggEditBtn.h"

#include "player/localsave/LocalSave.h"
#include "ui/base/Show.h"

namespace OutGame {

DESCRIBE(UIQuestEggEditBtn) {
    FIELD(ref_Text).None();
    FIELD(ref_EnableObj).Each<engine::Label>().Text("スキルエッグ");
    FIELD(ref_DesableObj).Each<engine::Label>().Text("スキルエッグ（セットなし）").Hidden();
    FIELD(ref_Badge).Each<engine::Label>().Text("完成").Hidden();
}

void UIQuestEggEditBtn::Init(std::function<void()> onClick) {
    if (IsButtonIfNeedSetting()) m_Button->OnClick.Add(std::move(onClick));
    BadgeDispUpdate();
}

void UIQuestEggEditBtn::BadgeDispUpdate() { Show(ref_Badge, LocalSave::I()->GetInt(LocalSave::Item::SkillEggGeneratorFinished) > 0); }

void UIQuestEggEditBtn::SetEnableDisp(bool isEnable) {
    Show(ref_EnableObj, isEnable);
    Show(ref_DesableObj, !isEnable);
}

}  // namespace OutGame
