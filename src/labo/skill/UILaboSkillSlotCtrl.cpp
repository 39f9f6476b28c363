#include "labo/skill/UILaboSkillSlotCtrl.h"

#include "engine/AltText.h"
#include "ui/base/Show.h"

namespace OutGame {

DESCRIBE(UILaboSkillSlotCell) {
    FIELD(m_Plates);
    FIELD(SELECT).Hidden();
    FIELD(INPUT_LOCK).Hidden();
}
DESCRIBE(UILaboSkillSlotCtrl) { FIELD(ref_BtnList).Entries<BTN_KIND>().Only<UILaboSkillSlotCell>(); }

void UILaboSkillSlotCell::SetStatus(CELL_STATUS status) {
    Show(SELECT, status == CELL_STATUS::SELECT);
    Show(INPUT_LOCK, status == CELL_STATUS::INPUT_LOCK);
    engine::AltText::SetState(Owner(), status == CELL_STATUS::SELECT ? "on" : "");
}

void UILaboSkillSlotCtrl::Init(const Shared<CharaData>& kaiju, Labo::SlotUse use, int chosen) {
    using CELL_STATUS = UILaboSkillSlotCell::CELL_STATUS;
    Owner().SetActive(bool(kaiju));
    if (!kaiju) return;
    for (int slot = 0; slot < static_cast<int>(ref_BtnList.size()); ++slot) {
        auto button = GetBtnObj(slot);
        auto cell = button ? button->Get<UILaboSkillSlotCell>() : engine::Ref<UILaboSkillSlotCell>();
        if (!cell) continue;
        if (cell->m_Plates) cell->m_Plates->Show(Labo::TypeOf(slot), kaiju, slot - 1, -1);
        auto state = Labo::StateOfSlot(kaiju, slot, use);
        if (state.isLocked) cell->SetStatus(CELL_STATUS::INPUT_LOCK);
        else cell->SetStatus(slot == chosen && state.CanChoose() ? CELL_STATUS::SELECT : CELL_STATUS::NORMAL);
        engine::AltText::SetOnlyHeld(*button, !state.CanChoose());
        bool isOnlyRead = !state.CanChoose() && !state.hasSkill;  // held, an empty slot tells nothing
        if (auto alt = button->Get<engine::AltText>())
            alt->Listed = isOnlyRead ? engine::AltText::LISTED::VALUE : engine::AltText::LISTED::ALL;
        bool isTold = slot > 0 && !state.isOpen;  // it says itself what opens it
        if (state.hasSkill && !state.CanChoose() && !isTold) engine::AltText::SetState(*button, "選択不可");
    }
}

std::optional<UILaboSkillSlotCtrl::Press> UILaboSkillSlotCtrl::GetPress() {
    int slot = GetClickBtnIndex();
    auto button = slot >= 0 ? GetBtnObj(slot) : nullptr;
    auto cell = button ? button->Get<UILaboSkillSlotCell>() : engine::Ref<UILaboSkillSlotCell>();
    if (!cell || cell->GetStatus() == UICommon::UIOutGameBtnBase::STATUS::NONE) return std::nullopt;
    Press press{slot, cell->GetStatus()};
    if (press.IsHold()) cell->InitTrigger();
    return press;
}

}  // namespace OutGame
