// Asks whether to play a finished quest again, several times in one if all its challenges are met.
#pragma once
#include "player/UserParam.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/widgets/UICounter.h"

struct QuestParam;

namespace UICommon {

class UIBoostRetryDialog : public UISimpleDialog {
    COMPONENT(UIBoostRetryDialog, UISimpleDialog)
    void SetupData(const QuestParam& quest_param, int play_count);
    void DispUpdate();
    bool IsCanRetry() const { return m_Data && m_Data->IsCanPlay(); }
    int GetBoostPlayCount() const { return m_Data ? m_Data->m_PlayCount : 0; }
    u32 GetBoostPlayCountUint() const { return static_cast<u32>(std::max(0, GetBoostPlayCount())); }
    bool IsEnteredBoostCounter() const { return m_Data && m_Data->IsEntered(); }
    QuestKind GetQuestKind() const { return m_QuestKind; }
    static bool IsAllCleared(const QuestParam& quest_param);
    void OnFrame() override;

    engine::Ref<UICounter> ref_UICounter;
    engine::Ref<engine::Label> ref_UICostVitalText, ref_UIVitalText;
    engine::Ref<UITextCtrl> ref_UICostValue, ref_UIBeforeValue, ref_UIAfterValue;

private:
    User::UserVitality m_UserVitality;
    Shared<UICounter::Data> m_Data;
    QuestKind m_QuestKind{};
};

}  // namespace UICommon
