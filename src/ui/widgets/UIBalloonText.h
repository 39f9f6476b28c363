// A speech bubble that announces a running event.
#pragma once
#include "player/UserParam.h"
#include "ui/widgets/UITextCtrl.h"

namespace UICommon {

class UIBalloonText : public engine::Component {
    COMPONENT(UIBalloonText, engine::Component)
    void SetUserEventData(const User::EventData& data);
    void SetEventText(const std::string& text);
    void SetPeriod(const std::string& text);
    const User::EventData& GetEventData() const { return m_EventData; }
    bool IsInEventPiriod() const;  // false without an event

    engine::Ref<UITextCtrl> ref_Title, ref_Period;

private:
    User::EventData m_EventData;
};

}  // namespace UICommon
