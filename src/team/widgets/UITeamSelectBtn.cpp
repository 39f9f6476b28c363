#include "team/widgets/UITeamSelectBtn.h"

#include "engine/AltText.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/lists/ScrollSnapSelector.h"

namespace UITeam {

DESCRIBE(UITeamSelectBtn) {
    d.Needs<engine::Button>();
    d.Needs<engine::Animator>();
    METHOD(OnClickBtn).On("OnClick");
}

void UITeamSelectBtn::ChangeBtnState(bool on) {
    UIAnimatorCtrl(Get<engine::Animator>(), 0).Play(on ? "on" : "off");
    engine::AltText::SetState(Owner(), on ? "on" : "");
}
void UITeamSelectBtn::OnClickBtn() {
    auto pages = Owner().GetAbove<ScrollSnapSelector>();
    if (!pages) return Log::Error("NotFound:ScrollSnapSelector");
    pages->hIndex = Index;
    pages->forcePositionUpdate = true;
}

}  // namespace UITeam
