#include "labo/parts/UILaboChart.h"

#include <algorithm>
#include <utility>

#include "ui/base/Show.h"

using UICommon::UITextCtrl;

namespace OutGame {

void WriteCost(const engine::Ref<UITextCtrl>& label, const Labo::Plan& plan) {
    if (!label) return;
    auto gold = std::ranges::find(plan.needs, RewardType::Gold, &Labo::Need::kind);
    bool isKnown = gold != plan.needs.end();
    label->SetText(isKnown ? std::to_string(gold->num) : "-");
    label->ChangeColor(isKnown && gold->IsShort() ? UITextCtrl::TEXT_COLOR::RED : UITextCtrl::TEXT_COLOR::DEFAULT);
}

DESCRIBE(UILaboChart) {
    FIELD(BASE_SLOT);
    FIELD(COST_MONEY);
    FIELD(BAN_AREA).Hidden();
}

void UILaboChart::SetupBaseChara(const Shared<CharaData>& kaiju) {
    Show(BAN_AREA, !kaiju);
    auto param = kaiju ? kaiju->BaseParam() : nullptr;
    if (!BASE_SLOT) return;
    if (std::exchange(m_Shown, param) != param) BASE_SLOT->SetupSlot(kaiju);
    if (BASE_SLOT->KAIJU) BASE_SLOT->KAIJU->SetNickName(kaiju ? kaiju->NickName().Value() : "");
}

// Who is chosen is seen first, and changed then.
void UILaboChart::OnFrame() {
    Base::OnFrame();
    for (size_t i = 0; BASE_SLOT && i < std::min(m_ChoosingBtns, ref_BtnList.size()); ++i)
        if (auto button = ref_BtnList[i] ? ref_BtnList[i]->Get<UICommon::UIOutGameBtnBase>() : nullptr)
            button->SetEnable(BASE_SLOT->IsCharaLoeaded());
}

engine::Vector3 UILaboChart::GetRefSlotPosBase() const {
    if (!BASE_SLOT) return {};
    auto& place = BASE_SLOT->Owner().Place();
    auto pos = place.Position();
    return {pos.x, place.HasRect() ? -0.5f * place.Size().y : 0, 0};
}

}  // namespace OutGame
