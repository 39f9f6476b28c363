// The buttons below the teams before a battle: start, and the egg machine. An arena team has five minutes.
#pragma once
#include "engine/DateTime.h"
#include "ui/base/UIOutGameBase.h"

namespace UICommon {
class UITextCtrl;
}

namespace OutGame {

class UIQuestTeamSelect : public UICommon::UIOutGameBase {
    COMPONENT(UIQuestTeamSelect, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, START, EGG_EDIT, NUM)
    void Init(bool hasEggEdit, bool hasLimit);
    bool IsEditLimitTime() const;  // it is over
    void OnEnable() override;
    void OnFrame() override;

    engine::Ref<UICommon::UITextCtrl> ref_EditLimitTime, m_RecommendPower;

private:
    void PlayState();
    bool m_HasLimit = false, m_IsHurry = false;
    DateTime m_EditLimitDate;
};

}  // namespace OutGame
