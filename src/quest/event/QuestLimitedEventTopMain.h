// The page of one event, from which its quest begins.
#pragma once
#include "outgame/StateScreen.h"
#include "outgame/home/InformationCtrl.h"
#include "quest/event/EventParamPfb.h"
#include "quest/event/UIQuestLimitedEventTop.h"

namespace OutGame {

ENUM(QuestLimitedEventTopState, MAIN, WINDOW)

class QuestLimitedEventInfo : public InformationCtrl {
public:
    QuestLimitedEventInfo() : InformationCtrl("UI/Quest/pfb_ui_Quest_LimitedEventInfo", "#EventInfo") {}
};

class QuestLimitedEventTopMain : public StateScreen<QuestLimitedEventTopState> {
    COMPONENT(QuestLimitedEventTopMain, StateScreen<QuestLimitedEventTopState>)
    QuestLimitedEventTopMain();
    void PartsDestroy() override;

private:
    using BTN_KIND = UIQuestLimitedEventTop::BTN_KIND;
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void OnMain();
    void State_Main();
    void Start();
    engine::Routine ShowPage(BTN_KIND btn);

    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_02", LAYER::BOTTOM};
    PartOf<UIQuestLimitedEventTop> m_UIMain{this, "UI/Quest/pfb_ui_Quest_LimitedEventTop", LAYER::NORMAL};
    std::shared_ptr<QuestLimitedEventInfo> m_Information = std::make_shared<QuestLimitedEventInfo>();
    PartOf<EventParamPfb> m_EventParam;  // none: the event has no look of its own
    List<u64> m_QuestIds;
    std::string m_QuestTitle;
    bool m_IsGelda = false;  // its opponent
};

}  // namespace OutGame
