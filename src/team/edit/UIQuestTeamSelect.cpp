#include "team/edit/UIQuestTeamSelect.h"

#include <utility>

#include "core/GameUtil.h"
#include "core/TimeText.h"
#include "engine/Animator.h"
#include "masterdata/enums/ConstCategory.h"
#include "net/Server.h"
#include "quest/widgets/UIQuestEggEditBtn.h"
#include "ui/base/Show.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {
namespace {

constexpr double EditMinutes = 5, HurrySeconds = 30;

DateTime Now() { return Server::Now(); }

}  // namespace

DESCRIBE(UIQuestTeamSelect) {
    FIELD(ref_BtnList)
        .Entries<UIQuestTeamSelect::BTN_KIND>()
        .Bare()
        .With<UICommon::UIOutGameBtn>({"START"})
        .With<UIQuestEggEditBtn>({"EGG_EDIT"});
    FIELD(ref_EditLimitTime).Each<engine::Animator>();
    FIELD(m_RecommendPower);
}

void UIQuestTeamSelect::Init(bool hasEggEdit, bool hasLimit) {
    SetupButton();
    Show(GetBtnObj(Idx(BTN_KIND::EGG_EDIT)), hasEggEdit && GameUtil::I()->IsDevelopMode(false, ConstCategory::OpenEggEdit));
    m_IsHurry = false;
    m_HasLimit = hasLimit;
    m_EditLimitDate = Now().AddMinutes(EditMinutes);
    Show(ref_EditLimitTime, hasLimit);
    PlayState();
}
void UIQuestTeamSelect::PlayState() {
    if (ref_EditLimitTime) UIAnimatorCtrl(ref_EditLimitTime->Get<engine::Animator>(), 0).Play(m_IsHurry ? "loop_red" : "loop");
}
bool UIQuestTeamSelect::IsEditLimitTime() const { return m_HasLimit && m_EditLimitDate < Now(); }
void UIQuestTeamSelect::OnEnable() {
    Base::OnEnable();
    PlayState();
}
void UIQuestTeamSelect::OnFrame() {
    Base::OnFrame();
    if (!m_HasLimit) return;
    auto left = m_EditLimitDate - Now();
    Write(ref_EditLimitTime, MinuteText(left));
    if (left.TotalSeconds() < HurrySeconds && !std::exchange(m_IsHurry, true)) PlayState();
}

}  // namespace OutGame
