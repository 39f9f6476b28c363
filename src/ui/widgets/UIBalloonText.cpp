#include "ui/widgets/UIBalloonText.h"

#include "core/EventName.h"
#include "core/enums/EventType.h"
#include "engine/Canvas.h"
#include "net/Server.h"
#include "ui/base/Show.h"

namespace UICommon {

DESCRIBE(UIBalloonText) {
    d.Needs<engine::CanvasGroup>();
    FIELD(ref_Title);
    FIELD(ref_Period);
}

void UIBalloonText::SetUserEventData(const User::EventData& data) {
    if (data.m_EventType <= EventType::Trial || data.m_EventType >= EventType::Num) return;
    m_EventData = data;
    SetEventText(OutGameDef::S_EVENT_POS_LIST[data.m_EventType]);
    SetPeriod(data.m_IsPeriodDisplay ? "期間:" + data.m_StartDate.Format("MM/dd") + "～" + data.m_EndDate.Format("MM/dd HH:mm") + "まで"
                                     : "");
}
void UIBalloonText::SetEventText(const std::string& text) { Write(ref_Title, text); }
void UIBalloonText::SetPeriod(const std::string& text) { Write(ref_Period, text); }
bool UIBalloonText::IsInEventPiriod() const {
    DateTime now = Server::Now();
    return m_EventData.m_EventType != EventType::None && m_EventData.m_StartDate <= now && now <= m_EventData.m_EndDate;
}

}  // namespace UICommon
