#include "quest/event/UIQuestLimitedEventTop.h"

#include "core/TimeText.h"
#include "engine/AltText.h"
#include "engine/Device.h"
#include "player/UserParam.h"
#include "quest/event/EventParamPfb.h"
#include "ui/base/Show.h"

namespace OutGame {

DESCRIBE(UIQuestLimitedEventTop) {
    FIELD(ref_BgGroup);
    FIELD(ref_Bg).Inside("ref_BgGroup");
    FIELD(ref_EventPeriod);
    FIELD(ref_BtnList).Entries<BTN_KIND>().Only<UIQuestBtn>();
}

void UIQuestLimitedEventTop::OnCreate() {
    Base::OnCreate();
    SetupButton();
    constexpr float LongScreen = 2.1f, Scale = 0.82f;  // there the picture would cover the buttons
    auto screen = engine::Device::ScreenSize();
    if (ref_BgGroup && screen.y > 0 && screen.x / screen.y >= LongScreen) ref_BgGroup->Place().SetLocalScale({Scale, Scale, 1});
}

engine::Ref<UIQuestBtn> UIQuestLimitedEventTop::QuestBtn(BTN_KIND btn) {
    auto object = GetBtnObj(Idx(btn));
    return object ? object->Get<UIQuestBtn>() : engine::Ref<UIQuestBtn>();
}
void UIQuestLimitedEventTop::QuestBtnLock(BTN_KIND btn, bool isOpen) {
    if (auto button = QuestBtn(btn)) button->QuestOpen(isOpen);
}

void UIQuestLimitedEventTop::SetupEvent(const User::EventData& event, const std::string& title) {
    if (ref_Bg) engine::AltText::Set(ref_Bg->Owner(), title);
    Show(ref_EventPeriod, event.m_EventId != 0 && event.m_IsPeriodDisplay);
    Write(ref_EventPeriod, PeriodText(event.m_StartDate, event.m_EndDate) + "まで");
}

void UIQuestLimitedEventTop::SetLook(const EventParamPfb& look) {
    if (ref_Bg && look.ref_EventBg) ref_Bg->Sprite = look.ref_EventBg;
    auto additional = QuestBtn(BTN_KIND::ADDITIONAL);
    auto& pages = look.ref_VariableInfo;
    Show(additional, !pages.empty());
    if (additional && !pages.empty() && !pages[0].BtnName.empty()) additional->SetText(pages[0].BtnName);
}

}  // namespace OutGame
