// The page of an event: its picture and period, its quest, and what else belongs to it.
#pragma once
#include "quest/widgets/UIQuestBtn.h"

class EventParamPfb;
namespace User {
struct EventData;
}

namespace OutGame {

class UIQuestLimitedEventTop : public UICommon::UIOutGameBase {
    COMPONENT(UIQuestLimitedEventTop, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, START, DESCRIPTION, ADDITIONAL, TO_MISSION, TO_SHOP, NUM)
    void SetupEvent(const User::EventData& event, const std::string& title);
    void SetLook(const EventParamPfb& look);
    void QuestBtnLock(BTN_KIND btn, bool isOpen);
    void OnCreate() override;

    engine::Ref<engine::SceneObject> ref_BgGroup;
    engine::Ref<engine::Image> ref_Bg;
    engine::Ref<UICommon::UITextCtrl> ref_EventPeriod;

private:
    engine::Ref<UIQuestBtn> QuestBtn(BTN_KIND btn);
};

}  // namespace OutGame
